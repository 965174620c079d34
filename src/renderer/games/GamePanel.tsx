/*
 * Shows the game table of a voice channel: a header with ranking and menu, and below it the
 * picker, the lobby or the running game. The table comes from a shared store, and a sync is
 * requested whenever this channel's voice connection is up. The body is measured first, and that
 * size decides the layout and when a game may be drawn. Much of the rest follows from `isRunning`
 * and `isOnTurn`: scrolling, closing the ranking, speaking the turn and moving the keyboard focus.
 * Moves and closing go out through the game functions, and the panel changes when the store does.
 */
import { Dices, Ellipsis, Trophy, X } from 'lucide-react';
import { type ReactNode, type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type AnyGameState, type GameSeat, isGameOver } from '../../domain/games/common.ts';
import type { Channel, GameState, GameTable } from '../../domain/records.ts';
import { joinClassNames } from '../core/classes.ts';
import {
  closeGameTable,
  createGameTable,
  gameTablesStore,
  isGameRunning,
  requestGameSync,
  sendGameAction,
  useGameTable,
} from '../core/games/index.ts';
import { isUsingKeyboard, offerFocus } from '../core/hands.ts';
import { say } from '../core/say.ts';
import { ClientStore } from '../core/store/index.ts';
import { translate, translateWithContext } from '../core/translate.ts';
import { voiceSessionStore } from '../core/voice/index.ts';
import { type Anchor, IconButton, Menu, useAnchor, useSize } from '../shell/kit/index.ts';
import { GameLeaderboard } from './GameLeaderboard.tsx';
import { GamePicker } from './GamePicker.tsx';
import './games.css';
import { FeltTable } from './kit/FeltTable.tsx';
import type { GameViewProps } from './kit/game.ts';
import { useFittingTable, useTurnBegins } from './kit/hooks.ts';
import { panelSizeOf } from './kit/panel-size.ts';
import { PresentSeating } from './kit/seats.tsx';
import { findGame } from './registry.ts';
import { UnsupportedGameNotice } from './UnsupportedGameNotice.tsx';

/**
 * `GameBody` takes the same props, but there `wide` means that the measured size is `large`, not
 * that the panel may take the room.
 */
interface GamePanelProps {
  channel: Channel;
  /** It may take the room of the main area. */
  wide: boolean;
}

/** Kinds whose tables need more room beside a stream. */
const BROAD_KINDS = new Set(['okey', 'okey_normal', 'batak', 'king', 'poker', 'emlak', 'vampir']);

/** Where the people of a voice channel play. */
export function GamePanel({ channel, wide }: GamePanelProps) {
  const table = useGameTable(channel.id);
  // A session in another channel counts as idle here, so this panel then only invites to join.
  const status = voiceSessionStore((session) => (session.channelId === channel.id ? session.status : 'idle'));
  const isConnected = status === 'connected';
  useEffect(() => {
    // This runs again each time the status returns to connected, as the table may have changed
    // while the connection was lost.
    if (isConnected) requestGameSync(channel.id);
  }, [isConnected, channel.id]);
  const { anchor, toggle, close } = useAnchor();
  const [isRanking, setRanking] = useState(false);
  const panel = useRef<HTMLElement>(null);
  const body = useRef<HTMLDivElement>(null);
  const size = useSize(body);
  // The index -1 finds nothing, so a spectator gets `undefined` here. Seat 0 is kept, because `??`
  // replaces only null and undefined.
  const own = table?.state.seats?.[table.state.me?.seat ?? -1] as GameSeat | null | undefined;
  /** A computer moves for me, and between my turns there may be nothing to click on. */
  const comeBack = () => {
    // It is called in the capture phase of a press anywhere in the body, before the pressed button
    // hears of it. The test keeps ordinary presses from sending a move.
    if (own?.away) sendGameAction(channel.id, { op: 'back' });
  };
  const isRunning = isGameRunning(table);
  // In a low window it begins under the edge, and again when a game is over or a phone is turned.
  useEffect(() => void panel.current!.scrollIntoView({ block: 'nearest' }), [isRunning, size]);
  // There is no key until a game runs and the body has a width. The `!` here and below relies on
  // `isGameRunning` being false without a table.
  useFittingTable(body, size, isRunning && size.width > 0 ? `${table!.id}` : undefined);
  // Each list, lobby and table begins at its top.
  useLayoutEffect(() => void body.current!.scrollTo(0, 0), [table?.id, isRunning]);
  // A running table can still hold a finished game, so both are tested before the turn counts.
  const isOnTurn = isRunning && !isGameOver(table!.state) && isMyTurn(table!.state);
  // State is set while rendering, so React renders again before it paints and a new turn is not
  // hidden under the ranking. The hook must not stay true from render to render, or this would
  // loop.
  if (useTurnBegins(isOnTurn)) setRanking(false);
  useEffect(() => {
    // It is spoken when the turn begins, not with each new state during the same turn.
    if (isOnTurn) say(translate('Sıra sende'));
  }, [isOnTurn]);
  const taken = seatsOf(table?.state).filter(Boolean).length;
  // Each part of this text is a change that can take away the pressed button: another table, a
  // seat taken or left, my own seat, the start or end of a game, the turn.
  useWayOn(body, `${table?.id} ${taken} ${own?.user} ${isRunning} ${isOnTurn}`);
  const panelSize = panelSizeOf(size, wide);

  return (
    <aside
      ref={panel}
      data-takes-hands
      data-beside-toasts
      aria-label={translateWithContext('masa', 'Oyun')}
      className={joinClassNames('game-panel', table && BROAD_KINDS.has(table.kind) && 'broad')}
    >
      <header>
        <Dices size={20} aria-hidden />
        <h2>{titleOf(table)}</h2>
        <IconButton
          label={translate('Sıralama')}
          tip={isRanking && translate('Masaya dön')}
          tooltipSide="bottom"
          active={isRanking}
          className="ranking"
          onClick={() => setRanking(!isRanking)}
        >
          <Trophy size={18} aria-hidden />
        </IconButton>
        {table && (
          <IconButton
            label={translate('Masa seçenekleri')}
            tooltipSide="bottom"
            aria-expanded={anchor !== null}
            onClick={toggle}
          >
            <Ellipsis size={18} aria-hidden />
          </IconButton>
        )}
        <IconButton
          label={translate('Oyun panelini kapat')}
          tooltipSide="bottom"
          onClick={() => gameTablesStore.getState().setOpen(false)}
        >
          <X size={18} aria-hidden />
        </IconButton>
      </header>
      <div className="game-room">
        <div
          ref={body}
          data-under-toasts={table ? 'whole' : undefined}
          data-size={panelSize}
          className="game-body"
          inert={isRanking}
          onPointerDownCapture={comeBack}
        >
          {status === 'idle' ? (
            <PanelMessage>{translate('Oynamak ve masayı görmek için bu ses kanalına katıl.')}</PanelMessage>
          ) : status === 'connecting' ? (
            <FeltTable className="loading" />
          ) : (
            // It stays while a lost connection comes back: moves wait for it. What flies onto a table that has just
            // opened needs its final places.
            size.width > 0 && <GameBody channel={channel} wide={panelSize === 'large'} />
          )}
        </div>
        {/* The game goes on below it. */}
        {isRanking && (
          <div className="game-body ranking">
            <GameLeaderboard serverId={channel.server_id} />
          </div>
        )}
      </div>
      {table && anchor && <TableMenu channelId={channel.id} table={table} anchor={anchor} onClose={close} />}
    </aside>
  );
}

