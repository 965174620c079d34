import type { SyntheticEvent } from 'react';

/** Saves a file through the host; in a browser it opens in a window of its own. */
export function downloadFile(address: string, name: string): void {
  if (window.korva) window.korva.download(address, name);
  else window.open(address, '_blank', 'noopener,noreferrer');
}

/** For links to files: takes the click away from the browser and from whatever lies beneath. */
export const downloadHandler =
  (address: string, name: string) =>
  (event: SyntheticEvent): void => {
    event.preventDefault();
    event.stopPropagation();
    downloadFile(address, name);
  };
