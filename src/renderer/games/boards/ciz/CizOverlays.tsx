/** What lies on the board before and after the drawing. */
import { Pencil } from 'lucide-react';
import { type ReactNode, type Ref, useRef } from 'react';
import type { CizChoice, CizState } from '../../../../domain/games/ciz.ts';
import type { Id } from '../../../../domain/records.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import {
  type Act,
  BurstText,
  PlayAgainButton,
  SeatAvatar,
  useCountdown,
  useFocusOnTurn,
  usePlayerInfo,
} from '../../kit/index.ts';
import { type PlacedSeat, rankedBy } from './seats.ts';

interface OverlayProps {
  s: CizState;
  deadlineAt: number | null;
}

interface CizPanelProps {
  ref?: Ref<HTMLDivElement>;
  className?: string;
  children: ReactNode;
}

/**
 * The frame shared by choice, reveal and podium. The ref goes to the outer element, while the
 * class name goes to the inner one.
 */
const CizPanel = ({ ref, className, children }: CizPanelProps) => (
  <div ref={ref} className="over">
    <div className={joinClassNames('glass', className)}>{children}</div>
  </div>
);

/**
 * Offers the words and answers with the place of the chosen one in `choices`, not with the word
 * itself, so the buttons have to keep the order of the state. The word is the key of its button
 * and must therefore be unique among the choices. The focus is tied to the turn's id, not to each
 * new state.
 */
export function WordChoice({ s, deadlineAt, act }: OverlayProps & { act: Act }) {
  const seconds = useCountdown(deadlineAt);
  const panel = useRef<HTMLDivElement>(null);
  useFocusOnTurn(panel, String(s.turn_id));
  return (
    <CizPanel ref={panel} className="choice">
      <header>
        <h3>{translate('Ne çizeceksin?')}</h3>
        {seconds !== null && <span>{translate('{n} sn', { n: seconds })}</span>}
      </header>
      {s.choices?.map(({ word, level }, index) => (
        <button key={word} type="button" onClick={() => act({ op: 'choose', index })}>
          {word}
          <small className={LEVEL_TONES[level]}>{levelTag(level)}</small>
        </button>
      ))}
      <p>{translate('Seçmezsen biri rastgele seçilir. Harf ya da yazı çizmek yok!')}</p>
    </CizPanel>
  );
}

/**
 * Indexed by level, like the two lists below: all three need the same order and length.
 */
const CIZ_LEVEL_NAMES = ['Kolay', 'Orta', 'Zor'] as const;
const LEVEL_FACTORS = ['', ' ×1,15', ' ×1,3'];
const LEVEL_TONES = ['easy', 'normal', 'hard'];

/**
 * Level 2 gives the translated name followed by ×1,3. Level 0 has an empty factor, and a level
 * outside the lists is named like the middle one, without a factor. The factor itself isn't
 * translated.
 */
const levelTag = (level: CizChoice['level']): string =>
  translate(CIZ_LEVEL_NAMES[level] ?? 'Orta') + (LEVEL_FACTORS[level] ?? '');

export function ChoosingNote({ userId }: { userId: Id }) {
  const { name } = usePlayerInfo(userId);
  return (
    <p className="choosing">
      <Pencil size={16} aria-hidden />
      <span>{translate('{name} kelime seçiyor…', { name })}</span>
    </p>
  );
}

/**
 * Between two turns: why the turn ended, the word, and everybody ranked by the points of this
 * turn, with the total beside them. Without a word the heading says that none was chosen, and
 * without a deadline the line about the next turn is left out.
 */
export function CizReveal({ s, deadlineAt }: OverlayProps) {
  const seconds = useCountdown(deadlineAt);
  return (
    <CizPanel className="reveal">
      <span className="felt-caps">
        <Reason s={s} />
      </span>
      <h3>{s.word ?? translate('Kelime seçilmedi')}</h3>
      <ul>
        {rankedBy(s, 'turn_points').map((seat) => (
          <CizRevealRow key={seat.place} seat={seat} hasDrawn={seat.place === s.drawer} />
        ))}
      </ul>
      {seconds !== null && <p>{translate('Sonraki tur {n} sn', { n: seconds })}</p>}
    </CizPanel>
  );
}

/**
 * The hook needs an id even when there is no drawer: place -1 finds no seat, and the empty string
 * stands in. The name is used only for `left`; any reason other than `all` and `left` is shown as
 * time run out.
 */
