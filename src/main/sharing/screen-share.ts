/** Screen sharing: the page shows the sources, says which one the user chose, and gets exactly that one. */
import { desktopCapturer, session, type DesktopCapturerSource, type Streams } from 'electron';
import type { ScreenSource, ShareSelection } from '../../bridge/korva.ts';
import { diag } from '../diag.ts';
import { handleIpc, isAppUrl, onIpc } from '../guard.ts';
import { isWindows, machine } from '../machine.ts';
import { wordsOf } from '../run-tool.ts';
import { hiddenWindow } from './hidden-windows.ts';

/** Serves one request at most. */
let pendingShare: ShareSelection | null = null;

/**
 * The page sends its choice first and asks for the display afterwards, so the request handler
 * finds the choice waiting in pendingShare. A request without a fresh choice is answered with
 * null.
 */
export function setupScreenShare(): void {
  handleIpc('screen:sources', listSources);
  handleIpc('screen:supports-audio', isWindows);
  onIpc('screen:select', (received) => {
    const { id, audio } = Object(received) as Partial<Record<keyof ShareSelection, unknown>>;
    // 'window:7:0' passes; a bare number, another prefix or more than 64 characters after the
    // colon does not. A malformed message also drops the choice made before it.
    const isSource = typeof id === 'string' && /^(screen|window):[\w:.-]{1,64}$/.test(id);
    pendingShare = isSource ? { id, audio: audio === true } : null;
  });
  session.defaultSession.setDisplayMediaRequestHandler(async ({ frame, securityOrigin }, answer) => {
    // Taken and cleared before any check or await, so a refused request uses up the choice too,
    // and a second request can't find it while the first still looks up sources.
    const selection = pendingShare;
    pendingShare = null;
    if (!frame || frame.parent !== null || !isAppUrl(securityOrigin)) {
      diag('share.refused', { origin: String(securityOrigin).slice(0, 100) });
      answer(null);
      return;
    }
    answer(selection && (await streamsOf(selection)));
  });
}

async function streamsOf({ id, audio }: ShareSelection): Promise<Streams | null> {
  try {
    const sources = await desktopCapturer.getSources({
      types: ['screen', 'window'],
      thumbnailSize: { width: 0, height: 0 },
    });
    // Sources are listed anew, because the chosen window may have closed since the page showed it.
    const video = sources.find((source) => source.id === id);
    if (!video) return null;
    const device = systemAudioDevice(machine.platform, machine.release, audio);
    diag('share.audio-device', { audio: device ?? null });
    // The framework knows one more device than its types.
    return device ? { video, audio: device as 'loopback' } : { video };
  } catch (error) {
    // A failed lookup ends as null, so the handler still gives the request an answer.
    diag('share.sources-failed', wordsOf(error));
    return null;
  }
}

/** From this Windows build on, the system's sound can be had without the program's own. */
const PROCESS_LOOPBACK_BUILD = 19041;

/**
 * '10.0.19041' gives 'loopbackWithoutChrome' and '10.0.19040' gives 'loopback'. Other systems get
 * undefined, and the share then has only video.
 */
export function systemAudioDevice(platform: string, release: string, isWanted: boolean): string | undefined {
  if (!isWanted || platform !== 'win32') return undefined;
  return windowsBuild(release) >= PROCESS_LOOPBACK_BUILD ? 'loopbackWithoutChrome' : 'loopback';
}

/** 0 before Windows 10. */
function windowsBuild(release: string): number {
  // A release that doesn't match leaves major undefined; Number makes it NaN, which fails the
  // comparison and gives 0.
  const [, major, build] = /^(\d+)\.\d+\.(\d+)/.exec(release) ?? [];
  return Number(major) >= 10 ? Number(build) : 0;
}

async function listSources(): Promise<ScreenSource[]> {
  const sources = await desktopCapturer.getSources({
    types: ['screen', 'window'],
    thumbnailSize: { width: 640, height: 360 },
    fetchWindowIcons: true,
  });
  return sources.filter((source) => !hiddenWindow(source)).map(describe);
}

const describe = ({ id, name, thumbnail, appIcon }: DesktopCapturerSource): ScreenSource => ({
  id,
  name,
  kind: id.startsWith('screen') ? 'screen' : 'window',
  thumbnail: thumbnail.isEmpty() ? null : thumbnail.toDataURL(),
  icon: !appIcon || appIcon.isEmpty() ? null : appIcon.toDataURL(),
});
