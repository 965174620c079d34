/** The languages that code is coloured in. Each grammar is a file of its own, loaded when somebody needs it. */
import type { LanguageFn } from 'highlight.js';

/**
 * The shape that a dynamic import of a grammar module resolves to. `loadHighlighter` hands its
 * `default` to `registerLanguage`.
 */
type Loader = () => Promise<{ default: LanguageFn }>;

/**
 * A key is used twice: `loadHighlighter` registers the grammar under it, and `highlightCode`
 * passes it to the highlighter as `language`. The imports stand inside functions, so that reading
 * this table fetches no grammar.
 */
export const HIGHLIGHT_LANGUAGES = {
  bash: () => import('highlight.js/lib/languages/bash'),
  c: () => import('highlight.js/lib/languages/c'),
  cpp: () => import('highlight.js/lib/languages/cpp'),
  csharp: () => import('highlight.js/lib/languages/csharp'),
  css: () => import('highlight.js/lib/languages/css'),
  diff: () => import('highlight.js/lib/languages/diff'),
  dockerfile: () => import('highlight.js/lib/languages/dockerfile'),
  go: () => import('highlight.js/lib/languages/go'),
  ini: () => import('highlight.js/lib/languages/ini'),
  java: () => import('highlight.js/lib/languages/java'),
  javascript: () => import('highlight.js/lib/languages/javascript'),
  json: () => import('highlight.js/lib/languages/json'),
  kotlin: () => import('highlight.js/lib/languages/kotlin'),
  lua: () => import('highlight.js/lib/languages/lua'),
  markdown: () => import('highlight.js/lib/languages/markdown'),
  php: () => import('highlight.js/lib/languages/php'),
  powershell: () => import('highlight.js/lib/languages/powershell'),
  python: () => import('highlight.js/lib/languages/python'),
  ruby: () => import('highlight.js/lib/languages/ruby'),
  rust: () => import('highlight.js/lib/languages/rust'),
  scss: () => import('highlight.js/lib/languages/scss'),
  sql: () => import('highlight.js/lib/languages/sql'),
  swift: () => import('highlight.js/lib/languages/swift'),
  typescript: () => import('highlight.js/lib/languages/typescript'),
  xml: () => import('highlight.js/lib/languages/xml'),
  yaml: () => import('highlight.js/lib/languages/yaml'),
} satisfies Record<string, Loader>;

/**
 * `satisfies` checks the loaders without widening the keys, so this is a union of the names above
 * and not plain `string`.
 */
export type Language = keyof typeof HIGHLIGHT_LANGUAGES;

/** What people write after a fence. */
const LANGUAGE_ALIASES: Partial<Record<Language, string>> = {
  javascript: 'js jsx mjs cjs',
  typescript: 'ts tsx',
  python: 'py',
  rust: 'rs',
  bash: 'sh shell zsh console',
  yaml: 'yml',
  xml: 'html svg vue',
  cpp: 'c++ cc hpp',
  c: 'h',
  csharp: 'cs c#',
  markdown: 'md',
  kotlin: 'kt',
  go: 'golang',
  ini: 'toml',
  powershell: 'ps1 ps',
  dockerfile: 'docker',
  ruby: 'rb',
  scss: 'sass',
  diff: 'patch',
};

/**
 * Built once, from the languages and their aliases: "js" and "javascript" both lead to
 * `javascript`. Keys have to be in lower case, since the lookup lowers what was written. Were an
 * alias listed under two languages, the later one in the table above would win.
 */
const byName = new Map(
  (Object.keys(HIGHLIGHT_LANGUAGES) as Language[]).flatMap((language) =>
    [language, ...(LANGUAGE_ALIASES[language]?.split(' ') ?? [])].map((name) => [name, language] as const),
  ),
);

/**
 * "TSX" becomes "tsx" and gives `typescript`. An unknown name such as "text", an empty one and a
 * missing one give `undefined`, which leaves the code uncoloured.
 */
export const highlightLanguage = (name: string | undefined): Language | undefined =>
  name ? byName.get(name.toLowerCase()) : undefined;
