import { useEffect, useState } from 'react';

export type Loaded<Value> =
  | { state: 'loading' }
  | { state: 'failed'; error: unknown }
  | { state: 'ready'; value: Value };

/** Loads once for each time that the component is shown; an answer that comes after it has gone is dropped. */
export function useLoaded<Value>(load: () => Promise<Value>): Loaded<Value> {
  const [begin] = useState(() => load);
  const [loaded, setLoaded] = useState<Loaded<Value>>({ state: 'loading' });
  useEffect(() => {
    let isShown = true;
    begin().then(
      (value) => isShown && setLoaded({ state: 'ready', value }),
      (error: unknown) => isShown && setLoaded({ state: 'failed', error }),
    );
    return () => {
      isShown = false;
    };
  }, [begin]);
  return loaded;
}
