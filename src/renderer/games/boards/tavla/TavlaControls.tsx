/** What lies over the board: the buttons of a turn, notes, and the cards at the end of a game and of the match. */
import { Dices, Undo2 } from 'lucide-react';
import { Fragment, type ReactNode } from 'react';
import type { TavlaSeat, TavlaState } from '../../../../domain/games/tavla.ts';
import { translate } from '../../../core/translate.ts';
import { Button } from '../../../shell/kit/index.ts';
import { type Act, PlayAgainButton, useCountdown, usePlayerInfo } from '../../kit/index.ts';
import { DiscIcon } from '../wood/index.ts';

/** Shares of the board: the middles of its halves, and above and below the dice. */
const LEFT_HALF = '22.7%';
/**
 * Worked out from the drawing, which is 890 wide and 604 high: 22.7% is x 202 and 68.99% is x 614,
 * the same middles around which TavlaDice lays its dice. A change in the geometry has to be
 * carried over here by hand.
 */
const RIGHT_HALF = '68.99%';
const MIDDLE = '50%';
/**
 * Here 57.12% of 604 is y 345, a little below the dice, which are centred on 302 and end at 331.
 */
const UNDER_DICE = '57.12%';
const ABOVE_DICE = '36.59%';

interface TavlaControlsProps {
  state: TavlaState;
  act: Act;
  /**
   * Only the card at the end of a game counts down to it; during play the controls leave it alone.
   */
  deadlineAt: number | null;
  /** The seat at the bottom. */
  bottom: number;
}

/**
 * Picks by phase first and by turn second. Both ends are looked at before the turn, because turn
 * can be null by then and the check for it would hide the card.
 */
export function TavlaControls({ state, act, deadlineAt, bottom }: TavlaControlsProps) {
  const { phase, stage, turn, me, opening, paused, no_move, seats, winner, result } = state;
  // Compared with null, since seat 0 is a winner too and would fail a plain truth test.
  if (phase === 'match_end')
    return winner !== null && <TavlaMatchEnd state={state} act={act} winner={winner} />;
  if (phase === 'hand_end')
    return result && <TavlaHandEnd state={state} result={result} deadlineAt={deadlineAt} />;
  // Null both when nobody is on turn and when that seat is empty; seat 0 again needs the
  // comparison with null.
  const onTurn = turn === null ? null : seats[turn];
  if (!onTurn) return null;
  // For a viewer without a seat me.seat is null, and turn is a number here, so nothing is theirs
  // and no button appears.
  const isMine = turn === me.seat;
  // Follows the dice: those of the seat at the bottom lie on the right, the other's on the left,
  // and the note or buttons go under them.
  const half = turn === bottom ? RIGHT_HALF : LEFT_HALF;
  return (
    <>
      {isMine && stage === 'roll' && (
        <button
          type="button"
          className="roll"
          style={{ left: RIGHT_HALF, top: MIDDLE }}
          onClick={() => act({ op: 'roll' })}
        >
          <Dices size={20} aria-hidden />
          {translate('Zar at')}
        </button>
      )}
      {isMine && (me.can_undo || me.can_confirm) && (
        <span className="turn-buttons" style={{ left: half, top: UNDER_DICE }}>
          {me.can_undo && (
            <Button size="sm" variant="secondary" onClick={() => act({ op: 'undo' })}>
              <Undo2 size={16} aria-hidden />
              {translate('Geri al')}
            </Button>
          )}
          {me.can_confirm && (
            <Button size="sm" className="confirm" onClick={() => act({ op: 'confirm' })}>
              {translate('Tamam')}
            </Button>
          )}
        </span>
      )}
      {opening && paused && (
        <TavlaNote left={MIDDLE} top={ABOVE_DICE}>
          {isMine ? (
            translate('Büyük zar sende: sen başlıyorsun')
          ) : (
            <NameIn text="{name} başlıyor" userId={onTurn.user} />
          )}
        </TavlaNote>
      )}
      {no_move && (
        <TavlaNote left={half} top={UNDER_DICE}>
          {isMine ? (
            translate('Oynayacak hamlen yok')
          ) : (
            <NameIn text="{name} oynayamıyor" userId={onTurn.user} />
          )}
        </TavlaNote>
      )}
    </>
  );
}

