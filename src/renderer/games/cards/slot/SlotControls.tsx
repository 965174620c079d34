/*
 * Renders the slot machine's control bar: spin button, bet stepper, autoplay and turbo toggles,
 * and the offer to collect or risk a win. Game actions go out as ops through `act`, and the bar
 * draws its bet, stage and balance from the props. While the reels turn, the real stage is masked,
 * so that the offer can't appear before the result does. A seat that can't pay the lowest bet gets
 * a rebuy button in place of the whole bar.
 */
import { Minus, Plus, RefreshCw } from 'lucide-react';
import { type ComponentProps, type KeyboardEvent, type ReactNode, useRef, useState } from 'react';
import type { SlotSeat, SlotState } from '../../../../domain/games/slot.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { Button, useDismiss } from '../../../shell/kit/index.ts';
import { type Act, formatChips, gameSoundRecipes } from '../../kit/index.ts';

interface SlotControlsProps {
  state: SlotState;
  seat: SlotSeat;
  /** The reels still turn. */
  spinning: boolean;
  /** What the meter shows. */
  balance: number;
  /**
   * While true, the collect-or-risk offer stays hidden even though a win is pending.
   */
  isGambling: boolean;
  act: Act;
  onSlam(): void;
  onGamble(): void;
}

export function SlotControls(props: SlotControlsProps) {
  const { state, seat, spinning, act, isGambling, onSlam, onGamble } = props;
  const { bets, start_chips } = state;
  // This `balance` is the seat's own. The one in the props is the meter's, and only BetBox reads
  // it.
  const { bet, pending, balance, turbo, gamble } = seat;
  // Nothing here may tell what the reels still hide.
  const stage = spinning ? 'spinning' : seat.stage;
  // `auto` is 0 when autoplay is off, negative when it is endless, and otherwise the number shown
  // on the toggle.
  const isAuto = seat.auto !== 0;
  const isFree = ['fs_intro', 'free', 'fs_outro'].includes(stage);
  // A pending win rules this out, as those chips still count. `bets` must be in ascending order,
  // since `bets[0]` is taken as the lowest.
  const isBroke = !isFree && pending === 0 && balance < bets[0]!;
  // Pending chips count towards the bet: a balance of 30 with 25 pending covers a bet of 50.
  const isShort = !isFree && balance + pending < bet;

  // Waits for the reels, or the rebuy button would give away a lost last spin.
  if (isBroke && !isAuto && !spinning) {
    return (
      <div className="game-bar console">
        <p>{translate('Fişin bitti. Sanal fişlerini yenileyip oynamaya devam edebilirsin.')}</p>
        <Button
          className="golden"
          onClick={() => {
            gameSoundRecipes.chips();
            act({ op: 'rebuy' });
          }}
        >
          {translate('{n} fiş al', { n: formatChips(start_chips) })}
        </Button>
      </div>
    );
  }

  // While spinning, a press stops the reels, and with autoplay on it goes on to end autoplay too.
  // The early return keeps a plain stop from also asking for a new spin.
  const spin = () => {
    if (spinning) {
      onSlam();
      if (!isAuto) return;
    }
    if (isAuto) act({ op: 'stop_auto' });
    else if (!isFree && !isShort) act({ op: 'spin' });
  };
  const spinLabel = () => {
    // Autoplay comes first, because a press ends it whether or not the reels are turning.
    if (isAuto) return translate('Durdur');
    return spinning ? translate('Makaraları durdur') : translate('Çevir');
  };
  return (
    <div className="game-bar console">
      {stage === 'gamble' && pending > 0 && !isGambling && (
        <div className="offer">
          <span>{translate('Kazancı al ya da riske gir')}</span>
          <Button size="sm" className="golden" onClick={() => act({ op: 'collect' })}>
            {translate('Al {n}', { n: formatChips(pending) })}
          </Button>
          <Button size="sm" className="risk" disabled={!gamble.can} onClick={onGamble}>
            {translate('Risk ×2')}
          </Button>
        </div>
      )}
      <div className="levers">
        <AutoToggle state={state} seat={seat} disabled={isFree && !isAuto} act={act} />
        <BetBox {...props} isLocked={isAuto || isFree || spinning} />
        <SlotToggle
          active={turbo}
          aria-label={translate('Hızlı çevirme')}
          onClick={() => act({ op: 'turbo', on: !turbo })}
        >
          {translate('HIZLI')}
        </SlotToggle>
        <button
          type="button"
          className={joinClassNames('spin', spinning && 'turning')}
          aria-label={spinLabel()}
          disabled={!spinning && (isFree || (isShort && !isAuto))}
          onClick={spin}
        >
          {isAuto ? <i /> : <RefreshCw size={28} aria-hidden />}
        </button>
      </div>
      {isShort && !spinning && !isAuto && balance + pending >= bets[0]! && (
        <p>{translate('Bu bahse fişin yetmiyor; bahsi düşür.')}</p>
      )}
    </div>
  );
}

