import { useEffect, useState } from 'react';
import type { ScreenSource } from '../../../bridge/korva.ts';
import { canShareSound } from '../../core/voice/index.ts';

interface ShareOffer {
  /** Absent while they are on their way. */
  sources?: readonly ScreenSource[];
  /** Sound can be shared. False until the host has said so. */
  audioSupported: boolean;
  whenAudioSupported: Promise<boolean>;
}

/** Asks the host, once, what can be shared. */
export function useShareOffer(): ShareOffer {
  const [whenAudioSupported] = useState(
    async () => (await window.korva?.screenAudioSupported().catch(() => false)) ?? canShareSound(),
  );
  const [sources, setSources] = useState<readonly ScreenSource[]>();
  const [audioSupported, setAudioSupported] = useState(!window.korva && canShareSound());
  useEffect(() => {
    let isWanted = true;
    void whenAudioSupported.then((answer) => isWanted && setAudioSupported(answer));
    void window.korva
      ?.screenSources()
      .catch(() => [])
      .then((answer) => isWanted && setSources(answer));
    return () => {
      isWanted = false;
    };
  }, [whenAudioSupported]);
  return { sources, audioSupported, whenAudioSupported };
}
