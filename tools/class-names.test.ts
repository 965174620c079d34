import { readdirSync, readFileSync } from 'node:fs';
import path from 'node:path';
import { expect, test } from 'vitest';

const folder = path.join(import.meta.dirname, '../src/renderer');
const styles = readdirSync(folder, { recursive: true, encoding: 'utf8' })
  .map((name) => name.replaceAll('\\', '/'))
  // What the reader's choices change holds for all subjects.
  .filter((name) => name.endsWith('.css') && !name.startsWith('shell/theme/'))
  .map((name) => ({ name, text: readFileSync(path.join(folder, name), 'utf8') }));
const subjectOf = (name: string) => name.split('/')[0]!;

/** Dark glass over video looks the same everywhere. */
const SHARED = ['veil'];

/** Classes of one word whose rules hold in the whole window. Each sheet begins with its layer. */
const known = styles
  .filter(({ text }) => /^@layer/m.test(text))
  .flatMap(({ name, text }) =>
    [...text.matchAll(/^ {2}\.([a-z]+)(?= \{|,)/gm)].map(([, word]) => ({ word: word!, home: name })),
  )
  .filter(({ word }) => !SHARED.includes(word));

test('a class of one word belongs to one subject: others would take its rules without knowing', () => {
  const shared = known.flatMap(({ word, home }) =>
    styles
      .filter(({ name, text }) => subjectOf(name) !== subjectOf(home) && text.includes(`.${word} `))
      .map(({ name }) => `${word}: ${home}, ${name}`),
  );
  expect(shared).toEqual([]);
});
