/*
 * Shows the classic okey table and turns what the player does into moves. The outer view plays the
 * sounds and chooses between the lobby and a hand; the hand component owns the rack layout, the
 * chosen tile and the current drag. From the hand and its layout it works out which finishes are
 * possible, and buttons and drags both end in the same discard and finish functions. Those only
 * send a move, and the table changes when a new state arrives as a prop.
 */
import { useMemo, useRef, useState } from 'react';
import { type OkeyState, CLASSIC_TURN_MS } from '../../../../domain/games/okey-normal.ts';
import { type FinishOption, finishOptions, type Tile } from '../../../../domain/games/okey-tiles.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import {
  type Act,
  actIn,
  type BurstTextProps,
  GameLobby,
  type GameTableProps,
  type GameViewProps,
  MoveBurst,
  OptionToggleGroup,
  usePlayerInfo,
} from '../../kit/index.ts';
import { arrangePairs, autoArrangeClassic } from '../okey/arrangements.ts';
import { LOBBY_PLACES, OkeyStatusBar, OkeyTable, withMinus } from '../okey/OkeyTable.tsx';
import { turnOf } from '../okey/places.ts';
import { classicRackLayouts, rackKey } from '../okey/rack-layout.ts';
import { type Drag, TileRack, useRackLayout } from '../okey/TileRack.tsx';
import { ClassicOkeyActionBar, type ReadyHint } from './ClassicActionBar.tsx';
import { ClassicGameEnd, ClassicHandEnd, playersOf } from './ClassicResults.tsx';
import { useClassicOkeySounds } from './use-classic-okey-sounds.ts';

/**
 * One shared array, so that the hand of a watcher keeps its identity between renders. A fresh []
 * each time would make the memos below run again on every render.
 */
const NO_TILES: readonly Tile[] = [];

export function ClassicOkeyView({ channelId, game, wide }: GameViewProps<OkeyState>) {
  const { state } = game;
  const act = actIn(channelId);
  // Stands before the lobby's early return because hooks must run in the same order on every
  // render; this way it also sees the change from lobby to play.
  useClassicOkeySounds(state);
  if (state.phase === 'lobby') return <ClassicOkeyLobby state={state} act={act} />;
  const key = rackKey(channelId, state);
  // Every hand, and every seat, begins with a rack of its own.
  return <ClassicHand key={`${key} ${state.me.seat}`} layoutKey={key} game={game} act={act} wide={wide} />;
}

interface ClassicHandProps extends GameTableProps<OkeyState> {
  /**
   * The same text that begins the React key, passed again because a component cannot read its own
   * key.
   */
  layoutKey: string;
}

