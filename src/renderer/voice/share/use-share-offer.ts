import { useEffect, useState } from 'react';
import type { ScreenSource } from '../../../bridge/korva.ts';
import { canShareSound } from '../../core/voice/index.ts';

interface ShareOffer {
  /** Absent while they are on their way. */
  sources?: readonly ScreenSource[];
  /** Windows close while the dialog is open: a launcher's, for one, when its game begins. */
  askSources: () => Promise<readonly ScreenSource[]>;
  /** Sound can be shared. False until the host has said so. */
  audioSupported: boolean;
  whenAudioSupported: Promise<boolean>;
}

/** Asks the host what can be shared. */
export function useShareOffer(): ShareOffer {
  const [whenAudioSupported] = useState(
    async () => (await window.korva?.screenAudioSupported().catch(() => false)) ?? canShareSound(),
  );
  const [sources, setSources] = useState<readonly ScreenSource[]>();
  const [audioSupported, setAudioSupported] = useState(!window.korva && canShareSound());
  useEffect(() => {
    void whenAudioSupported.then(setAudioSupported);
    void offeredSources().then(setSources);
  }, [whenAudioSupported]);

  const askSources = async () => {
    const answer = await offeredSources();
    setSources(answer);
    return answer;
  };
  return { sources, askSources, audioSupported, whenAudioSupported };
}

const offeredSources = async (): Promise<readonly ScreenSource[]> =>
  (await window.korva?.screenSources().catch(() => [])) ?? [];
