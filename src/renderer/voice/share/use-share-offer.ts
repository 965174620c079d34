import { useEffect, useState } from 'react';
import type { ScreenSource } from '../../../bridge/korva.ts';

interface ShareOffer {
  /** Absent while they are on their way. */
  sources?: readonly ScreenSource[];
  /** Sound can be shared. False until the host has said so; a browser decides when it is asked. */
  audioSupported: boolean;
  whenAudioSupported: Promise<boolean>;
}

/** Asks the host, once, what can be shared. */
export function useShareOffer(): ShareOffer {
  const [whenAudioSupported] = useState(
    async () => (await window.korva?.screenAudioSupported().catch(() => false)) ?? true,
  );
  const [sources, setSources] = useState<readonly ScreenSource[]>();
  const [audioSupported, setAudioSupported] = useState(!window.korva);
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
