/**
 * Texts are written in Turkish, and the Turkish text is the key of its English form. In Turkish there is no
 * catalog at all.
 */
import { createElement, Fragment, type ReactNode } from 'react';
import type { Catalog, ContextKey, TextKey } from '../catalog/index.ts';
import { reloadPage } from './reload.ts';
import { isStorageRefused, readLocalText, writeLocalText } from './stores/local-data.ts';

export type Language = 'tr' | 'en';
export type Values = Record<string, unknown>;

export const LANGUAGES: readonly { id: Language; label: string }[] = [
  { id: 'tr', label: 'Türkçe' },
  { id: 'en', label: 'English' },
];

const LANGUAGE_KEY = 'korva.language';

/** Fixed for the life of the page: a change reloads it. */
export const currentLanguage: Language =
  (readLocalText(LANGUAGE_KEY) ?? new URLSearchParams(location.search).get('language')) === 'en'
    ? 'en'
    : 'tr';
export const uiLocale = currentLanguage === 'en' ? 'en-GB' : 'tr-TR';

let catalog: Catalog | undefined;

export function installCatalog(loaded: Catalog): void {
  catalog = loaded;
}

/** For subjects that come late, and bring their own texts. */
export function addToCatalog(more: Catalog): void {
  catalog = { ...catalog, ...more };
}

/** Keeps the choice for the next start, tells the host, and starts the page again. */
export function changeLanguage(id: Language): void {
  writeLocalText(LANGUAGE_KEY, id);
  // Where the browser keeps nothing, the address does.
  if (isStorageRefused()) history.replaceState(history.state, '', `?language=${id}`);
  window.korva?.setLanguage(id);
  reloadPage();
}

/** The shown text of a Turkish text; a numeric `n` among the values chooses the plural form. */
export const translate = (key: TextKey, vars?: Values): string => translateText(key, vars);

/** As `translate`, for texts that only arrive at run time, such as the server's messages. */
export const translateText = (text: string, vars?: Values): string =>
  fill(lookupText(text, countIn(vars)), vars);

/** For texts that read the same in Turkish in different senses. */
export function translateWithContext<C extends string>(
  context: C,
  key: ContextKey<C>,
  vars?: Values,
): string {
  const entry = ownEntry(`${context}|${key}`);
  return entry === undefined ? translateText(key, vars) : fill(pluralForm(entry, countIn(vars)), vars);
}

/** Pieces for rendering: the text, with the values (elements too) in the places of their placeholders. */
export const translateRich = (key: TextKey, vars: Record<string, ReactNode>): ReactNode[] =>
  lookupText(key, countIn(vars))
    .split(/(\{\w+\})/)
    .map((piece, place) => {
      const word = /^\{(\w+)\}$/.exec(piece)?.[1];
      return word !== undefined && Object.hasOwn(vars, word)
        ? createElement(Fragment, { key: place }, isolated(vars[word]))
        : piece;
    });

/** The catalog's text of a key, its placeholders left in place; the key itself where there is none. */
function lookupText(key: string, n?: number): string {
  const entry = ownEntry(key);
  return entry === undefined ? key : pluralForm(entry, n);
}

type Entry = Catalog[string];

// Server messages are keys too: only own entries count, or "constructor" would find a function.
const ownEntry = (key: string): Entry | undefined =>
  catalog && Object.hasOwn(catalog, key) ? catalog[key] : undefined;

const pluralForm = (entry: Entry, n: number | undefined): string =>
  typeof entry === 'string' ? entry : n === 1 ? entry.one : entry.other;

const countIn = (vars: Values | undefined): number | undefined =>
  typeof vars?.n === 'number' ? vars.n : undefined;

const fill = (text: string, vars: Values | undefined): string =>
  vars
    ? text.replace(/\{(\w+)\}/g, (token, word: string) =>
        Object.hasOwn(vars, word) ? String(isolated(vars[word])) : token,
      )
    : text;

const RIGHT_TO_LEFT = /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc]/;

/** A name from right to left would turn round the words and numbers beside it. */
const isolated = <Value>(value: Value): Value | string =>
  typeof value === 'string' && RIGHT_TO_LEFT.test(value) ? `\u2068${value}\u2069` : value;
