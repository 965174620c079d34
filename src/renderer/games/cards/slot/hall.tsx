/** The other machines of the hall, and what is won there. */
import { Repeat } from 'lucide-react';
import { useEffect, useState } from 'react';
import type { SlotFeedEntry, SlotSeat, SlotSpin, SlotState } from '../../../../domain/games/slot.ts';
import type { Id } from '../../../../domain/records.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate, uiLocale } from '../../../core/translate.ts';
import { Button } from '../../../shell/kit/index.ts';
import { type Act, formatChips, PlayerAvatar, usePlayerInfo } from '../../kit/index.ts';
import { FreeSpinMark } from './SlotDisplay.tsx';
import { SLOT_SYMBOL_IMAGES } from './symbol-art.ts';
import { SEVEN, winTierLabel } from './symbols.ts';

interface SitButtonProps {
  state: SlotState;
  act: Act;
}

/**
 * Asks for a seat without naming one, and is disabled once each machine has somebody at it.
 */
export function SitButton({ state: { seats }, act }: SitButtonProps) {
  const isFull = seats.every(Boolean);
  return (
    <Button className="golden" disabled={isFull} onClick={() => act({ op: 'sit' })}>
      {isFull ? translate('Bütün makineler dolu') : translate('Makineye otur')}
    </Button>
  );
}

/**
 * Covers the reels when there is no machine to show, and passes its props straight on to the sit
 * button.
 */
export const SlotLobby = (props: SitButtonProps) => (
  <div className="cover entry">
    <h3 className="felt-caps">{translate('ALTIN SALON')}</h3>
    <p>
      {translate(
        '5 makara, 20 hat, wild, bedava çevirme ve ortak jackpot. Fişlerin sanaldır; Blackjack ve Poker ile aynı cüzdandır.',
      )}
    </p>
    <SitButton {...props} />
  </div>
);

export function WatchingBanner({ seat }: { seat: SlotSeat }) {
  const { name } = usePlayerInfo(seat.user);
  return <span className="banner">{translate('{name} oynuyor · izliyorsun', { name })}</span>;
}

interface SlotWatchersProps {
  state: SlotState;
  meId: Id | undefined;
  /** The machine that is shown. */
  shown: number | null;
  /**
   * Receives the index in seats, not a user id. SlotView turns the index of my own seat into null.
   */
  onWatch(seat: number): void;
}

/**
 * The first five are taken as they come, so the order of feed decides which wins are seen.
 */
const MOST_NEWS = 5;

/**
 * Lists the occupied machines and the latest wins. The row is keyed by user inside an item keyed
 * by place: when a seat changes hands, the row's hooks start afresh and don't take the newcomer's
 * last spin for one in progress.
 */
export const SlotWatchers = ({ state: { seats, feed }, meId, shown, onWatch }: SlotWatchersProps) => (
  <section data-below className="hall" aria-label={translate('Salon')}>
    <h3>
      {translate('Salon')}{' '}
      <span>
        {seats.filter(Boolean).length}/{seats.length}
      </span>
    </h3>
    {seats.some(Boolean) ? (
      <ul className="machines">
        {seats.map(
          (seat, index) =>
            seat && (
              <li key={index}>
                <SlotWatcherRow
                  key={seat.user}
                  seat={seat}
                  isMe={seat.user === meId}
                  isShown={index === shown}
                  onWatch={() => onWatch(index)}
                />
              </li>
            ),
        )}
      </ul>
    ) : (
      <p>{translate('Henüz kimse oturmadı.')}</p>
    )}
    {feed.length > 0 && (
      <ul aria-label={translate('Son büyük kazançlar')} className="feed">
        {feed.slice(0, MOST_NEWS).map((entry) => (
          <SlotFeedItem key={entry.id} entry={entry} />
        ))}
      </ul>
    )}
  </section>
);

interface SlotWatcherRowProps {
  seat: SlotSeat;
  isMe: boolean;
  isShown: boolean;
  onWatch(): void;
}