/**
 * The place comes in as percentages of the board. The status role lets screen readers announce the
 * note when it appears.
 */
const TavlaNote = ({ left, top, children }: { left: string; top: string; children: ReactNode }) => (
  <span role="status" className="note" style={{ left, top }}>
    {children}
  </span>
);

/**
 * The type admits just the sentences that have a {name} to fill in.
 */
interface NameInProps {
  text: '{name} başlıyor' | '{name} oynayamıyor' | '{name} kazandı';
  userId: string;
}

/**
 * A component and not a helper, because it calls a hook: the callers show it under conditions,
 * where they could not call usePlayerInfo themselves.
 */
function NameIn({ text, userId }: NameInProps) {
  const { name } = usePlayerInfo(userId);
  return translate(text, { name });
}

interface TavlaHandEndProps {
  state: TavlaState;
  result: NonNullable<TavlaState['result']>;
  deadlineAt: number | null;
}

function TavlaHandEnd({ state, result, deadlineAt }: TavlaHandEndProps) {
  const { game_no, seats, me } = state;
  const { winner, mars, points } = result;
  // Has to run before the return below, as hooks must be called in the same order on every render.
  // When it gives null, the line about the next game is left out.
  const seconds = useCountdown(deadlineAt);
  const seat = seats[winner];
  if (!seat) return null;
  return (
    <div className="glass game-result">
      <span className="felt-caps">{translate('{n}. OYUN BİTTİ', { n: game_no })}</span>
      <h3>
        {winner === me.seat ? (
          translate('Bu oyunu kazandın')
        ) : (
          <NameIn text="{name} kazandı" userId={seat.user} />
        )}
      </h3>
      <span className={mars ? 'pill mars' : 'pill gold'}>
        {mars ? translate('Mars · +{n}', { n: points }) : translate('+{n} puan', { n: points })}
      </span>
      <TavlaScoreLine state={state} />
      {seconds !== null && <small>{translate('Sonraki oyun {n} sn', { n: seconds })}</small>}
    </div>
  );
}

function TavlaMatchEnd({ state, winner, act }: { state: TavlaState; winner: number; act: Act }) {
  const { seats, me } = state;
  // May be empty. Unlike the card at the end of a game, this one still appears then, without a
  // name, so that the score and the button to play again remain.
  const seat = seats[winner];
  return (
    <div className="glass game-result">
      <span className="felt-caps">{translate('MAÇ BİTTİ')}</span>
      <h3>
        {winner === me.seat
          ? translate('Kazandın!')
          : seat && <NameIn text="{name} kazandı" userId={seat.user} />}
      </h3>
      <TavlaScoreLine state={state} />
      <PlayAgainButton state={state} act={act} />
    </div>
  );
}

/**
 * The place in seats is also the seat's number, which colours the disc. The dash stands before the
 * second seat and only if the first is taken, so a lone player gets none.
 */
const TavlaScoreLine = ({ state: { seats, target } }: { state: TavlaState }) => (
  <div className="scores">
    {seats.map(
      (seat, index) =>
        seat && (
          <Fragment key={seat.user}>
            {index > 0 && seats[0] && <i aria-hidden>–</i>}
            <TavlaScoreSeat seat={seat} index={index} />
          </Fragment>
        ),
    )}
    <span className="sr-only">{translate('{n} sayıya', { n: target })}</span>
  </div>
);

/**
 * One component for each seat, so that the number of hook calls doesn't depend on how many seats
 * are taken.
 */
function TavlaScoreSeat({ seat, index }: { seat: TavlaSeat; index: number }) {
  const { name } = usePlayerInfo(seat.user);
  return (
    <span>
      <DiscIcon seat={index} size={11} />
      <span className="name">{name}</span>
      <b>{seat.score}</b>
    </span>
  );
}
