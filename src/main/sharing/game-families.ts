/** Which of two windows belong together: a game, and the program that starts it. */
import { matchGame } from '../presence/games.ts';

export interface OpenWindow {
  id: string;
  title: string;
  /** In lower case; nothing when the system doesn't say. */
  exe: string | undefined;
}

interface Family {
  name: string;
  clients: string[];
  games: string[];
  clientTitle?: RegExp;
  gameTitle?: RegExp;
}

const RIOT = ['riotclientux.exe', 'riot client.exe'];

export const FAMILIES: Family[] = [
  {
    name: 'League of Legends',
    clients: ['leagueclientux.exe', 'leagueclient.exe'],
    games: ['league of legends.exe'],
    clientTitle: /^League of Legends$/,
    gameTitle: /^League of Legends \(TM\) Client$/,
  },
  {
    name: 'VALORANT',
    clients: RIOT,
    games: ['valorant-win64-shipping.exe'],
    gameTitle: /^VALORANT\s*$/,
  },
  { name: 'Legends of Runeterra', clients: RIOT, games: ['lor.exe'] },
  {
    name: 'Minecraft',
    clients: ['minecraft.exe', 'minecraftlauncher.exe'],
    games: ['javaw.exe'],
    gameTitle: /^Minecraft\*? ?\d/,
  },
];

const LAUNCHERS = new Set([
  'steam.exe',
  'steamwebhelper.exe',
  'epicgameslauncher.exe',
  'battle.net.exe',
  'eadesktop.exe',
  'origin.exe',
  'upc.exe',
  'ubisoftconnect.exe',
  'galaxyclient.exe',
  ...RIOT,
  'rockstarlauncher.exe',
  'launcher.exe',
  'xboxpcapp.exe',
]);

/** What to look for while a window is shared. */
export interface FollowRule {
  /** The family's name, or the launcher's program. */
  name: string;
  isLauncher: boolean;
  isGame(window: OpenWindow): boolean;
  isClient(window: OpenWindow): boolean;
}

/** The rule for a shared window; `open` are the windows that were there when following began. */
export function ruleFor(
  window: OpenWindow,
  open: OpenWindow[],
  titleOf: (exe: string) => string | undefined = matchGame,
): FollowRule | undefined {
  const rule = FAMILIES.map(familyRule).find(({ isGame, isClient }) => isGame(window) || isClient(window));
  const { exe } = window;
  if (rule || !exe || !LAUNCHERS.has(exe)) return rule;
  const before = new Set(open.map(({ id }) => id));
  return {
    name: exe,
    isLauncher: true,
    isGame: (other) => !before.has(other.id) && !!other.exe && titleOf(other.exe) !== undefined,
    isClient: (other) => other.exe === exe,
  };
}

export const familyRule = ({ name, clients, games, clientTitle, gameTitle }: Family): FollowRule => ({
  name,
  isLauncher: false,
  isGame: ({ exe = '', title }) => games.includes(exe) || !!gameTitle?.test(title),
  isClient: ({ exe = '', title }) => clients.includes(exe) || !!clientTitle?.test(title),
});

/** The window to show: the game when it runs, else what starts it. */
export function target(
  rule: FollowRule,
  windows: OpenWindow[],
): { id: string; kind: 'game' | 'client' } | undefined {
  const game = windows.find(rule.isGame);
  const client = game ?? windows.find(rule.isClient);
  return client && { id: client.id, kind: game ? 'game' : 'client' };
}