function Reason({ s: { reason, drawer, seats } }: { s: CizState }) {
  const { name } = usePlayerInfo(seats[drawer ?? -1]?.user ?? '');
  if (reason === 'all') return translate('Herkes bildi!');
  return reason === 'left' ? translate('{name} ayrıldı', { name }) : translate('Süre doldu');
}

/**
 * The plus sign and the `won` class come only with points above zero; otherwise a bare 0 is shown.
 */
function CizRevealRow({ seat, hasDrawn }: { seat: PlacedSeat; hasDrawn: boolean }) {
  const { name } = usePlayerInfo(seat.user);
  return (
    <li>
      <span className="name">{name}</span>
      {hasDrawn && (
        <span role="img" aria-label={translate('Çizdi')}>
          <Pencil size={14} aria-hidden />
        </span>
      )}
      <b className={joinClassNames(seat.turn_points > 0 && 'won')}>
        {seat.turn_points > 0 ? `+${seat.turn_points}` : 0}
      </b>
      <span className="score">{seat.score}</span>
    </li>
  );
}

/** Second, first, third, as they stand there. Their heights are those over a large picture. */
const STEPS = [
  { rank: 1, height: 52, delay: 120 },
  { rank: 0, height: 74, delay: 0 },
  { rank: 2, height: 38, delay: 220 },
];

/**
 * The end of the game: the first three of the ranking on steps, the others in a list that goes on
 * from 4. Each step's height is limited by pixels and by the container, so 52 becomes the smaller
 * of 52px and 13.52cqh.
 */
export function CizPodium({ s, act }: { s: CizState; act: Act }) {
  const ranked = rankedBy(s, 'score');
  return (
    <CizPanel className="podium">
      <div className="standings">
        <span className="felt-caps">{translate('OYUN BİTTİ')}</span>
        <h3>{resultOf(s)}</h3>
        <ol className="steps">
          {STEPS.map(({ rank, height, delay }) => {
            // Missing with fewer than three players. The list item is still rendered, only empty,
            // so the steps beside it keep their places.
            const seat = ranked[rank];
            return (
              <li key={rank} className={`rank-${rank + 1}`} style={{ animationDelay: `${delay}ms` }}>
                {seat && (
                  <>
                    <SeatAvatar
                      userId={seat.user}
                      size={rank ? 28 : 36}
                      me={seat.place === s.me.seat}
                      sub={seat.score}
                    />
                    <b style={{ height: `min(${height}px, ${0.26 * height}cqh)` }}>{rank + 1}</b>
                  </>
                )}
              </li>
            );
          })}
        </ol>
        {ranked.length > STEPS.length && (
          <ol className="others" start={STEPS.length + 1}>
            {ranked.slice(STEPS.length).map((seat, index) => (
              <CizPodiumPlace key={seat.place} seat={seat} rank={STEPS.length + 1 + index} />
            ))}
          </ol>
        )}
      </div>
      <PlayAgainButton state={s} act={act} />
    </CizPanel>
  );
}

/**
 * My own win comes first, even when it is shared. Everyone else, spectators included, reads of a
 * draw if there are several winners, and otherwise that the winner is known.
 */
function resultOf({ winners, me }: CizState): string {
  if (me.seat !== null && winners.includes(me.seat)) return translate('Kazandın!');
  return winners.length > 1 ? translate('Berabere bitti') : translate('Kazanan belli oldu');
}

/**
 * The rank is the position in the sorted list, so equal scores still get different numbers.
 */
function CizPodiumPlace({ seat, rank }: { seat: PlacedSeat; rank: number }) {
  const { name } = usePlayerInfo(seat.user);
  return (
    <li>
      <span>{rank}</span>
      <span className="name">{name}</span>
      <b>{seat.score}</b>
    </li>
  );
}

/** Once a turn: I have found the word. */
export function GuessedBurst({ s }: { s: CizState }) {
  // A spectator has no seat and so never gets the burst.
  const own = s.me.seat === null ? null : s.seats[s.me.seat];
  // Points are asked for as well as the guess, so the burst never announces +0.
  if (s.phase !== 'drawing' || !own?.guessed || !own.turn_points) return null;
  return <BurstText id={s.turn_id} text={translate('Bildin! +{n}', { n: own.turn_points })} />;
}
