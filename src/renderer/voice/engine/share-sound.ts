/** Loud music doesn't bury the voices: the sound of a share is sent no louder than people talk. */
import { keepContextRunning } from './keep-context-alive.ts';
import { levellerModuleUrl, throughWorklet } from './worklets/modules.ts';

/** What is sent instead of a captured sound. Stopping it ends the capture too. */
export function levelSound(captured: MediaStreamTrack): MediaStreamTrack {
  const context = new AudioContext({ latencyHint: 'interactive', sampleRate: 48_000 });
  keepContextRunning(context);
  const output = new MediaStreamAudioDestinationNode(context, { channelCount: 2 });
  const input = levelledInput(output);
  let source: AudioNode | undefined;
  // What came while it didn't run would wait in front of it, and stay as a delay.
  context.onstatechange = () => {
    source?.disconnect();
    source = undefined;
    if (context.state !== 'running') return;
    source = new MediaStreamAudioSourceNode(context, { mediaStream: new MediaStream([captured]) });
    source.connect(input);
  };
  context.resume().catch(() => {});
  const sent = output.stream.getAudioTracks()[0]!;
  const stop = () => {
    captured.stop();
    MediaStreamTrack.prototype.stop.call(sent);
    if (context.state !== 'closed') context.close().catch(() => {});
  };
  return Object.assign(sent, { stop, getSettings: () => captured.getSettings() });
}

export const levelledInput = (output: AudioNode): AudioNode =>
  throughWorklet('korva-leveller', levellerModuleUrl, output);
