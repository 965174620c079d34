/**
 * Looks after the English catalog: finds entries that no file uses, placeholders that differ between a text
 * and its English, and texts shown without translation.
 */
import { readFileSync, readdirSync } from 'node:fs';
import path from 'node:path';
import { pathToFileURL } from 'node:url';
import * as limits from '../src/domain/limits.ts';

const source = path.join(import.meta.dirname, '..', 'src');
const load = (name: string): Promise<unknown> => import(pathToFileURL(path.join(source, name)).href);

const files = readdirSync(source, { recursive: true, encoding: 'utf8' })
  .map((name) => name.replaceAll('\\', '/'))
  .filter((name) => /\.tsx?$/.test(name) && !/\.test\.|\/testing\.ts$/.test(name))
  .map((name) => ({ name, text: readFileSync(path.join(source, name), 'utf8') }));

const catalogFiles = files.filter(({ name }) => name.startsWith('renderer/catalog/'));
const users = files.filter(({ name }) => !name.startsWith('renderer/catalog/') && !name.startsWith('main/'));
const catalog = (await load(
  'renderer/catalog/index.ts',
)) as typeof import('../src/renderer/catalog/index.ts');
const { gameTexts } = (await load(
  'renderer/catalog/games/index.ts',
)) as typeof import('../src/renderer/catalog/games/index.ts');
const EN = { ...catalog.EN, ...gameTexts };

const faults: string[] = [];
const used = new Set(users.flatMap(({ text }) => stringsIn(text)));
/** A text within a template's placeholder is found by a slower look. */
const isUsed = (text: string) => used.has(text) || users.some((file) => file.text.includes(`'${text}'`));

for (const [key, value] of Object.entries(EN)) {
  const text = key.slice(key.indexOf('|') + 1);
  if (!isUsed(text) && !isUsed(key)) faults.push(`nobody uses the entry “${key}”`);
  const forms = typeof value === 'string' ? value : value.one + value.other;
  const names = (words: string) => [...new Set(words.match(/\{\w+\}/g))].toSorted().join();
  // The variables of a welcome text are no placeholders: each language has its own.
  if (!key.includes('{kullanıcı}') && names(key) !== names(forms))
    faults.push(`placeholders differ: “${key}” and “${forms}”`);
}

// A key in two files with different texts: the later one would silently win.
const homes = new Map<string, { name: string; value: unknown }>();
for (const { name } of catalogFiles.filter((file) => !file.name.endsWith('/index.ts'))) {
  const tables = (await load(name)) as Record<string, Record<string, unknown>>;
  for (const [key, value] of Object.values(tables).flatMap((table) => Object.entries(table))) {
    const home = homes.get(key);
    if (home && JSON.stringify(home.value) !== JSON.stringify(value)) {
      faults.push(`“${key}” has one English in ${home.name} and another in ${name}`);
    }
    homes.set(key, { name, value });
  }
}

// What the server tells people is looked up as it arrives: no type checks it.
const sentence =
  /(?:invalid|unauthorized|forbidden|notFound|conflict|tooLarge|rateLimited)\(\s*'((?:[^'\\]|\\.)+)'|message: '((?:[^'\\]|\\.)+)'/g;
for (const { name, text } of files.filter((file) => file.name.startsWith('server/'))) {
  for (const [, refusal, message] of text.matchAll(sentence)) {
    const words = unescape(refusal ?? message ?? '');
    if (!Object.hasOwn(EN, words)) faults.push(`${name}: no English for “${words}”`);
  }
}

// The games' engines also keep their refusals in constants and tables, so each of their sentences counts.
for (const { name, text } of files.filter((file) => file.name.startsWith('server/games/'))) {
  const code = text.replace(/\/\*[^]*?\*\/|\/\/.*/g, '');
  for (const words of stringsIn(code)) {
    if (/^\p{Lu}(?!\p{Lu}).* .*[.…!?]$/u.test(words) && !Object.hasOwn(EN, words)) {
      faults.push(`${name}: no English for “${words}”`);
    }
  }
}

const UNITS: Record<string, number> = { KB: 1024, MB: 1024 * 1024 };
const allLimits = Object.values(limits).flat();

// When a limit changes, the sentences that tell of it have to change too. Least lengths hardly do.
for (const { name, text } of users) {
  const known = Object.entries(limits).flatMap(([limit, value]) => (text.includes(limit) ? value : []));
  for (const words of stringsIn(text)) {
    const told = /(?<!en az |\d)(\d+) karakter/i.exec(words)?.[1];
    if (told && !known.includes(Number(told)))
      faults.push(`${name}: no limit that it reads is ${told}: “${words}”`);
    // Other sentences tell of what is counted elsewhere, mostly on the server.
    for (const [, most, unit = ''] of words.matchAll(/\ben (?:çok|fazla) (\d+)(?: (KB|MB)| karakter)?/gi)) {
      const value = Number(most) * (UNITS[unit] ?? 1);
      if (![...allLimits, ...ownLimits(text)].includes(value))
        faults.push(`${name}: nothing in domain/limits.ts is ${value}: “${words}”`);
    }
  }
}

/** Those of one file alone are its own. */
function ownLimits(text: string): number[] {
  return [...text.matchAll(/^(?:export )?const [A-Z_]+ = ([\d_ *]+);/gm)].map(([, value]) =>
    value!.split('*').reduce((product, factor) => product * Number(factor.replaceAll('_', '')), 1),
  );
}

// Turkish between tags or in the attributes that people see or hear, without translate.
const bare =
  />\s*([^<>{}=;()]*[çğıöşüÇĞİÖŞÜ][^<>{}=;()]*)\s*<|\b(?:title|label|placeholder|aria-label|alt)="([^"]*[çğıöşüÇĞİÖŞÜ][^"]*)"/g;
for (const { name, text } of users.filter((file) => file.name.endsWith('.tsx'))) {
  for (const [, child, attribute] of text.matchAll(bare)) {
    faults.push(`${name}: shown without translate: “${(child ?? attribute ?? '').trim()}”`);
  }
}

for (const fault of faults) console.log(fault);
process.exitCode = faults.length ? 1 : 0;

/** Every quoted text of a file. */
function stringsIn(text: string): string[] {
  const quoted = /'((?:[^'\\\n]|\\.)*)'|"((?:[^"\\\n]|\\.)*)"|`((?:[^`\\]|\\.)*)`/g;
  return [...text.matchAll(quoted)].map(([, a, b, c]) => unescape(a ?? b ?? c ?? ''));
}

function unescape(text: string): string {
  return text.replace(/\\(u\{?([0-9a-fA-F]+)\}?|.)/g, (_, char: string, code?: string) =>
    code ? String.fromCodePoint(parseInt(code, 16)) : char,
  );
}
