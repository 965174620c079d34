/*
 * Joins the lobby, the table and the sounds of a chess game into one view. The server's state
 * flows down as props and every wish goes back through act; only the result card's visibility and
 * a move awaiting its answer are kept here. usePendingMove stands between state and board: it
 * hands over either the server's position or the position with my move already made. When the next
 * state arrives, that position takes over again.
 */
import { useState } from 'react';
import {
  chessSquareIndex,
  type ChessWish,
  type PromotionPiece,
  type SatrancState,
} from '../../../../domain/games/satranc.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { Button } from '../../../shell/kit/index.ts';
import {
  type Act,
  BurstText,
  GameLobby,
  gameSoundRecipes,
  type GameTableProps,
  type GameViewProps,
  isBotId,
  LobbyOrTable,
  OptionToggleGroup,
  usePending,
} from '../../kit/index.ts';
import { BoardTable } from '../wood/index.ts';
import { applyChessMove } from './board.ts';
import { ChessActionBar } from './ChessActionBar.tsx';
import { ChessBoard, type ChessBoardProps } from './ChessBoard.tsx';
import { ChessMoveList } from './ChessMoveList.tsx';
import { ChessPiece } from './ChessPiece.tsx';
import { ChessPlayerStrip } from './ChessPlayerStrip.tsx';
import { ChessResult } from './ChessResult.tsx';
import './satranc.css';
import { useChessSounds } from './use-chess-sounds.ts';

export function SatrancView(props: GameViewProps<SatrancState>) {
  // Called above the choice between lobby and table, so the comparison of states is not tied to
  // either of them being mounted.
  useChessSounds(props.game.state);
  return <LobbyOrTable {...props} Lobby={ChessLobby} Table={ChessGame} />;
}

function ChessGame({ game, act, wide }: GameTableProps<SatrancState>) {
  const { state, deadlineAt } = game;
  const { phase, seats, me, moves, result } = state;
  // Who has no colour, such as a spectator, sees the board from white's side.
  const orient = me.color ?? 'w';
  const board = usePendingMove(state, act);
  // 'new' shows the result with its burst, 'hidden' leaves the board free, and 'again' brings the
  // card back without playing the burst a second time.
  const [card, setCard] = useState<'new' | 'hidden' | 'again'>('new');
  // Set while rendering, so a rematch starts without the old card state. The test for 'new' ends
  // it after one extra render; without it the component would render forever.
  if (card !== 'new' && phase === 'playing') setCard('new');

  const strip = (isBottom: boolean) => {
    // A seat without a colour counts as white here. If no seat fits, the index is -1, seats[-1] is
    // undefined and the strip stays empty.
    const index = seats.findIndex((seat) => seat && ((seat.color ?? 'w') === orient) === isBottom);
    const seat = seats[index];
    return seat && <ChessPlayerStrip state={state} index={index} seat={seat} deadlineAt={deadlineAt} />;
  };
  return (
    <>
      <BoardTable
        wide={wide}
        className="chess-table"
        top={strip(false)}
        bottom={strip(true)}
        more={
          <>
            <ChessMoveList moves={moves} />
            {phase === 'game_end' && card === 'hidden' && (
              <Button size="sm" variant="secondary" className="show-result" onClick={() => setCard('again')}>
                {translate('Sonuç')}
              </Button>
            )}
          </>
        }
      >
        <ChessBoard {...board} orient={orient} big={wide} />
        {phase === 'game_end' && result && card !== 'hidden' && (
          <ChessResult state={state} result={result} act={act} onHide={() => setCard('hidden')} />
        )}
        {result?.reason === 'checkmate' && card === 'new' && (
          <BurstText text={translate('ŞAH MAT')} id={moves.length} />
        )}
      </BoardTable>
      <ChessActionBar state={state} act={act} />
    </>
  );
}

interface PendingMove {
  from: string;
  to: string;
  promo?: PromotionPiece;
}

