/*
 * Runs texts through mentionsIn with a fixed set of users and compares the names found, in order
 * of first appearance.
 */
import { expect, test } from 'vitest';
import { mentionsIn } from './mentions.ts';

/**
 * The lookup is exact, so these names are already folded; "nokta." matches before its dot would be
 * cut.
 */
const people = new Set(['ipek', 'ipek.isik', 'nokta.', 'ali']);

test.each([
  ['@ipek bakar mısın? Sen de @ali, ya da yine @ipek', ['ipek', 'ali']],
  ['@ipek.isik geldi', ['ipek.isik']],
  ['(@ipek bakar mısın)', ['ipek']],
  ['**@ali**, "@Ipek"!', ['ali', 'ipek']],
  ['Sağ ol @ipek.', ['ipek']],
  ['Bu @nokta. değil', ['nokta.']],
  ['@ipekböceği @ipekli @@ali ipek@ali.com', []],
  ['`@ali` ve ```\n@ali\n``` ve https://ornek.com/@ali', []],
  ['```@ali', ['ali']],
  ['satır\n@ALI!', ['ali']],
  ['@İPEK’e sor, @Alî de bilir', ['ipek', 'ali']],
  ['@ali_ @alican posta@ali', []],
])('%s', (text, expected) => {
  expect(mentionsIn(text, (name) => people.has(name))).toEqual(expected);
});