function ClassicHand({ layoutKey, game, act, wide }: ClassicHandProps) {
  const { state, deadlineAt } = game;
  const { me, phase, shown_by } = state;
  const table = useRef<HTMLDivElement>(null);
  const hand = me.hand ?? NO_TILES;
  const [layout, setLayout] = useRackLayout(classicRackLayouts, layoutKey, hand, autoArrangeClassic);
  const [selectedId, setSelected] = useState<number | null>(null);
  const [drag, setDrag] = useState<Drag | null>(null);
  const turn = turnOf(state);
  // Throwing and finishing need fifteen tiles, fourteen to keep and one to throw. This stricter
  // value replaces turn.canPlay in the table, the rack and the bar.
  const canPlay = turn.canPlay && hand.length === 15;

  // The finishes depend on how the tiles lie, not only on which tiles they are, so moving a tile
  // on the rack computes them anew.
  const options = useMemo(() => (canPlay ? finishOptions(hand, layout) : []), [canPlay, hand, layout]);
  const hasOption = options.length > 0;
  // Trying other arrangements is extra work, done only when the present one finishes nothing.
  const hint = useMemo(() => (canPlay && !hasOption ? findHint(hand) : null), [canPlay, hasOption, hand]);
  // Only the id is kept in state. Once a tile has left the hand the lookup finds nothing, so a
  // stale choice cannot be thrown.
  const selected = hand.find(({ i }) => i === selectedId);
  // The chosen tile is used if throwing it finishes the hand; otherwise the first option is taken,
  // whatever is chosen.
  const option = options.find(({ tile }) => tile === selected) ?? options[0];

  const discard = (tile: Tile) => {
    act({ op: 'discard', tile: tile.i });
    setSelected(null);
  };
  // Sends ids in place of tiles, with the groups in the order of the option, such as tile 14 with
  // [0, 1, 2], [3, 4, 5] and so on.
  const finish = ({ tile, groups }: FinishOption) => {
    act({ op: 'finish', tile: tile.i, groups: groups.map((group) => group.map(({ i }) => i)) });
    setSelected(null);
  };
  // Tells the rack whether the drop became a move. Over the middle the dragged tile itself must
  // finish the hand, with no falling back to another option as the button does. The okey over the
  // corner is refused, as is any other place.
  const drop = ({ tile, over }: Drag): boolean => {
    const finishing = options.find((each) => each.tile.i === tile.i);
    if (over === 'finish' && finishing) finish(finishing);
    else if (over === 'discard' && canPlay && !tile.j) discard(tile);
    else return false;
    return true;
  };
  // Without a drag the right side is undefined and matches no id, so the middle stays 'ready'. It
  // turns 'on' while a finishing tile is held and 'over' once that tile is above it.
  const isFinishing = options.some(({ tile }) => tile.i === drag?.tile.i);
  const finishArea = isFinishing ? (drag?.over === 'finish' ? 'over' : 'on') : 'ready';

  return (
    <>
      <OkeyTable
        state={state}
        deadlineAt={deadlineAt}
        act={act}
        wide={wide}
        table={table}
        turn={{ ...turn, canPlay }}
        turnMs={CLASSIC_TURN_MS}
        badges={(seat) => seat === shown_by && <span className="pill gold">{translate('GÖSTERDİ')}</span>}
        hint={translate('Bir taş at ya da elin bittiyse bitir')}
        middle={<ClassicScoreTable state={state} />}
        isOverCorner={drag?.over === 'discard'}
        finishArea={canPlay ? finishArea : undefined}
        rack={
          me.seat !== null && (
            <TileRack
              state={state}
              hand={hand}
              layout={layout}
              onLayout={setLayout}
              widest={wide ? 56 : 46}
              table={table}
              canPlay={canPlay}
              selected={selected?.i ?? null}
              onSelect={setSelected}
              glow={(tile) => (tile === option?.tile ? 'gold' : undefined)}
              onDrag={setDrag}
              onDrop={drop}
            />
          )
        }
      >
        <ClassicOkeyToasts state={state} />
        {phase === 'hand_end' && <ClassicHandEnd state={state} deadlineAt={deadlineAt} />}
        {phase === 'game_end' && <ClassicGameEnd state={state} act={act} />}
      </OkeyTable>
      <OkeyStatusBar
        state={state}
        deadlineAt={deadlineAt}
        act={act}
        info={translate('{n}. el', { n: state.hand_no })}
        tools={
          me.seat !== null && (
            <ClassicOkeyActionBar
              state={state}
              canPlay={canPlay}
              selected={selected}
              option={option}
              hint={hint}
              onRuns={() => setLayout(autoArrangeClassic(hand))}
              onPairs={() => setLayout(arrangePairs(hand))}
              onShow={() => act({ op: 'show_indicator' })}
              onFinish={() => option && finish(option)}
              onDiscard={() => selected && discard(selected)}
            />
          )
        }
      />
    </>
  );
}

/**
 * Tries both arrangements without touching the rack. Runs are tried first, so a hand that could
 * finish either way is told 'runs'.
 */
function findHint(hand: readonly Tile[]): ReadyHint {
  if (finishOptions(hand, autoArrangeClassic(hand)).length) return 'runs';
  return finishOptions(hand, arrangePairs(hand)).length ? 'pairs' : null;
}

