/*
 * Shows the end of a battleship game: who won, both players' shots and hit rates, and buttons to
 * look at the sea or play again. Hiding is left to the parent through `onHide`.
 */
import type { AmiralSeat, AmiralState } from '../../../../domain/games/amiral.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { Button } from '../../../shell/kit/index.ts';
import { type Act, PlayAgainButton, usePlayerInfo } from '../../kit/index.ts';
import { hitRate } from './shots.ts';

interface BattleshipResultProps {
  s: AmiralState;
  act: Act;
  onHide(): void;
}

export function BattleshipResult({ s, act, onHide }: BattleshipResultProps) {
  const { seats, winner, me } = s;
  // The hook has to run on every render, so a missing winner is handled inside its argument. The
  // test against null lets seat 0 through.
  const { name } = usePlayerInfo((winner !== null && seats[winner]?.user) || '');
  // Without the null test a spectator, whose seat is null, would be told of a victory when there
  // is no winner.
  return (
    <div className="glass game-result">
      <span className="felt-caps">{translate('OYUN BİTTİ')}</span>
      <h3>
        {winner !== null && winner === me.seat
          ? translate('Kazandın! Rakip donanma battı.')
          : translate('{name} kazandı', { name })}
      </h3>
      <div className="both">
        {seats.map(
          (seat, index) =>
            seat && <BattleshipResultSeat key={seat.user} seat={seat} win={index === winner} />,
        )}
      </div>
      <div className="buttons">
        <Button size="sm" variant="secondary" onClick={onHide}>
          {translate('Denize bak')}
        </Button>
        <PlayAgainButton state={s} act={act} />
      </div>
    </div>
  );
}

/**
 * One component for each seat, because a hook may not be called inside the `map` of the parent.
 */
function BattleshipResultSeat({ seat, win }: { seat: AmiralSeat; win: boolean }) {
  const { name } = usePlayerInfo(seat.user);
  return (
    <div className={joinClassNames(win && 'winner')}>
      <b>{name}</b>
      <span>{translate('{n} atış', { n: seat.shots })}</span>
      <span>{translate('%{n} isabet', { n: hitRate(seat) })}</span>
    </div>
  );
}
