/*
 * Plays a stretch of a buffer through the shared preview context. `play` takes that context and
 * `stop` gives it back, be it called by the user, at the natural end or on unmount.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { speakerOf } from '../../core/sounds/index.ts';
import { releasePreviewContext, takePreviewContext } from './preview-context.ts';
import type { Selection } from './selection.ts';

/** Plays the selection once. While it plays, `timeOf` tells which moment of the sound is heard. */
export function useSelectionPlayback(buffer: AudioBuffer, { start, end }: Selection, volume: number) {
  const source = useRef<AudioBufferSourceNode>(undefined);
  const [timeOf, setTimeOf] = useState<() => number>();

  const stop = useCallback(() => {
    if (!source.current) return;
    // Stopping a node fires `ended` later, when the handler could already hit a newer node.
    source.current.onended = null;
    source.current.stop();
    source.current = undefined;
    releasePreviewContext();
    setTimeOf(undefined);
  }, []);
  useEffect(() => stop, [stop]);

  const play = () => {
    const context = takePreviewContext();
    const node = new AudioBufferSourceNode(context, { buffer });
    node.connect(new GainNode(context, { gain: volume })).connect(speakerOf(context));
    node.onended = stop;
    source.current = node;
    const began = context.currentTime;
    node.start(0, start, end - start);
    // React calls a function given to a setter, hence the outer arrow. Begun at 2 with `start` 5,
    // a clock of 3.5 gives 6.5.
    setTimeOf(() => () => start + context.currentTime - began);
  };
  return { timeOf, play, stop };
}
