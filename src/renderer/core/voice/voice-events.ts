/** What the microphone's gate reports: the level in dB, whether it hears a voice, and its threshold in dB. */
type LevelListener = (level: number, open: boolean, threshold: number) => void;

const listeners = new Set<LevelListener>();

/** Not a store: it speaks many times a second, to one meter. */
export const voiceEvents = {
  emit: ((level, open, threshold) => {
    for (const listener of listeners) listener(level, open, threshold);
  }) as LevelListener,
  subscribe(listener: LevelListener): () => void {
    listeners.add(listener);
    return () => listeners.delete(listener);
  },
};