/** Shows my own move until the server's next state does; one that it refuses is gone after a moment. */
function usePendingMove(state: SatrancState, act: Act): Omit<ChessBoardProps, 'orient' | 'big'> {
  const { phase, moves, last, me, turn } = state;
  const isPlaying = phase === 'playing';
  // The key goes from "playing 12" to "playing 13" when a move is confirmed, and to "game_end 12"
  // when the game ends without one. Either way the waiting move belongs to a past state.
  const [pending, setPending] = usePending<PendingMove>(`${phase} ${moves.length}`);

  const onMove = (from: string, to: string, promo?: PromotionPiece) => {
    // Sounds at once, judged by the board before the move. useChessSounds keeps quiet about my own
    // moves, so they are not heard twice when confirmed.
    if (state.board[chessSquareIndex(to)] === '.') gameSoundRecipes.move();
    else gameSoundRecipes.capture();
    setPending({ from, to, promo });
    // Without a promotion the spread adds nothing, so the message has no promo key at all.
    act({ op: 'move', from, to, ...(promo && { promo }) });
  };
  if (pending) {
    const { from, to, promo } = pending;
    const board = applyChessMove(state.board, from, to, promo);
    // The sig is the one the confirmed state will have: after 12 moves, c3 to d5 gives "13:c3d5"
    // both now and then, so the piece does not slide again. With legal empty no second move can
    // start while this one waits, and check is left to the server's answer.
    return { board, last: pending, check: null, legal: {}, sig: `${moves.length + 1}:${from}${to}`, onMove };
  }
  // legal falls back to an empty object when it is not my turn, the game is not running or no
  // targets were sent, so the board can look up squares without testing for null.
  return {
    board: state.board,
    last,
    check: state.check,
    legal: (isPlaying && me.color === turn && me.legal) || {},
    sig: last ? `${moves.length}:${last.from}${last.to}` : '',
    onMove,
  };
}

function ChessLobby({ state, act }: { state: SatrancState; act: Act }) {
  const { seats, me, tc, controls } = state;
  // Seat 0 is a real seat, hence the comparison with null. A spectator gets null, which locks the
  // time option and leaves out the colour choice.
  const mine = me.seat === null ? null : seats[me.seat];
  const wishes: { value: ChessWish; label: string }[] = [
    { value: 'white', label: translate('Beyaz') },
    { value: 'black', label: translate('Siyah') },
    { value: 'random', label: translate('Rastgele') },
  ];
  return (
    <GameLobby
      state={state}
      act={act}
      className="board-lobby"
      art={
        <span className="chess-pair">
          <ChessPiece piece="K" size={46} />
          <ChessPiece piece="q" size={46} />
        </span>
      }
      title={translate('SATRANÇ')}
      subtitle={translate('2 kişi · süre {tc}', { tc })}
      least={{ count: 2, text: translate('İki oyuncu gerekiyor.') }}
      note={(place) => {
        // Only a seat taken by a person shows a colour wish; empty seats and bots show none.
        const seat = seats[place];
        return seat && !isBotId(seat.user) && <span className="colour">{wishText(seat.pref)}</span>;
      }}
      options={
        <>
          <OptionToggleGroup
            label={translateWithContext('satranç', 'Süre')}
            value={tc}
            options={controls.map((value) => ({ value, label: value }))}
            disabled={!mine}
            onChange={(value) => act({ op: 'config', tc: value })}
          />
          {mine && (
            <OptionToggleGroup
              label={translate('Rengin')}
              value={mine.pref}
              options={wishes}
              onChange={(color) => act({ op: 'config', color })}
            />
          )}
        </>
      }
      rules={[
        translate('Taşı sürükle ya da tıkla, sonra gideceği kareye tıkla; kurallı kareler işaretlidir.'),
        translate('Rok için şahı iki kare yana götür veya kendi kalesinin üzerine bırak.'),
        translate('Saatler ilk iki hamleden sonra işler; ilk hamle 30 sn içinde yapılmazsa oyun iptal olur.'),
        translate('Süresi biten kaybeder. Üç kez tekrar, 50 hamle ve yetersiz taş beraberedir.'),
      ]}
    />
  );
}

/**
 * Whatever is neither white nor black reads as random.
 */
const wishText = (wish: ChessWish): string =>
  wish === 'white'
    ? translate('Beyaz istiyor')
    : wish === 'black'
      ? translate('Siyah istiyor')
      : translate('Renk rastgele');
