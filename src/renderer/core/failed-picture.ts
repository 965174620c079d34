import { type SyntheticEvent, useEffect, useState } from 'react';
import { gateway } from './gateway/index.ts';

/** The id or address of a picture that couldn't be loaded. Once the connection is back, it is worth another try. */
export function useFailedPicture(): [failed: string | undefined, setFailed: (picture: string) => void] {
  const [failed, setFailed] = useState<string>();
  useEffect(
    () => (failed === undefined ? undefined : gateway.onFrame('ready', () => setFailed(undefined))),
    [failed],
  );
  return [failed, setFailed];
}

/** For a picture that only adorns: better none than the browser's mark of a broken one. The picture is its `key`. */
export const hideFailedPicture = ({ currentTarget }: SyntheticEvent<HTMLImageElement>): void => {
  currentTarget.hidden = true;
};