function SlotWatcherRow({ seat, isMe, isShown, onWatch }: SlotWatcherRowProps) {
  const { user, balance, stage, auto, last } = seat;
  const { name } = usePlayerInfo(user);
  // A row has no reels to report a stop, so this goes by time. Until then the row subtracts the
  // credited amount, as SlotView does for its meter.
  const hasStopped = useHasStopped(last);
  // Five times the bet counts as big here: at a bet of 100 that is 500, so a win of 250 doesn't
  // flash.
  const isBigWin = last && hasStopped && last.win + last.jackpot >= 5 * last.bet;
  // The value is null while the reels turn and the spin's id after a big win, so two big wins in a
  // row each make the row flash.
  const isNew = useJustChanged(isBigWin ? last.id : null);
  // The same rule as hasFreeLook in SlotView, but with this row's own timing.
  const isFree = stage === 'free' || stage === 'fs_outro' || (stage === 'fs_intro' && hasStopped);
  return (
    <button
      type="button"
      aria-pressed={isShown}
      title={isMe ? translate('Senin makinen') : translate('{name} adlı kişinin makinesini izle', { name })}
      className={joinClassNames(isNew && 'flash')}
      onClick={onWatch}
    >
      <PlayerAvatar userId={user} size={26} />
      <span>
        <b className={joinClassNames(isMe && 'mine')}>{isMe ? translate('Sen') : name}</b>
        <small>
          {formatChips(hasStopped ? balance : balance - (last?.credited ?? 0))}
          {isFree && <FreeSpinMark label={translate('Bedava çevirmede')} />}
          {auto !== 0 && (
            <span role="img" aria-label={translate('Otomatik çeviriyor')}>
              <Repeat size={14} />
            </span>
          )}
        </small>
      </span>
    </button>
  );
}

/** Nobody reads in the list what the reels still hide. */
function useHasStopped(spin: SlotSpin | null): boolean {
  // Starts with the spin found on mounting, so a machine that one comes to counts as stopped.
  const [stopped, setStopped] = useState(spin?.id);
  const id = spin?.id;
  // The time of the last reel, 1800 for [800, 1050, 1300, 1550, 1800]. Stopping the reels by hand
  // doesn't shorten this wait.
  const ms = spin?.reel_ms.at(-1);
  useEffect(() => {
    const timer = setTimeout(() => setStopped(id), ms);
    // A newer spin cancels the timer of the older one, which would otherwise report the wrong id.
    return () => clearTimeout(timer);
  }, [id, ms]);
  return stopped === id;
}

const NEW_MS = 1600;

/** True for a moment after a change to something. */
function useJustChanged(value: unknown): boolean {
  // What is there on mounting isn't new, so opening the hall doesn't make old wins flash.
  const [last, setLast] = useState({ value, isNew: false });
  // Compared by identity during rendering: pass a plain value such as an id, as an object built
  // anew at each render would loop. A change to null ends the flash.
  if (value !== last.value) setLast({ value, isNew: value !== null });
  useEffect(() => {
    if (!last.isNew) return;
    // Stores a new object, which runs the effect once more; the check for isNew then ends it.
    const timer = setTimeout(() => setLast({ ...last, isNew: false }), NEW_MS);
    return () => clearTimeout(timer);
  }, [last]);
  return last.isNew;
}

function SlotFeedItem({ entry }: { entry: SlotFeedEntry }) {
  const { kind, user, amount } = entry;
  const { name } = usePlayerInfo(user);
  // For these two kinds amount is a number of spins, not chips. It goes into the text, and the
  // chip amount at the end is left out.
  const isCount = kind === 'free' || kind === 'retrigger';
  return (
    <li>
      {kind === 'jackpot' && <img src={SLOT_SYMBOL_IMAGES[SEVEN]} alt="" className="mark" />}
      {isCount && <FreeSpinMark />}
      {kind !== 'jackpot' && !isCount && <i />}
      <b>{name}</b>
      <span>{feedText(entry)}</span>
      {!isCount && <strong>{formatChips(amount)}</strong>}
    </li>
  );
}

function feedText({ kind, amount, bet }: SlotFeedEntry): string {
  switch (kind) {
    case 'jackpot':
      return translate('JACKPOT kazandı');
    case 'free':
      return translate('{n} bedava çevirme yakaladı', { n: amount });
    case 'retrigger':
      return translate('+{n} bedava çevirme', { n: amount });
    case 'free_total':
      return translate('bedava çevirmelerden kazandı');
    case 'gamble':
      return translate('riski sonuna dek bildi');
    default:
      return translate(winTierLabel(amount, bet) ?? 'kazandı').toLocaleLowerCase(uiLocale);
  }
}
