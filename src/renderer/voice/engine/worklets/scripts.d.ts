/** A file for the audio thread or a worker, bundled, as text. */
declare module '*?script' {
  const source: string;
  export default source;
}
