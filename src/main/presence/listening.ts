/** What music the user hears, from the media sessions that the helper reports. Windows only. */
import { spawn, type ChildProcess } from 'node:child_process';
import type { ListeningRecord } from '../../bridge/korva.ts';
import { diag } from '../diag.ts';
import { handleIpc, onIpc } from '../guard.ts';
import { sendToPage } from '../host.ts';
import { readLines } from '../lines.ts';
import { hasHelper, machine } from '../machine.ts';
import { wordsOf } from '../run-tool.ts';

interface MediaSession {
  /** The playing program's id. */
  app: string;
  title: string;
  artist: string;
  album: string;
  thumb: string;
  thumb_type: string;
}

type Track = Omit<ListeningRecord, 'started_at'>;

const MUSIC_APPS: [id: RegExp, name: string][] = [
  [/spotify/i, 'Spotify'],
  [/applemusic|appleinc\.apple/i, 'Apple Music'],
  [/tidal/i, 'TIDAL'],
  [/deezer/i, 'Deezer'],
  [/amazon.*music/i, 'Amazon Music'],
  [/youtube.*music|music\.youtube/i, 'YouTube Music'],
  [/soundcloud/i, 'SoundCloud'],
  [/zunemusic|windowsmediaplayer/i, 'Medya Oynatıcı'],
  [/foobar2000/i, 'foobar2000'],
  [/musicbee/i, 'MusicBee'],
  [/aimp/i, 'AIMP'],
  [/winamp/i, 'Winamp'],
];
const BROWSER = /chrome|msedge|firefox|308046b0af4a39cb|opera|brave|vivaldi/i;

let helper: ChildProcess | undefined;
let current: ListeningRecord | null = null;

export function setupListening(): void {
  handleIpc('listening:current', () => current);
  onIpc('listening:enable', (on) => {
    if (on !== true || !hasHelper()) {
      stop();
      return;
    }
    try {
      start();
    } catch (error) {
      // What the system refuses outright isn't told as an event.
      diag('listening.error', wordsOf(error));
    }
  });
}

function stop(): void {
  helper?.kill();
  helper = undefined;
  update(null);
}

function start(): void {
  if (helper) return;
  const own = spawn(machine.helperPath, ['--media'], { windowsHide: true });
  helper = own;
  own.stdin.on('error', () => {});
  readLines(own.stdout, (line) => {
    const sessions = parseSessions(line);
    if (sessions && helper === own) update(pick(sessions));
  });
  readLines(own.stderr, (line) => diag('listening.helper', line));
  const ended = () => {
    if (helper !== own) return;
    helper = undefined;
    update(null);
  };
  own.on('error', ({ message }) => {
    diag('listening.error', message);
    ended();
  });
  own.on('exit', (code) => {
    diag('listening.exit', code);
    ended();
  });
}

function parseSessions(line: string): MediaSession[] | undefined {
  try {
    const sessions: unknown = JSON.parse(line);
    const isSession = (item: unknown) => typeof Object(item).app === 'string';
    return Array.isArray(sessions) && sessions.every(isSession) ? sessions : undefined;
  } catch {
    return undefined;
  }
}

/** A music program first; a browser counts only when its session names an album, so that videos don't. */
function pick(sessions: MediaSession[]): Track | null {
  for (const session of sessions) {
    const name = MUSIC_APPS.find(([id]) => id.test(session.app))?.[1];
    if (name) return trackOf(session, name);
  }
  const tab = sessions.find(({ app, album, artist }) => BROWSER.test(app) && album && artist);
  return tab ? trackOf(tab, 'Tarayıcı') : null;
}

const trackOf = ({ title, artist, album, thumb, thumb_type }: MediaSession, app: string): Track => ({
  app,
  title,
  artist,
  album: album || null,
  thumb,
  thumb_type,
});

function update(track: Track | null): void {
  if (!track && !current) return;
  if (track && current && isSame(track, current)) {
    // Covers arrive later than titles.
    if (!track.thumb || track.thumb === current.thumb) return;
    current = { ...current, thumb: track.thumb, thumb_type: track.thumb_type };
  } else {
    current = track && { ...track, started_at: new Date().toISOString() };
  }
  sendToPage('listening:changed', current);
}

const isSame = (a: Track, b: Track) => a.app === b.app && a.title === b.title && a.artist === b.artist;
