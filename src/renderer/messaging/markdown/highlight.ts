/** Colours code, one time for each piece. */
import type { HLJSApi } from 'highlight.js';
import { useEffect, useState } from 'react';
import { HIGHLIGHT_LANGUAGES, type Language, highlightLanguage } from './languages.ts';

/** The highlighter's own markup, in which the code is escaped. Nothing else may call itself so. */
type HighlightedCode = string & { readonly isEscaped: unique symbol };

const MAX_LENGTH = 20_000;
const CACHE_MAX = 200;

/** The oldest first. */
const cache = new Map<string, HighlightedCode>();
const keyOf = (code: string, language: Language) => `${language}\0${code}`;

/** Nothing for a language that isn't known, and for very long code. */
export async function highlightCode(
  code: string,
  name: string | undefined,
): Promise<HighlightedCode | undefined> {
  const language = highlightLanguage(name);
  if (!language || code.length > MAX_LENGTH) return undefined;
  const highlighter = await loadHighlighter(language);
  const key = keyOf(code, language);
  let markup = cache.get(key);
  if (markup !== undefined) return markup;
  markup = highlighter.highlight(code, { language, ignoreIllegals: true }).value as HighlightedCode;
  if (cache.size >= CACHE_MAX) cache.delete(cache.keys().next().value!);
  cache.set(key, markup);
  return markup;
}

function cachedHighlight(code: string, name: string | undefined): HighlightedCode | undefined {
  const language = highlightLanguage(name);
  return language && cache.get(keyOf(code, language));
}

/** The coloured code as soon as it is ready, at once where it was coloured before. */
export function useHighlightedCode(code: string, name: string | undefined): HighlightedCode | undefined {
  const [shown, setShown] = useState({ code, name, markup: cachedHighlight(code, name) });
  const isCurrent = shown.code === code && shown.name === name;
  if (!isCurrent) setShown({ code, name, markup: cachedHighlight(code, name) });
  const isPlain = shown.markup === undefined;

  useEffect(() => {
    if (!isPlain) return;
    let isWanted = true;
    highlightCode(code, name).then(
      (markup) => isWanted && markup !== undefined && setShown({ code, name, markup }),
      // It stays readable without colours.
      () => {},
    );
    return () => {
      isWanted = false;
    };
  }, [code, name, isPlain]);

  return isCurrent ? shown.markup : undefined;
}

let core: Promise<HLJSApi> | undefined;
const languageLoads = new Map<Language, Promise<void>>();

async function loadHighlighter(language: Language): Promise<HLJSApi> {
  core ??= import('highlight.js/lib/core').then((module) => module.default);
  const highlighter = await core;
  let grammar = languageLoads.get(language);
  if (!grammar) {
    grammar = HIGHLIGHT_LANGUAGES[language]().then((module) =>
      highlighter.registerLanguage(language, module.default),
    );
    languageLoads.set(language, grammar);
  }
  await grammar;
  return highlighter;
}
