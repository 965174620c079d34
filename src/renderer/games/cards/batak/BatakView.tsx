/*
 * Turns the state of a batak game into what is on screen: the lobby, or a trick table whose slots
 * are filled according to the phase. Bidding and choosing trumps each bring a panel for acting and
 * a text for waiting; the end of a hand and of the game lay their results over the table. Nothing
 * is remembered here, and moves leave through act.
 */
import { TRICK_CARD_MS } from '../../../../domain/games/tricks.ts';
import { type BatakState, BATAK_TRUMP_MS } from '../../../../domain/games/batak.ts';
import { translate, translateRich } from '../../../core/translate.ts';
import {
  type Act,
  BurstText,
  type GameTableProps,
  type GameViewProps,
  LobbyOrTable,
  PlayerName,
  usePlayerInfo,
} from '../../kit/index.ts';
import { isMyTurn, TrickGameEnd, TrickTable, TrumpPicker, useTrickSounds } from '../trick/index.ts';
import './batak.css';
import { BatakBidInfo, BatakBidPanel, BatakContractInfo, BatakSeatBadge } from './bidding.tsx';
import { BatakHandEnd } from './BatakHandEnd.tsx';
import { BatakLobby } from './BatakLobby.tsx';
import { BatakScoreTable } from './BatakScoreTable.tsx';
import { isMySide, TeamDot } from './teams.tsx';
import { useBatakSounds } from './use-batak-sounds.ts';

/**
 * The sound hooks run above the switch between lobby and table, so they stay mounted when one
 * replaces the other and can compare the states before and after.
 */
export function BatakView(props: GameViewProps<BatakState>) {
  useTrickSounds(props.game.state);
  useBatakSounds(props.game.state);
  return <LobbyOrTable {...props} Lobby={BatakLobby} Table={BatakTable} />;
}

function BatakTable({ game, act, wide }: GameTableProps<BatakState>) {
  const { state, deadlineAt } = game;
  const { phase, goal, target, hand_no: n } = state;
  // Undefined until the first hand has ended, so the result of a hand is shown only when this
  // exists.
  const last = state.history.at(-1);
  return (
    <TrickTable
      game={game}
      act={act}
      wide={wide}
      turnMs={phase === 'trump' ? BATAK_TRUMP_MS : TRICK_CARD_MS}
      status={<BatakStatus state={state} />}
      info={
        goal === 'hands'
          ? translate('{n}/{total}. el', { n, total: target })
          : translate('{n}. el · hedef {target}', { n, target })
      }
      contract={<BatakContractInfo state={state} />}
      panel={
        phase === 'bidding' ? (
          <BatakBidPanel state={state} act={act} />
        ) : (
          phase === 'trump' && <TrumpPicker onPick={(suit) => act({ op: 'trump', suit })} />
        )
      }
      waiting={
        phase === 'bidding' ? (
          <BatakBidInfo state={state} />
        ) : (
          phase === 'trump' && <TrumpChoice state={state} />
        )
      }
      badges={(seat) => <BatakSeatBadge state={state} seat={seat} />}
      dot={(seat) => state.teams && <TeamDot seat={seat} />}
      scores={<BatakScoreTable state={state} />}
    >
      {phase === 'hand_end' && last && (
        <>
          <BatakHandResult state={state} />
          <BatakHandEnd state={state} log={last} deadlineAt={deadlineAt} />
        </>
      )}
      {phase === 'game_end' && <BatakGameEnd state={state} act={act} />}
    </TrickTable>
  );
}

/** Whose turn it is outside of the tricks. */
function BatakStatus({ state }: { state: BatakState }) {
  const { phase, seats, turn, me } = state;
  // Tested against null because seat 0 is falsy. The user is also undefined for an empty seat.
  const user = turn === null ? undefined : seats[turn]?.user;
  if (phase === 'bidding') {
    if (!isMyTurn(state)) {
      return user && translateRich('İhalede söz {name} adlı oyuncuda', { name: <PlayerName user={user} /> });
    }
    // If everybody else has passed, the bid falls to this player, who is told so instead of just
    // being asked.
    return me.must_bid ? translate('Herkes pas dedi: ihale sende') : translate('İhale sırası sende');
  }
  // The remaining phases have no text of their own.
  if (phase !== 'trump') return null;
  return isMyTurn(state) ? translate('Kozu seç') : <TrumpChoice state={state} />;
}

/**
 * The highest bidder chooses the trumps, so the name comes from the high bid and not from the
 * turn. Without a bid or a player in that seat nothing is shown.
 */
function TrumpChoice({ state: { seats, high } }: { state: BatakState }) {
  const user = high && seats[high.seat]?.user;
  return user && <span>{translateRich('{name} kozu seçiyor…', { name: <PlayerName user={user} /> })}</span>;
}

/** How the contract went, once for each hand. */
function BatakHandResult({ state }: { state: BatakState }) {
  // Needs at least one finished hand; the table checks that before rendering this.
  const { hand, bidder, made } = state.history.at(-1)!;
  // A hook has to run on each render, so an empty bidder's seat is covered by a fallback and not
  // by skipping the call.
  const { name } = usePlayerInfo(state.seats[bidder]?.user ?? '');
  // Also true for a partner's contract. Watchers have no side and read the bidder's name instead.
  const isMine = isMySide(state, bidder);
  const won = isMine ? translate('İhale tuttu!') : translate('{name} tutturdu', { name });
  const lost = isMine ? translate('Battın!') : translate('{name} battı!', { name });
  return <BurstText id={hand} tone={made ? 'gold' : 'ember'} text={made ? won : lost} />;
}

function BatakGameEnd({ state, act }: { state: BatakState; act: Act }) {
  // A winning pair already makes two winners, so with teams only more than two is a draw: 0 and 2
  // have won, 0 to 3 have drawn. Without teams two winners are a draw.
  const { winners, teams } = state;
  return (
    <TrickGameEnd
      state={state}
      winners={winners}
      isDraw={winners.length > (teams ? 2 : 1)}
      othersWon={(name) =>
        teams ? translate('{name} ve eşi kazandı', { name }) : translate('{name} kazandı', { name })
      }
      act={act}
    >
      <BatakScoreTable state={state} highlightLast />
    </TrickGameEnd>
  );
}