const ClassicScoreTable = ({ state }: { state: OkeyState }) => (
  <div className="scores" role="group" aria-label={translate('Puan tablosu')}>
    {playersOf(state).map((index) => (
      <ClassicScoreBar key={index} state={state} index={index} />
    ))}
  </div>
);

/**
 * One component for each player, since the name comes from a hook. The index must come from
 * playersOf, which leaves out empty seats.
 */
function ClassicScoreBar({ state, index }: { state: OkeyState; index: number }) {
  const { start_points, phase, turn, me } = state;
  const { user, total } = state.seats[index]!;
  const { name } = usePlayerInfo(user);
  // The filled part of the bar, held between 0 and 1: 7 of 20 points give 0.35, and a total below
  // zero gives 0. The inner max avoids dividing by zero. The bar turns 'low' at a fifth of the
  // start, but at no less than 2 points: at 4 for 20, at 2 for 5.
  const share = Math.min(1, Math.max(0, total / Math.max(1, start_points)));
  const isOnTurn = phase === 'playing' && turn === index;
  return (
    <div
      className={joinClassNames(
        index === me.seat && 'mine',
        isOnTurn && 'turn',
        total <= Math.max(2, start_points / 5) && 'low',
      )}
    >
      <span>{name}</span>
      <i>
        <i style={{ scale: `${share} 1` }} />
      </i>
      <b>{withMinus(total)}</b>
    </div>
  );
}

const ClassicOkeyToasts = ({ state }: { state: OkeyState }) => <MoveBurst burst={burstOf(state)} />;

/**
 * The id carries the hand number, so the same move in a later hand has a different id, while
 * further renders of one hand keep it.
 */
function burstOf({ last, finish, rules, hand_no, me }: OkeyState): BurstTextProps | null {
  if (last?.kind === 'show') {
    return { id: `show ${hand_no}`, text: translate('Gösterge! −{n}', { n: rules.indicator }) };
  }
  if (last?.kind !== 'finish' || !finish) return null;
  // The okey and the pairs each double the finish, which gives ×2 for one of them and ×4 for both.
  const { okey, pairs, seat } = finish;
  const text = okey
    ? pairs
      ? translate('Çiftten okeyle! ×4')
      : translate('Okey attı! ×2')
    : pairs
      ? translate('Çiftten bitti! ×2')
      : translate('Bitti!');
  // A watcher sees every finish in gold; a player sees only their own so.
  const isGood = me.seat === null || me.seat === seat;
  return { id: `fin ${hand_no}`, text, tone: isGood ? 'gold' : 'ember' };
}

/**
 * Watchers see the starting points but cannot change them. A change is sent as a move, and the
 * toggle shows the value from the state.
 */
const ClassicOkeyLobby = ({ state, act }: { state: OkeyState; act: Act }) => (
  <GameLobby
    state={state}
    act={act}
    title={translate('OKEY')}
    subtitle={translate('2–4 kişi · {n} puanla başlanır, sıfıra inen oyunu bitirir', {
      n: state.start_points,
    })}
    places={LOBBY_PLACES}
    least={{ count: 2, text: translate('En az iki oyuncu gerekiyor.') }}
    options={
      <OptionToggleGroup
        label={translate('Başlangıç puanı')}
        value={state.start_points}
        options={state.points_options.map((value) => ({ value, label: value }))}
        onChange={(points) => act({ op: 'config', points })}
        disabled={state.me.seat === null}
      />
    }
    rules={[
      translate('Desteden çek ya da soldakinin attığını al, sonra bir taş at.'),
      translate(
        '14 taşın tamamı seri (aynı renk, ardışık; 12-13-1 olur) ve perlere (aynı sayı, farklı renk) ya da 7 çifte ayrılınca 15. taşı atıp bitirirsin.',
      ),
      translate(
        'Okey her taşın yerine geçer; sahte okey okeyin kendisidir. Okey yalnızca bitirirken atılır.',
      ),
      translate(
        'Bitirince diğerleri 2 düşer; okey atarak ya da çiftten bitiş katlar. İlk turunda göstergeyi gösteren herkese 1 düşürür.',
      ),
    ]}
  />
);
