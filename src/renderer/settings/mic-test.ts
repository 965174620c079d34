/** Trying out the microphone with the settings of now. */
import { useEffect, useEffectEvent, useState } from 'react';
import { type AudioSettings, audioStore } from '../core/stores/index.ts';
import { translate } from '../core/translate.ts';
import { voiceFacade, voiceSessionStore } from '../core/voice/index.ts';

/** What a running test can't take over: with another signature it begins anew. */
const audioSettingsSignature = (audio: AudioSettings): string =>
  JSON.stringify([
    audio.inputDeviceId,
    audio.outputDeviceId,
    audio.echoCancellation,
    audio.autoGainControl,
    audio.noise === 'standard',
    audio.hifi,
  ]);

/** Starts something that takes a while to start. Returns what ends it, started or not. */
function startAbortable<Arg>(
  start: (arg: Arg, signal: AbortSignal) => Promise<() => void>,
  arg: Arg,
  onStarted: () => void,
  onError: (error: unknown) => void,
): () => void {
  const ending = new AbortController();
  const { signal } = ending;
  let stop: (() => void) | undefined;
  start(arg, signal).then(
    (started) => {
      if (signal.aborted) return started();
      stop = started;
      onStarted();
    },
    (error: unknown) => {
      if (!signal.aborted) onError(error);
    },
  );
  return () => {
    if (signal.aborted) return;
    ending.abort();
    stop?.();
  };
}

/** In a call the meters show its own microphone, and there is nothing to test. */
export const useIsInCall = (): boolean => voiceSessionStore(({ status }) => status !== 'idle');

/** With push to talk nothing goes through until the key is held. */
export function usePushToTalkHint(): string | null {
  const key = audioStore(({ inputMode, pttLabel }) => (inputMode === 'ptt' ? pttLabel : null));
  return (
    key &&
    translate('Konuşurken bas-konuş tuşunu ({key}) basılı tut: çubuk yeşilse sesin iletiliyor.', { key })
  );
}

interface MicTest {
  isWanted: boolean;
  /** I hear myself. */
  monitor: boolean;
  onError(error: unknown): void;
  /** Another value begins anew. */
  attempt?: number;
}

/** Keeps the microphone open as long as the test is wanted, and nobody is in a call. Tells whether it runs. */
export function useMicTest({ isWanted, monitor, onError, attempt }: MicTest): boolean {
  const signature = audioStore(audioSettingsSignature);
  const isOn = !useIsInCall() && isWanted;
  const [isRunning, setRunning] = useState(false);
  const fail = useEffectEvent(onError);

  useEffect(() => {
    if (!isOn) return;
    const end = startAbortable(
      voiceFacade.startMicTest,
      monitor,
      () => setRunning(true),
      (error) => fail(error),
    );
    return () => {
      end();
      setRunning(false);
    };
  }, [isOn, monitor, signature, attempt]);
  return isRunning;
}
