import { useMemo, useRef, useState } from 'react';
import { type Okey101State, type Opened, OKEY101_TURN_MS } from '../../../../domain/games/okey.ts';
import {
  canExtendMeld,
  canSwapJoker,
  type Meld,
  rackGroups,
  type Tile,
} from '../../../../domain/games/okey-tiles.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import {
  type Act,
  actIn,
  GameLobby,
  type GameTableProps,
  type GameViewProps,
  MoveBurst,
  OptionToggleGroup,
} from '../../kit/index.ts';
import { arrangePairs, arrangeRuns101 } from './arrangements.ts';
import { Okey101ActionBar } from './Okey101ActionBar.tsx';
import { Okey101GameEnd, Okey101HandEnd, teamTotals } from './Okey101Results.tsx';
import { LOBBY_PLACES, OkeyStatusBar, OkeyTable } from './OkeyTable.tsx';
import { turnOf } from './places.ts';
import { okey101RackLayouts, rackKey } from './rack-layout.ts';
import { TableMelds } from './TableMelds.tsx';
import { type Drag, TileRack, useRackLayout } from './TileRack.tsx';
import { useOkey101Sounds } from './use-okey101-sounds.ts';

const NO_TILES: readonly Tile[] = [];

export function Okey101View({ channelId, game, wide }: GameViewProps<Okey101State>) {
  const { state } = game;
  const act = actIn(channelId);
  useOkey101Sounds(state);
  if (state.phase === 'lobby') return <Okey101Lobby state={state} act={act} />;
  const key = rackKey(channelId, state);
  // Every hand, and every seat, begins with a rack of its own.
  return <Okey101Hand key={`${key} ${state.me.seat}`} layoutKey={key} game={game} act={act} wide={wide} />;
}

interface Okey101HandProps extends GameTableProps<Okey101State> {
  layoutKey: string;
}

const idsOf = (group: readonly Tile[]): number[] => group.map(({ i }) => i);

function Okey101Hand({ layoutKey, game, act, wide }: Okey101HandProps) {
  const { state, deadlineAt } = game;
  const { me, phase, melds, rules, last, pile, hand_no: n, hands_total: m } = state;
  const table = useRef<HTMLDivElement>(null);
  const hand = me.hand ?? NO_TILES;
  const [layout, setLayout] = useRackLayout(okey101RackLayouts, layoutKey, hand, arrangeRuns101);
  const groups = useMemo(() => rackGroups(hand, layout), [hand, layout]);
  const [selectedId, setSelected] = useState<number | null>(null);
  const [drag, setDrag] = useState<Drag | null>(null);
  const turn = turnOf(state);
  const { canPlay } = turn;
  const selected = hand.find(({ i }) => i === selectedId);
  const canAdd = canPlay && Boolean(me.opened);

  const discard = (tile: Tile) => {
    act({ op: 'discard', tile: tile.i });
    setSelected(null);
  };
  const add = (tile: Tile, meld: Meld) =>
    act({ op: canSwapJoker(meld, tile) ? 'swap' : 'add', tile: tile.i, meld: meld.id });
  const drop = ({ tile, over }: Drag): boolean => {
    const meld = canAdd && melds.find(({ id }) => id === over);
    if (meld && (canExtendMeld(meld, tile) || canSwapJoker(meld, tile))) add(tile, meld);
    else if (over === 'discard' && canPlay) discard(tile);
    else return false;
    return true;
  };
  const totals = me.seat === null ? null : teamTotals(state);
  const penalty = last?.penalty
    ? {
        id: `pen ${last.seat}:${last.tile?.i}:${pile}`,
        text: translate('İşlek taş! +{n}', { n: rules.penalty }),
        tone: 'ember' as const,
      }
    : null;

  return (
    <>
      <OkeyTable
        state={state}
        deadlineAt={deadlineAt}
        act={act}
        wide={wide}
        table={table}
        turn={turn}
        turnMs={OKEY101_TURN_MS}
        badges={(seat) => <SeatBadges state={state} seat={seat} />}
        hint={
          typeof me.taken === 'number'
            ? translate('Yandan aldığın taşı bu turda kullan')
            : translate('Grupla, işle ya da bir taş at')
        }
        middle={
          <TableMelds
            melds={melds}
            widest={wide ? 28 : 22}
            tile={canAdd ? (drag?.tile ?? selected) : undefined}
            over={typeof drag?.over === 'number' ? drag.over : null}
            onAdd={add}
          />
        }
        isOverCorner={drag?.over === 'discard'}
        rack={
          me.seat !== null && (
            <TileRack
              state={state}
              hand={hand}
              layout={layout}
              onLayout={setLayout}
              widest={46}
              table={table}
              canPlay={canPlay}
              selected={selected?.i ?? null}
              onSelect={setSelected}
              glow={(tile) => (tile.i === me.taken ? 'ember' : undefined)}
              onDrag={setDrag}
              onDrop={drop}
            />
          )
        }
      >
        <MoveBurst burst={penalty} />
        {phase === 'hand_end' && <Okey101HandEnd state={state} deadlineAt={deadlineAt} />}
        {phase === 'game_end' && <Okey101GameEnd state={state} act={act} />}
      </OkeyTable>
      <OkeyStatusBar
        state={state}
        deadlineAt={deadlineAt}
        act={act}
        teams={totals ? translate('Takım {a} · {b}', { a: totals[0], b: totals[1] }) : undefined}
        info={translate('El {n}/{m}', { n, m })}
        tools={
          me.seat !== null && (
            <Okey101ActionBar
              state={state}
              hand={hand}
              groups={groups}
              canPlay={canPlay}
              selected={selected}
              onRuns={() => setLayout(arrangeRuns101(hand))}
              onPairs={() => setLayout(arrangePairs(hand))}
              onOpen={(laid) => act({ op: 'open', melds: laid.map(idsOf) })}
              onOpenPairs={(laid) => act({ op: 'open_pairs', pairs: laid.map(idsOf) })}
              onMeld={(laid) => laid.forEach((group) => act({ op: 'meld', tiles: idsOf(group) }))}
              onDiscard={discard}
            />
          )
        }
      />
    </>
  );
}

