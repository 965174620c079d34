/*
 * Shows the result over a finished board: the winner or a draw, the reason when one is given, and
 * a button to play again. The winning seat leads to a user id, which WinnerText turns into a name.
 */
import type { DamaEnd, DamaState } from '../../../../domain/games/dama.ts';
import type { TextKey } from '../../../catalog/index.ts';
import { translate } from '../../../core/translate.ts';
import { type Act, PlayAgainButton, usePlayerInfo } from '../../kit/index.ts';

const DAMA_END_TEXTS: Record<DamaEnd, TextKey> = {
  pieces: 'Rakibin taşı kalmadı.',
  blocked: 'Rakibin oynayacak hamlesi kalmadı.',
  kings: 'İki tarafta da tek dama kaldı.',
  quiet: 'Uzun süre taş alınmadı, taş ilerlemedi.',
};

export function DamaGameEnd({ state, act }: { state: DamaState; act: Act }) {
  const { winner, seats, me, end } = state;
  // Compared with null because seat 0 is a valid winner; null means a draw.
  const winning = winner === null ? null : seats[winner];
  return (
    <div className="glass game-result">
      <span className="felt-caps">{translate('OYUN BİTTİ')}</span>
      <h3>
        {winning ? (
          <WinnerText userId={winning.user} isMe={winner === me.seat} />
        ) : (
          translate('Berabere bitti')
        )}
      </h3>
      {end && <p>{translate(DAMA_END_TEXTS[end])}</p>}
      <PlayAgainButton state={state} act={act} />
    </div>
  );
}

/**
 * A component of its own because usePlayerInfo is a hook and needs a user id, which a draw does
 * not have.
 */
function WinnerText({ userId, isMe }: { userId: string; isMe: boolean }) {
  const { name } = usePlayerInfo(userId);
  return isMe ? translate('Kazandın!') : translate('{name} kazandı', { name });
}
