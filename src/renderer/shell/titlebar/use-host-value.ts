import { useEffect, useState } from 'react';
import type { KorvaBridge, Unsubscribe } from '../../../bridge/korva.ts';

/** Something that the host knows: asked for once and then followed. Without a host it stays as it starts. */
export function useHostValue<Value>(
  start: Value,
  ask: (korva: KorvaBridge) => Promise<Value>,
  follow: (korva: KorvaBridge, listener: (value: Value) => void) => Unsubscribe,
): Value {
  const [value, setValue] = useState(start);
  useEffect(() => {
    const { korva } = window;
    if (!korva) return;
    // What the host says by itself is newer than the answer.
    let isAnswerOld = false;
    const stop = follow(korva, (next) => {
      isAnswerOld = true;
      setValue(next);
    });
    ask(korva).then(
      (answer) => isAnswerOld || setValue(answer),
      () => {},
    );
    return () => {
      isAnswerOld = true;
      stop();
    };
  }, [ask, follow]);
  return value;
}
