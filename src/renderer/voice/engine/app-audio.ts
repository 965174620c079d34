/** The sound of one application, as the desktop program delivers it. */
import { APP_AUDIO_MESSAGE, type KorvaBridge } from '../../../bridge/korva.ts';
import { diagEvent } from '../../core/diagnostics.ts';
import { keepContextRunning } from './keep-context-alive.ts';
import { levelledInput } from './share-sound.ts';
import type { AppAudioReport } from './worklets/app-audio.ts';
import appAudioSource from './worklets/app-audio.worklet.ts?script';
import { registerWorkletModule, scriptUrl } from './worklets/modules.ts';

export interface AppAudioCapture {
  track: MediaStreamTrack;
  stop(): void;
}

/** What the host sends, and the word to end it. */
interface Pipe {
  port: MessagePort;
  end(): void;
}

const PORT_TIMEOUT_MS = 3000;

let moduleUrl: string | undefined;
/** One after the other, so that each gets its own port. */
let opening: Promise<unknown> = Promise.resolve();
/** The host runs only the last one that it was asked for. */
let asked = 0;

/** Null: this application's sound can't be had alone. */
export async function captureAppAudio(sourceId: string): Promise<AppAudioCapture | null> {
  const { korva } = window;
  if (!korva || !sourceId.startsWith('window:') || !(await korva.appAudioAvailable())) return null;
  const opened = opening.then(() => openPipe(korva, sourceId));
  opening = opened.catch(() => {});
  const pipe = await opened;
  if (!pipe) return null;

  const context = new AudioContext({ latencyHint: 'interactive', sampleRate: 48_000 });
  keepContextRunning(context);
  try {
    await registerWorkletModule(context, (moduleUrl ??= scriptUrl(appAudioSource)));
  } catch (error) {
    pipe.end();
    pipe.port.close();
    context.close().catch(() => {});
    throw error;
  }
  const node = new AudioWorkletNode(context, 'korva-app-audio', {
    numberOfInputs: 0,
    outputChannelCount: [2],
  });
  node.port.onmessage = ({ data }: MessageEvent<AppAudioReport>) => {
    if (data.underruns > 0 || data.jumps > 0) diagEvent('appaudio.buffer', { ...data });
  };
  node.port.postMessage({ port: pipe.port }, [pipe.port]);
  const output = new MediaStreamAudioDestinationNode(context, { channelCount: 2 });
  node.connect(levelledInput(output));
  const track = output.stream.getAudioTracks()[0]!;
  diagEvent('appaudio.track', { sourceId });
  const stop = () => {
    pipe.end();
    track.stop();
    node.disconnect();
    context.close().catch(() => {});
  };
  return { track, stop };
}

async function openPipe(korva: KorvaBridge, sourceId: string): Promise<Pipe | null> {
  asked += 1;
  const mine = asked;
  const end = () => {
    if (asked !== mine) return;
    asked += 1;
    korva.stopAppAudio();
  };
  // It may come before the answer does.
  const coming = nextPort();
  if (!(await korva.startAppAudio(sourceId))) return null;
  const port = await coming;
  if (!port) end();
  return port ? { port, end } : null;
}

/** Undefined when none comes. */
function nextPort(): Promise<MessagePort | undefined> {
  return new Promise((resolve) => {
    const take = ({ source, data, ports }: MessageEvent) => {
      if (source === window && data === APP_AUDIO_MESSAGE && ports[0]) settle(ports[0]);
    };
    const settle = (port?: MessagePort) => {
      clearTimeout(timer);
      window.removeEventListener('message', take);
      resolve(port);
    };
    const timer = setTimeout(settle, PORT_TIMEOUT_MS);
    window.addEventListener('message', take);
  });
}
