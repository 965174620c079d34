/*
 * Puts the whole pişti screen together: the lobby before a game, then the table with its seats,
 * deck, pile and results, and a status bar below. State comes in with the game props and goes down
 * unchanged, while moves go back up through `act`. The view itself holds just the table size, the
 * running sweep and two refs, which the sweep needs to find its start on the table.
 */
import { useRef } from 'react';
import { PISTI_TURN_MS, type PistiState } from '../../../../domain/games/pisti.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import {
  type Act,
  BurstText,
  FeltTable,
  GameLobby,
  type GameTableProps,
  type GameViewProps,
  LobbyOrTable,
  SeatButton,
  seatsInOrder,
  SecondsLeft,
  TurnText,
  useSize,
} from '../../kit/index.ts';
import { pistiOpponentSpots } from './layout.ts';
import { CaptureSweep, Deck, Pile, usePileCapture } from './Pile.tsx';
import './pisti.css';
import { PistiGameEnd, PistiRoundEnd } from './PistiResults.tsx';
import { PistiHand, PistiSeatPlate } from './PistiSeats.tsx';
import { usePistiSounds } from './use-pisti-sounds.ts';

export function PistiView(props: GameViewProps<PistiState>) {
  // Called above the choice of lobby or table, so it stays mounted and can compare the states on
  // both sides of that switch.
  usePistiSounds(props.game.state);
  return <LobbyOrTable {...props} Lobby={PistiLobby} Table={PistiTable} />;
}

function PistiTable({ game, act, wide }: GameTableProps<PistiState>) {
  const { state, deadlineAt, seq } = game;
  const { phase, seats, me, turn, last } = state;
  const table = useRef<HTMLDivElement>(null);
  const pile = useRef<HTMLDivElement>(null);
  // The captured cards have left the state by now, so the sweep keeps its own copy until its
  // flight ends.
  const { sweep, endSweep } = usePileCapture(state);
  // The measured size matters in a panel only, as a wide table has cards of 92. A table of 500 by
  // 400 gives min(92, 96, 75) = 75. At 300 by 200 the height wins over the lower bound of 62, and
  // the cards are 48 wide.
  const { width, height } = useSize(table);
  // In a panel they grow with the table.
  const cardWidth = wide ? 92 : Math.min(92, 0.24 * height, Math.max(62, 0.15 * width));
  // Pile and deck are derived from the hand cards: for 92 the pile has 81.88, and the deck 0.78 of
  // that.
  const pileWidth = 0.89 * cardWidth;
  // The order starts with the viewer: with seats 0, 2 and 3 taken and the viewer on 2 it is 2, 3,
  // 0, so 3 goes left and 0 right. For a spectator it starts with the first taken seat.
  const [bottom, ...others] = seatsInOrder(state);
  const spots = pistiOpponentSpots(others.length);
  // Null for a spectator, who then gets no hand to play from.
  const mine = me.seat === null ? null : seats[me.seat];
  const plates = others.map((index, place) => [index, spots[place]!] as const);
  // A seated viewer's place at the bottom is filled by the hand, so only a spectator needs a plate
  // there. The test is for undefined because seat 0 is a valid index.
  if (!mine && bottom !== undefined) plates.push([bottom, 'bottom']);
  // The state may still name a seat in `turn` after a round, as the sample for it does; this keeps
  // the plates from marking anybody then.
  const isPlaying = phase === 'playing';

  return (
    <>
      <FeltTable ref={table} className={joinClassNames('pisti', wide && 'wide')}>
        <div className={joinClassNames('table', !isPlaying && 'over')}>
          {plates.map(([index, spot]) => (
            <PistiSeatPlate
              key={index}
              index={index}
              seat={seats[index]!}
              spot={spot}
              turn={isPlaying && turn === index}
              deadlineAt={deadlineAt}
            />
          ))}
          <div className="middle">
            <Deck count={state.deck} width={0.78 * pileWidth} />
            <Pile ref={pile} state={state} width={pileWidth} />
          </div>
          {mine && (
            <PistiHand state={state} seat={mine} deadlineAt={deadlineAt} act={act} width={cardWidth} />
          )}
        </div>
        {sweep && <CaptureSweep {...sweep} key={sweep.key} table={table} pile={pile} onEnd={endSweep} />}
        {last && last.pisti > 0 && (
          <BurstText id={seq} text={last.pisti === 20 ? translate('PİŞTİ! +20') : translate('PİŞTİ! +10')} />
        )}
        {phase === 'round_end' && <PistiRoundEnd state={state} deadlineAt={deadlineAt} />}
        {phase === 'game_end' && <PistiGameEnd state={state} act={act} />}
      </FeltTable>
      <PistiStatusBar state={state} deadlineAt={deadlineAt} act={act} />
    </>
  );
}

interface PistiStatusBarProps {
  state: PistiState;
  deadlineAt: number | null;
  act: Act;
}

/**
 * Names whoever has the turn during play and otherwise says what has ended: the round in
 * `round_end`, the game in any other phase.
 */
function PistiStatusBar({ state, deadlineAt, act }: PistiStatusBarProps) {
  const { phase, seats, turn, me, round, target } = state;
  // Seat 0 is falsy, so the turn is compared with null.
  const onTurn = phase === 'playing' && turn !== null ? seats[turn] : null;
  return (
    <div className="game-bar">
      {onTurn ? (
        <TurnText userId={onTurn.user} isMine={turn === me.seat} />
      ) : (
        <span className="line">
          {phase === 'round_end' ? translate('El bitti') : translate('Oyun bitti')}
        </span>
      )}
      {phase === 'playing' && <SecondsLeft deadlineAt={deadlineAt} total={PISTI_TURN_MS} />}
      <span className="info">{translate('{n}. el · hedef {target}', { n: round, target })}</span>
      <SeatButton state={state} act={act} leaveLabel={translate('Masadan kalk (oyun biter)')} />
    </div>
  );
}

/**
 * The target in the subtitle comes from the state, while the points in the rules are fixed text
 * that must be kept in step with the game's scoring by hand.
 */
const PistiLobby = ({ state, act }: { state: PistiState; act: Act }) => (
  <GameLobby
    state={state}
    act={act}
    title={translate('PİŞTİ')}
    subtitle={translate('2–4 kişi · {n} sayıya ulaşan kazanır', { n: state.target })}
    least={{ count: 2, text: translate('En az iki oyuncu gerekiyor.') }}
    rules={[
      translate('Yerdeki üst kartla aynı değeri ya da valeyi atan yerdeki bütün kartları alır.'),
      translate('Yerde tek kart varken aynısını atmak pişti: 10 puan; valeye valeyle pişti 20 puan.'),
      translate('As ve vale 1, sinek ikili 2, karo onlu 3, en çok kart alan 3 puan.'),
    ]}
  />
);
