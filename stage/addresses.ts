/** `app://korva/x` exists for the browser as `http://korva.localhost/x`, which it treats as secure as well. */
export const toBrowser = (url: string): string => url.replace(/^app:\/\/([^/]+)/, 'http://$1.localhost');

export const fromBrowser = (url: string): string =>
  url.replace(/^http:\/\/([^/:]+)\.localhost(?=\/|$)/, 'app://$1');
