/*
 * Puts the king game on screen: the lobby or the table, with the sounds for both. KingTable hands
 * the shared trick table its parts according to the phase: the contract choice, then the badges
 * and contract during play, then the result of the hand or of the game. All parts read the same
 * state and keep none here; moves go out through `act`.
 */
import { Crown } from 'lucide-react';
import { TRICK_CARD_MS } from '../../../../domain/games/tricks.ts';
import { type KingState, KING_CHOICE_MS } from '../../../../domain/games/king.ts';
import { translate, translateRich, translateWithContext } from '../../../core/translate.ts';
import {
  type Act,
  BurstText,
  type GameTableProps,
  type GameViewProps,
  LobbyOrTable,
  PlayerName,
  usePlayerInfo,
} from '../../kit/index.ts';
import { isMyTurn, suitName, TrickBadge, TrickGameEnd, TrickTable, useTrickSounds } from '../trick/index.ts';
import { ContractChip, contractName } from './contracts.tsx';
import './king.css';
import { KingContractPanel } from './KingContractPanel.tsx';
import { KingHandEnd } from './KingHandEnd.tsx';
import { KingLobby } from './KingLobby.tsx';
import { KingScoreTable } from './KingScoreTable.tsx';
import { useKingSounds } from './use-king-sounds.ts';

/**
 * The sound hooks sit above the switch between lobby and table, so they stay mounted when one
 * gives way to the other.
 */
export function KingView(props: GameViewProps<KingState>) {
  useTrickSounds(props.game.state);
  useKingSounds(props.game.state);
  return <LobbyOrTable {...props} Lobby={KingLobby} Table={KingTable} />;
}

function KingTable({ game, act, wide }: GameTableProps<KingState>) {
  const { state, deadlineAt } = game;
  const { phase, hand_no: n, hands_total: total } = state;
  // Undefined until the first hand is logged, hence the second check before the hand's result is
  // shown.
  const last = state.history.at(-1);
  // Choosing a contract has its own time limit, so the turn length given to the table changes with
  // the phase as well as the texts and panels.
  const isChoosing = phase === 'choosing';
  return (
    <TrickTable
      game={game}
      act={act}
      wide={wide}
      turnMs={isChoosing ? KING_CHOICE_MS : TRICK_CARD_MS}
      status={isChoosing && (isMyTurn(state) ? translate('Oyununu seç') : <Choosing state={state} />)}
      info={translate('{n}/{total}. el', { n, total })}
      contract={<KingContractInfo state={state} />}
      panel={isChoosing && <KingContractPanel state={state} act={act} />}
      waiting={isChoosing && <KingCentreInfo state={state} />}
      badges={(seat) => <KingSeatBadge state={state} seat={seat} />}
      scores={<KingScoreTable state={state} />}
    >
      {phase === 'hand_end' && last && (
        <>
          {last.game === 'rifki' && <RifkiBurst state={state} />}
          <KingHandEnd state={state} log={last} deadlineAt={deadlineAt} />
        </>
      )}
      {phase === 'game_end' && <KingGameEnd state={state} act={act} />}
    </TrickTable>
  );
}

/**
 * Several winners mean a draw. The score table is shown again with its last hand marked, since
 * that hand decided the final totals.
 */
const KingGameEnd = ({ state, act }: StateProps & { act: Act }) => (
  <TrickGameEnd
    state={state}
    winners={state.winners}
    isDraw={state.winners.length > 1}
    othersWon={(name) => translate('{name} kazandı', { name })}
    act={act}
  >
    <KingScoreTable state={state} highlightLast />
  </TrickGameEnd>
);

interface StateProps {
  state: KingState;
}

/**
 * Gives nothing when the chooser's seat is empty, so callers need no check of their own.
 */
function Choosing({ state: { seats, chooser } }: StateProps) {
  const user = seats[chooser]?.user;
  return user && <span>{translateRich('{name} oyunu seçiyor…', { name: <PlayerName user={user} /> })}</span>;
}

const KingCentreInfo = ({ state }: StateProps) => (
  <>
    <Crown size={22} className="up" aria-hidden />
    <Choosing state={state} />
    <small>{translate('{n}. el', { n: state.hand_no })}</small>
  </>
);

/**
 * Expects an occupied seat. During the choice just the chooser gets a badge. In a trump game
 * tricks are what counts, so even 0 is shown; in a penalty game the points stand first, and zeros
 * are left out of both badges.
 */
function KingSeatBadge({ state, seat: index }: StateProps & { seat: number }) {
  const { phase, chooser, game, seats } = state;
  const { tricks, score } = seats[index]!;
  if (phase === 'choosing') {
    return index === chooser && <TrickBadge tone="gold">{translate('Seçiyor')}</TrickBadge>;
  }
  const taken = translateWithContext('trick', '{n} el', { n: tricks });
  if (game === 'koz') return <TrickBadge tone={tricks > 0 ? 'gold' : 'plain'}>{taken}</TrickBadge>;
  return (
    game && (
      <>
        {score !== 0 && <TrickBadge tone="ember">{score}</TrickBadge>}
        {tricks > 0 && <TrickBadge tone="muted">{taken}</TrickBadge>}
      </>
    )
  );
}

/** What is played, in the corner of the table. */
function KingContractInfo({ state: { phase, game, trump, chooser, seats, broken } }: StateProps) {
  // Between hands there is no contract to show, even if `game` should still hold a value.
  if (!game || (phase !== 'playing' && phase !== 'hand_end')) return null;
  const user = seats[chooser]?.user;
  // The note on an unbroken suit matters only while cards are played, and just for contracts with
  // such a rule: trumps in `koz`, hearts in `kupa` and `rifki`.
  const isShut = phase === 'playing' && !broken;
  return (
    <div className="contract">
      <ContractChip g={game} trump={trump} size={28} />
      <span>
        {contractName(game)}
        {trump && ` · ${suitName(trump)}`}
      </span>
      <span>{user && <PlayerName user={user} />}</span>
      {isShut && game === 'koz' && <small>{translate('Koz kırılmadı')}</small>}
      {isShut && (game === 'kupa' || game === 'rifki') && <small>{translate('Kupa kırılmadı')}</small>}
    </div>
  );
}

/** Who has taken the king of hearts. */
function RifkiBurst({ state: { history, seats, me } }: StateProps) {
  // Needs at least one logged hand; KingTable renders this only after it has found a last one.
  const { hand, scores } = history.at(-1)!;
  // Only one card costs points in this contract, so the one negative score gives its taker away:
  // scores of 0, 0, −320, 0 lead to seat 2. No negative score gives −1.
  const taker = scores.findIndex((score) => score < 0);
  // The hook has to run on every render and therefore stands before the early return; the empty id
  // covers the case without a taker.
  const { name } = usePlayerInfo(seats[taker]?.user ?? '');
  if (taker < 0) return null;
  const text = taker === me.seat ? translate('Rıfkı sende!') : translate('Rıfkı: {name}', { name });
  return <BurstText id={hand} tone="ember" text={text} />;
}
