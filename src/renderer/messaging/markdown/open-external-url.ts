/** Opens a web page in the browser: it can't reach back, and doesn't learn where its visitor came from. */
export function openExternalUrl(address: string): void {
  if (/^https?:\/\//i.test(address)) window.open(address, '_blank', 'noopener,noreferrer');
}
