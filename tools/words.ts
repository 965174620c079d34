/**
 * Reads the words of the word hunt out of a spelling dictionary. Run it when the dictionary changes:
 *
 *     node --import tsx tools/words.ts
 */
import { readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { KELIME_LETTERS, TR_LOWER } from '../src/domain/games/kelime.ts';

const root = path.join(import.meta.dirname, '..');
const read = (file: string) => readFileSync(path.join(root, 'node_modules/dictionary-tr', file), 'utf8');

/** A word that takes so many endings is a common one. */
const COMMON_ENDINGS = 40;

/** Names, inflected forms that stand as words of their own, and what nobody looks for. */
const UNFIT = new Set(
  `adama ağacı aleyh allah amacı borcu cemev cenah cinsi çeken çıkan dedik derya dışkı dimağ dinci diyen doğan
   dolay duyuş düşen erkan ettik fatih geçen gelen giden göçme gönlü gören hakan halef hissi hülya kabil kalan
   kalış kemal kuran kursu mahal malik mamul memnu mesel mevzi mezra niyaz olduk olmaz özeli pişme selef seven
   sulta şahsı şansı şekli şişme tasar üzeri veren yanlı yapan yarma yazan zenci`.split(/\s+/),
);

/** Common words that the dictionary doesn't have. */
const MISSING =
  `arada benim bizim bunun demin dünkü epeyi halen hatta neler neyse onlar orada oraya öbürü senin sizin sözde
   şaman şunun yoksa`.split(/\s+/);

const endings = new Map<string, number>();
for (const line of read('index.dic').split('\n').slice(1)) {
  const [word, marks] = line.trim().split('/');
  if (word) endings.set(word, Math.max(endings.get(word) ?? 0, marks ? marks.split(',').length : 0));
}
for (const word of MISSING) endings.set(word, 0);

const letters = new RegExp(`^[${TR_LOWER}]{${KELIME_LETTERS}}$`);
const guesses = [...endings.keys()].filter((word) => letters.test(word));
const isVerb = (word: string) => endings.has(`${word}mak`) || endings.has(`${word}mek`);
const answers = guesses.filter(
  (word) => endings.get(word)! >= COMMON_ENDINGS && !isVerb(word) && !UNFIT.has(word),
);

const inLines = (words: string[]) => words.join(' ').replace(/(.{1,114})(?: |$)/g, '$1\n');
const list = (name: string, about: string, words: string[]) =>
  `/** ${about} */\nexport const ${name}: readonly string[] = \`\n${inLines(words)}\`\n  .trim()\n  .split(/\\s+/);\n`;

writeFileSync(
  path.join(root, 'src/server/games/kelime-words.ts'),
  [
    `/*!\nThe words below are taken from the package dictionary-tr (by tools/words.ts).\n\n${read('license').trim()}\n*/\n`,
    list('ANSWERS', 'What the word hunt asks for.', answers),
    list('WORDS', 'What counts as a word.', guesses),
  ].join('\n'),
);
console.log(`${answers.length} answers, ${guesses.length} words`);
