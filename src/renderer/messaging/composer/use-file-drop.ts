import { useEffect, useRef, useState } from 'react';

/** Where nothing takes files, the browser would open them in place of the page. */
export function refuseFileDrops(): void {
  const refuse = (event: DragEvent) => {
    if (event.defaultPrevented || !event.dataTransfer?.types.includes('Files')) return;
    event.preventDefault();
    event.dataTransfer.dropEffect = 'none';
  };
  window.addEventListener('dragover', refuse);
  window.addEventListener('drop', refuse);
}

/** Takes files that are dropped anywhere on the window. Returns whether some are held over it now. */
export function useFileDrop(onFiles: (files: File[]) => void): boolean {
  const [isOver, setOver] = useState(false);
  const latest = useRef(onFiles);
  useEffect(() => {
    latest.current = onFiles;
  });

  useEffect(() => {
    // Every element on the way is entered and left.
    let depth = 0;
    // The browser gives a picture of the page along as a file.
    let isFromPage = false;
    const listening = new AbortController();
    window.addEventListener('dragstart', () => void (isFromPage = true), listening);
    // No pointer moves during a drag, and nobody hears of the end when what was dragged is gone.
    for (const type of ['dragend', 'pointermove'])
      window.addEventListener(type, () => void (isFromPage = false), listening);
    const on = (type: 'dragenter' | 'dragleave' | 'dragover' | 'drop', act: (event: DragEvent) => void) =>
      window.addEventListener(
        type,
        (event) => {
          if (isFromPage || !event.dataTransfer?.types.includes('Files')) return;
          event.preventDefault();
          act(event);
          setOver(depth > 0);
        },
        listening,
      );
    on('dragenter', () => (depth += 1));
    on('dragleave', () => (depth = Math.max(0, depth - 1)));
    on('dragover', ({ dataTransfer }) => (dataTransfer!.dropEffect = 'copy'));
    on('drop', ({ dataTransfer }) => {
      depth = 0;
      latest.current([...dataTransfer!.files]);
    });
    return () => listening.abort();
  }, []);

  return isOver;
}