/**
 * `rest` is spread before `aria-pressed` and `className`, so callers can't replace those two,
 * though they can replace `type`.
 */
const SlotToggle = ({ active, ...rest }: ComponentProps<'button'> & { active: boolean }) => (
  <button type="button" {...rest} aria-pressed={active} className="toggle" />
);

interface AutoToggleProps {
  state: SlotState;
  seat: SlotSeat;
  disabled: boolean;
  act: Act;
}

/**
 * Stands for a count of 0 in the menu and for a negative `auto` on the toggle.
 */
const endless = '∞';

function AutoToggle({ state: { auto_counts }, seat: { auto }, disabled, act }: AutoToggleProps) {
  const [isOpen, setOpen] = useState(false);
  const box = useRef<HTMLSpanElement>(null);
  useDismiss(box, () => setOpen(false));
  const isAuto = auto !== 0;
  const closeByKey = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || !isOpen) return;
    // An open menu uses up the Escape, so handlers further out don't react to it as well. With the
    // menu closed, the key passes through.
    event.stopPropagation();
    setOpen(false);
    // The focused count button disappears with the menu, so focus goes back to the toggle.
    box.current?.querySelector<HTMLElement>('.toggle')?.focus();
  };
  const text = (): ReactNode => {
    if (!isAuto) return translate('OTO');
    return auto < 0 ? endless : auto;
  };
  return (
    <span ref={box} className="auto">
      {isOpen && !isAuto && (
        <span role="group" aria-label={translate('Otomatik çevirme')} className="counts">
          {auto_counts.map((count) => (
            <button
              key={count}
              type="button"
              onKeyDown={closeByKey}
              onClick={() => {
                setOpen(false);
                act({ op: 'auto', count });
              }}
            >
              {count || endless}
            </button>
          ))}
        </span>
      )}
      <SlotToggle
        active={isAuto}
        aria-label={translate('Otomatik çevirme')}
        aria-expanded={isAuto ? undefined : isOpen}
        onKeyDown={closeByKey}
        disabled={disabled}
        onClick={() => (isAuto ? act({ op: 'stop_auto' }) : setOpen(!isOpen))}
      >
        {text()}
      </SlotToggle>
    </span>
  );
}

function BetBox({
  state: { bets },
  seat: { bet },
  balance,
  act,
  isLocked,
}: SlotControlsProps & { isLocked: boolean }) {
  // A bet that is not among the levels gives -1: the minus button is then disabled, and the plus
  // button leads to `bets[0]`.
  const place = bets.indexOf(bet);
  const change = (amount: number | undefined) => amount && act({ op: 'bet', amount });
  // Relies on ascending levels. With 20, 50 and 100 and a metered balance of 70 this is 50; below
  // 20 it falls back to 20. The middle button jumps here, or to the lowest level when the bet is
  // already here.
  const highest = bets.findLast((level) => level <= balance) ?? bets[0]!;
  return (
    <span className="stakes">
      <button
        type="button"
        aria-label={translate('Bahsi azalt')}
        disabled={isLocked || place <= 0}
        onClick={() => change(bets[place - 1])}
      >
        <Minus size={18} aria-hidden />
      </button>
      <button
        type="button"
        title={translate('Bahsine en yüksek / en düşük')}
        disabled={isLocked}
        onClick={() => change(bet === highest ? bets[0] : highest)}
      >
        <small>{translate('BAHİS')}</small>
        {formatChips(bet)}
      </button>
      <button
        type="button"
        aria-label={translate('Bahsi artır')}
        disabled={isLocked || place === bets.length - 1}
        onClick={() => change(bets[place + 1])}
      >
        <Plus size={18} aria-hidden />
      </button>
    </span>
  );
}
