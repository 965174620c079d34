/** What the titles in a file, or in the files of a folder, say in Turkish. */
declare module '*?titles' {
  const titles: readonly string[];
  export default titles;
}
