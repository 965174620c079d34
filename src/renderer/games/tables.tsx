/**
 * Game tables without the rest of the window, for whoever builds or changes one: `npm run dev`, then
 * - /tables.html: all written states, as links. A game writes them in `samples.ts` in its folder.
 * - /tables.html?game=pisti&state=playing&width=440: one of them. With `wide` it has the main area.
 * - /tables.html?as=ayse: a new person in the first voice channel, with the panel. Another one needs another browser
 *   profile (or a private window), and comes to the same channel.
 * Each of them with `en` too, for the English texts.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import { createRoot } from 'react-dom/client';
import type { AnyGameState } from '../../domain/games/common.ts';
import type { Channel, GameKind, Session, User } from '../../domain/records.ts';
import { gameTexts } from '../catalog/games/index.ts';
import { EN } from '../catalog/index.ts';
import { apiConfig } from '../core/api/index.ts';
import { setupGameTableSync } from '../core/games/index.ts';
import { gateway } from '../core/gateway/index.ts';
import { ClientStore } from '../core/store/index.ts';
import { installCatalog } from '../core/translate.ts';
import { registerVoiceEngine, type VoiceOperations, voiceSessionStore } from '../core/voice/index.ts';
import { ToastHost, useSize } from '../shell/kit/index.ts';
import '../shell/theme/theme.css';
import { GamePanel } from './GamePanel.tsx';
import type { GameViewProps } from './kit/game.ts';
import { panelSizeOf } from './kit/panel-size.ts';
import { findGame } from './registry.ts';

/** The states of a game by name. People in them are called as below. */
export type Samples = Record<string, AnyGameState>;

const samples = Object.entries(
  import.meta.glob<{ samples: Samples }>('./*/*/samples.ts', { eager: true }),
).map(([file, module]) => ({ kind: file.split('/')[2]!, states: module.samples }));

const PEOPLE = {
  deniz: ['Deniz', '#FF7A4D'],
  asya: ['Asya', '#3DDC84'],
  kerem: ['Kerem', '#4DA3FF'],
  ece: ['Ece', '#B57CFF'],
  selin: ['Selin', '#FFB84D'],
  tuna: ['Tuna', '#2FC2B0'],
  mira: ['Mira', '#FF6FB5'],
  uzun: ['Abdurrahman Karahisarlı', '#F0475C'],
  ozan: ['Ozan', '#8BC34A'],
  zeynep: ['Zeynep', '#5C6BC0'],
  emre: ['Emre', '#A1887F'],
};

const query = new URLSearchParams(location.search);
const game = findGame(query.get('game') ?? '');
const root = createRoot(document.getElementById('root')!);

if (query.has('en')) {
  installCatalog({ ...EN, ...gameTexts });
  document.documentElement.lang = 'en';
}
if (query.has('as')) void joinAs(query.get('as')!);
else if (game) showSample(game.kind, query.get('state') ?? '');
else root.render(<SampleList />);

function SampleList() {
  return (
    <ul className="p-6">
      {samples.flatMap(({ kind, states }) =>
        Object.keys(states).map((state) => (
          <li key={kind + state}>
            <a href={`?game=${kind}&state=${state}`}>
              {kind} {state}
            </a>
          </li>
        )),
      )}
    </ul>
  );
}

/** Deniz is who looks. */
function showSample(kind: GameKind, name: string): void {
  const people = Object.entries(PEOPLE).map(
    ([id, [display_name, avatar_color]]) => ({ id, username: id, display_name, avatar_color }) as User,
  );
  const members = people.map((user) => ({ user, nick: null, roles: [] }));
  ClientStore.setState({
    me: people[0]!,
    servers: [],
    details: { masa: { channels: [], categories: [], roles: [], members } } as never,
  });
  const state = samples.find((sample) => sample.kind === kind)?.states[name];
  const View = findGame(kind)!.View;
  if (!state) return root.render(<SampleList />);
  const deadlineAt = state.deadline_ms === undefined ? null : performance.now() + state.deadline_ms;
  const table: GameViewProps['game'] = { id: 'masa', kind, created_by: 'deniz', seq: 1, state, deadlineAt };
  root.render(
    <Frame>
      <aside className="game-panel" style={{ width: '100%' }}>
        <SampleBody>{(wide) => <View channelId="oda" game={table} wide={wide} />}</SampleBody>
      </aside>
    </Frame>,
  );
}

function SampleBody({ children }: { children(wide: boolean): ReactNode }) {
  const body = useRef<HTMLDivElement>(null);
  const size = panelSizeOf(useSize(body), query.has('wide'));
  return (
    <div ref={body} data-size={size} className="game-body">
      {children(size === 'large')}
    </div>
  );
}

/** The room that the panel has beside a voice channel. */
function Frame({ children }: { children: ReactNode }) {
  const size = (name: string, whole: string) => (query.has(name) ? Number(query.get(name)) : whole);
  return (
    <div
      className="flex bg-main"
      style={{
        container: 'voice-view / size',
        width: size('width', '100%'),
        height: size('height', '100vh'),
      }}
    >
      {children}
      <ToastHost />
    </div>
  );
}

/** Being in the channel is all that the server asks for: no microphone, no media room. */
async function joinAs(name: string): Promise<void> {
  if (!apiConfig.token) {
    const username = `oyuncu.${crypto.randomUUID().slice(-8)}`;
    const account = { username, display_name: name, password: crypto.randomUUID() };
    const answer = await fetch('/api/auth/register', { method: 'POST', body: JSON.stringify(account) });
    apiConfig.token = ((await answer.json()) as Session).token;
  }
  // All that tables ask of it.
  registerVoiceEngine(async () => ({ setGameMuted() {} }) as unknown as VoiceOperations);
  setupGameTableSync();
  void ClientStore.getState().boot();
  root.render(<Live />);
}

function Live() {
  const channel = ClientStore(({ details }) =>
    Object.values(details)
      .flatMap((server) => server?.channels ?? [])
      .find(({ kind }) => kind === 'voice'),
  );
  return channel ? <InChannel channel={channel} /> : null;
}

function InChannel({ channel }: { channel: Channel }) {
  const { id, server_id } = channel;
  useEffect(() => {
    const join = () => gateway.send('voice_join', { channel_id: id });
    join();
    voiceSessionStore.setState({ status: 'connected', channelId: id, serverId: server_id });
    return gateway.onStatus((status) => {
      if (status === 'open') join();
    });
  }, [id, server_id]);
  return (
    <Frame>
      <GamePanel channel={channel} wide={query.has('wide')} />
    </Frame>
  );
}