function SeatBadges({ state: { seats, teams, me }, seat }: { state: Okey101State; seat: number }) {
  const isPartner = teams && me.seat !== null && (seat + 2) % 4 === me.seat;
  return (
    <>
      {isPartner && <span className="pill partner">{translate('EŞİN')}</span>}
      <OpenedBadge opened={seats[seat]!.opened} />
    </>
  );
}

const OpenedBadge = ({ opened }: { opened: Opened }) =>
  opened && (
    <span className="pill gold">{opened === 'pairs' ? translate('ÇİFT AÇTI') : translate('AÇTI')}</span>
  );

function Okey101Lobby({ state, act }: { state: Okey101State; act: Act }) {
  const { teams, hands_total, hands_options, seats, me } = state;
  const needsAll = teams && seats.filter(Boolean).length >= 2;
  return (
    <GameLobby
      state={state}
      act={act}
      title={translate('101 OKEY')}
      subtitle={
        teams
          ? translate('Eşli · karşılıklı oturanlar takım')
          : translate('2–4 kişi · en düşük toplam kazanır')
      }
      places={LOBBY_PLACES}
      least={
        needsAll
          ? { count: 4, text: translate('Eşli oyun için dört oyuncu gerekiyor.') }
          : { count: 2, text: translate('En az iki oyuncu gerekiyor.') }
      }
      options={
        <>
          <OptionToggleGroup
            label={translate('El sayısı')}
            value={hands_total}
            options={hands_options.map((value) => ({ value, label: value }))}
            onChange={(hands) => act({ op: 'config', hands })}
            disabled={me.seat === null}
          />
          <OptionToggleGroup
            label={translateWithContext('masa', 'Oyun')}
            value={teams}
            options={[
              { value: false, label: translate('Tekli') },
              { value: true, label: translate('Eşli') },
            ]}
            onChange={(value) => act({ op: 'config', teams: value })}
            disabled={me.seat === null}
          />
        </>
      }
      rules={[
        translate('Desteden çek ya da soldakinin attığını al, sonra bir taş at.'),
        translate(
          'Seri (aynı renk, ardışık) ve perlerin (aynı sayı, farklı renk) toplamı en az 101 ise ya da 5 çiftin varsa elini açarsın.',
        ),
        translate('Okey her taşın yerine geçer; sahte okey okeyin kendisidir. İşlek taş atmak +101 ceza.'),
        translate('Açtıktan sonra masadaki okeyin yerine geçen taşı koyup okeyi alabilirsin.'),
        translate('Son taşını atan biter: −101; okeyle, çiftten ya da elden bitiş katlar.'),
      ]}
    />
  );
}