/** By importance. */
const MAIN = [
  '[data-main]:enabled',
  '.places button, .game-picker button',
  '.felt :is([role="application"], [role="grid"])',
];

/** What was pressed last is gone with the `step`: who plays by keyboard goes on at the main button, or on the board. */
function useWayOn(body: RefObject<HTMLElement | null>, step: string): void {
  // When the focused element is removed, the browser puts the focus back on the body of the
  // document. Anything else in focus was chosen by the user and is left alone.
  useEffect(() => {
    if (!isUsingKeyboard() || document.activeElement !== document.body) return;
    // The selectors are tried one by one, so the order of `MAIN` decides and not the order in the
    // document. One without a match adds nothing to the list.
    const [main] = MAIN.flatMap((each) => body.current!.querySelector<HTMLElement>(each) ?? []);
    if (main) offerFocus(main);
  }, [body, step]);
}

/**
 * A table that is still unknown and one that does not exist share the general title. A kind
 * missing from the registry gets the plain word for a game.
 */
function titleOf(table: GameTable | null | undefined): string {
  if (!table) return translate('Oyunlar');
  const game = findGame(table.kind);
  return game ? translate(game.title) : translateWithContext('masa', 'Oyun');
}

function GameBody({ channel, wide }: GamePanelProps) {
  const table = useGameTable(channel.id);
  // `undefined` means that it is not yet known whether there is a table, and `null` that there is
  // none. Taking them together would flash the picker before a table arrives.
  if (table === undefined) return <FeltTable className="loading" />;
  if (!table) return <GamePicker wide={wide} onPick={(kind) => createGameTable(channel.id, kind)} />;
  const View = findGame(table.kind)?.View;
  if (!View) return <UnsupportedGameNotice />;
  // The view draws `final` when there is one, while `PresentSeating` gets the current state. So a
  // result can stay as it was although people have since left their seats.
  const game = { ...table, state: table.final ?? table.state } as GameViewProps['game'];
  return (
    <PresentSeating value={table.state as AnyGameState}>
      <View channelId={channel.id} game={game} wide={wide} />
    </PresentSeating>
  );
}

/** In chess `turn` is a colour. */
const isMyTurn = ({ me, turn, turn_seat = turn }: GameState): boolean =>
  typeof me?.seat === 'number' && me.seat === turn_seat;

interface TableMenuProps {
  channelId: string;
  table: GameTable;
  anchor: Anchor;
  onClose(): void;
}

function TableMenu({ channelId, table, anchor, onClose }: TableMenuProps) {
  const isMine = ClientStore((state) => state.me?.id === table.created_by);
  // Whoever opened the table may close it at any time, others only when no seat is taken. With
  // seats `[null, null]` everybody may, and with one computer seated only the opener.
  const mayClose = isMine || !seatsOf(table.state).some(Boolean);
  return (
    <Menu
      anchor={anchor}
      align="end"
      width={230}
      onClose={onClose}
      items={[
        {
          label: translate('Masayı kapat'),
          description: mayClose
            ? translate('Oyun herkes için biter')
            : translate('Oyuncular varken yalnızca açan kapatabilir'),
          danger: true,
          disabled: !mayClose,
          onSelect: () => closeGameTable(channelId),
        },
      ]}
    />
  );
}

/** Empty ones are null; computers count as well. */
const seatsOf = (state: GameTable['state'] | undefined): unknown[] =>
  Array.isArray(state?.seats) ? state.seats : [];

const PanelMessage = ({ children }: { children: ReactNode }) => <p className="game-message">{children}</p>;
