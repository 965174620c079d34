/*
 * Shows how a chess game ended, with buttons to look at the board or play again. The reason picks
 * a title and perhaps a detail from a table, and the winner's colour finds the seats whose names
 * are put into the text.
 */
import type { ChessEnd, ChessResult as Result, SatrancState } from '../../../../domain/games/satranc.ts';
import type { TextKey } from '../../../catalog/index.ts';
import { translate, uiLocale } from '../../../core/translate.ts';
import { Button } from '../../../shell/kit/index.ts';
import { type Act, PlayAgainButton, usePlayerInfo } from '../../kit/index.ts';

/**
 * The detail is left out where the text is made from a name or a side instead.
 */
const RESULT_TEXTS: Record<ChessEnd, readonly [title: TextKey, detail?: TextKey]> = {
  checkmate: ['Şah mat'],
  resign: ['Terk'],
  timeout: ['Süre bitti'],
  timeout_draw: ['Berabere', 'Süre bitti, ama rakibin mat edecek taşı yok.'],
  stalemate: ['Pat', 'Hamle yapacak taş yok, şah tehdit altında değil: berabere.'],
  repetition: ['Berabere', 'Aynı konum üç kez oluştu.'],
  fifty: ['Berabere', '50 hamledir piyon oynamadı, taş alınmadı.'],
  material: ['Berabere', 'Mat edecek taş kalmadı.'],
  agreement: ['Berabere', 'Anlaşmayla.'],
  aborted: ['Oyun iptal', 'İlk hamleler yapılmadan bitti; sonuç yazılmaz.'],
};

function chessResultText({ reason }: Result): { title: string; detail: string | null } {
  // A reason that the table doesn't know is shown as an aborted game.
  const [title, detail] = RESULT_TEXTS[reason] ?? RESULT_TEXTS.aborted;
  return { title: translate(title), detail: detail ? translate(detail) : null };
}

interface ChessResultProps {
  state: SatrancState;
  result: Result;
  act: Act;
  onHide(): void;
}

export function ChessResult({ state, result, act, onHide }: ChessResultProps) {
  const { seats, me } = state;
  const { winner, reason } = result;
  const { title, detail } = chessResultText(result);
  // Without a winner both searches find nobody, so a draw names no one.
  const winning = seats.find((seat) => winner && seat?.color === winner);
  const losing = seats.find((seat) => winner && seat && seat.color !== winner);
  // Hooks must run on every render, so an empty id is passed when there is no such seat.
  const winnerName = usePlayerInfo(winning?.user ?? '').name;
  const loserName = usePlayerInfo(losing?.user ?? '').name;
  const line = () => {
    // Resigning and running out of time are told of the loser, a mate of the winning side. The
    // other reasons use their detail.
    if (reason === 'resign') return translate('{name} terk etti.', { name: loserName });
    if (reason === 'timeout') return translate('{name} adlı oyuncunun süresi bitti.', { name: loserName });
    if (reason !== 'checkmate') return detail;
    return translate('{side} mat etti.', { side: winner === 'w' ? translate('Beyaz') : translate('Siyah') });
  };
  // The test for null matters in a draw: someone without a colour would otherwise equal the
  // missing winner and be told they won.
  const isMine = winner !== null && winner === me.color;
  // Without a winner the title moves into the heading, and the small line above only says that the
  // game is over.
  return (
    <div className="glass game-result">
      <span className="felt-caps">
        {winner ? title.toLocaleUpperCase(uiLocale) : translate('OYUN BİTTİ')}
      </span>
      <h3>
        {isMine
          ? translate('Kazandın!')
          : winning
            ? translate('{name} kazandı', { name: winnerName })
            : title}
      </h3>
      {line() && <p>{line()}</p>}
      <span className="buttons">
        <Button size="sm" variant="secondary" onClick={onHide}>
          {translate('Tahtaya bak')}
        </Button>
        <PlayAgainButton state={state} act={act} />
      </span>
    </div>
  );
}
