/*
 * Checks message text on its way from raw string to what the reader sees and can press. The
 * parsers are called directly with tables of input and expected parts, while rendering, copying,
 * spoilers and the question before a link are tried on a mounted `MessageBody`. Tests share the
 * page, the stores and the highlighter's cache; after each one the page is emptied, an open
 * question closed and spies restored. The theme's stylesheet is loaded because the spoiler test
 * reads computed visibility.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import type { DmChannel, Role, User } from '../../../domain/records.ts';
import { apiConfig } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { registerSlots } from '../../shell/slots.tsx';
import '../../shell/theme/theme.css';
import { MarkdownContext } from '../shared/markdown-context.ts';
import { parseBlocks, splitCodeBlocks } from './blocks.ts';
import { highlightCode } from './highlight.ts';
import { parseInline } from './inline.ts';
import { labelLooksLikeOtherHost } from './links.tsx';
import { parseMessageLink } from './message-links.ts';
import { MessageBody } from './MessageBody.tsx';
import { flattenForPreview, SPOILER } from './preview.ts';

/**
 * 36 characters of hex digits and hyphens, as the role and channel forms in `inline.ts` demand.
 */
const uuid = '00000000-0000-4000-8000-000000000001';
/**
 * 32 hex digits without hyphens.
 */
const emojiId = '0123456789abcdef'.repeat(2);

// The question lives in `uiStore`, outside React, so unmounting alone would leave it open for the
// next test.
afterEach(() => {
  cleanup();
  uiStore.getState().closeConfirm();
  vi.restoreAllMocks();
});

// Rows cover the order of the forms (code wins over bold), marks that stay plain text, where a
// bare address ends, and schemes other than http(s), which never become links.
test.each([
  ['`**kod**` **a `b` c**', ['code:**kod**', ' ', 'bold:a `b` c']],
  ['a*b* * c * ***', ['a', 'italic:b', ' * c * ***']],
  ['__a_b__ ~~c~~ ||d\ne||', ['underline:a_b', ' ', 'strike:c', ' ', 'spoiler:d\ne']],
  [`<a:kedi:${emojiId}><@&${uuid}><#${uuid}>`, [`emoji:${emojiId}`, `role:${uuid}`, `channel:${uuid}`]],
  ['@ali.x a@b.com (@Ali) @@ali', ['user:ali.x', ' a@b.com (', 'user:Ali', ') @@ali']],
  ['https://a.example/\u202emoc.b', ['link:https://a.example/', '\u202emoc.b']],
  ['(https://a.example/b_(c)). “son”', ['(', 'link:https://a.example/b_(c)', '). “son”']],
  [
    '[x](https://a.example/b_(c)) [y](ftp://a.example)',
    ['link:https://a.example/b_(c)', ' [y](ftp://a.example)'],
  ],
  ['<https://a.example> <https://a.example/.>', ['link:https://a.example', ' ', '<https://a.example/.>']],
  ['data:text/html,a [x](data:text/html,a)', ['data:text/html,a [x](data:text/html,a)']],
])('within a line: %s', (text, expected) => {
  // Shortens a part to its kind and its second property, so the order in which `partOf` writes its
  // fields matters here. A link gives its address; its label isn't compared.
  const seen = parseInline(text).map((part) =>
    typeof part === 'string' ? part : `${part.kind}:${Object.values(part)[1]}`,
  );
  expect(seen).toEqual(expected);
});

// A fence with only a space inside and a lone ">" stay text. ">" quotes one line and neighbouring
// quoted lines join, while ">>>" runs on over the next line. A ">" inside a fence is code.
test.each([
  ['```js\nx\n```', [{ kind: 'code', language: 'js', code: 'x' }]],
  ['``` ```', [{ kind: 'text', text: '``` ```' }]],
  ['>', [{ kind: 'text', text: '>' }]],
  [
    'a > b\n> c\n>\n> d\nson',
    [
      { kind: 'text', text: 'a > b' },
      { kind: 'quote', text: 'c\n\nd' },
      { kind: 'text', text: 'son' },
    ],
  ],
  [
    'bir\n```\n> x\n```\n>>> iki\nüç\n```y```',
    [
      { kind: 'text', text: 'bir' },
      { kind: 'code', language: undefined, code: '> x' },
      { kind: 'quote', text: 'iki\nüç' },
      { kind: 'code', language: undefined, code: 'y' },
    ],
  ],
])('code and quotes: %j', (text, parts) => expect(splitCodeBlocks(text)).toEqual(parts));

test('headings and lists', () => {
  // Four signs are no heading. An ordered list starts at its first written number, here 3, and the
  // change from numbers to bullets begins a new list. A tab gives depth 1 and eight spaces give 3.
  expect(parseBlocks('# Baş\n#### değil\n3. üç\n\t4. dört\n        - iç\n* dış\nson')).toEqual([
    { kind: 'heading', level: 1, text: 'Baş' },
    { kind: 'paragraph', text: '#### değil' },
    {
      kind: 'list',
      isOrdered: true,
      start: 3,
      items: [
        { depth: 0, text: 'üç' },
        { depth: 1, text: 'dört' },
      ],
    },
    {
      kind: 'list',
      isOrdered: false,
      start: 1,
      items: [
        { depth: 3, text: 'iç' },
        { depth: 0, text: 'dış' },
      ],
    },
    { kind: 'paragraph', text: 'son' },
  ]);
});

// Hidden text must not leak into a preview: `SPOILER` stands in its place, and a spoiler that was
// never closed hides the rest of the line.
test.each([
  ['**a** `b`\n> c\n- d', ['a b c • d']],
  ['önce ||gizli|| sonra', ['önce ', SPOILER, ' sonra']],
  ['önce || hepsi gizli', ['önce ', SPOILER]],
  ['```js\nkod\n``` [ad](https://a.example) <:kedi:' + emojiId + '>', ['kod ad :kedi:']],
])('in one line: %j', (text, line) => expect(flattenForPreview(text)).toEqual(line));

test('coloured code shows what was written, and none of it is markup', async () => {
  const code = '<img src=x onerror="alert(1)"> & <b>kalın</b>';
  // Fills the cache first, so the block is coloured on its first render and the checks below
  // needn't wait. Both sides write "HTML", which leads to the same key under `xml`.
  await highlightCode(code, 'HTML');
  const write = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue();
  render(<MessageBody text={`\`\`\`HTML\n${code}\n\`\`\``} />);
  const block = document.querySelector('pre')!;
  expect(block.querySelector('[class^="hljs-"]')).not.toBeNull();
  expect(block.querySelector('img, b')).toBeNull();
  // The escaped markup has to read back as exactly the code that was written.
  expect(block.textContent).toBe(code);
  // The copy button isn't there until the block has focus.
  fireEvent.focus(document.querySelector('pre')!);
  fireEvent.click(screen.getByRole('button', { name: 'Kodu kopyala' }));
  expect(write).toHaveBeenCalledWith(code);
});

test('code is coloured by the names that people use, as long as it isn’t too long', async () => {
  expect(await highlightCode('let a', 'TSX')).toContain('hljs-keyword');
  expect(await highlightCode('let a', 'text')).toBeUndefined();
  // 20,000 characters are just within the limit and one more is over it. A single long identifier
  // gets no colours, so the markup equals the input.
  expect(await highlightCode('a'.repeat(20_000), 'js')).toBe('a'.repeat(20_000));
  expect(await highlightCode('a'.repeat(20_001), 'js')).toBeUndefined();
});

test('only those who are here are mentioned, and deleted roles say so', () => {
  const role = { id: uuid, name: 'Mod', color: '#4da3ff' } as Role;
  const lookups = { roles: new Map([[uuid, role]]), usernames: new Set(['ali', 'veli.']) };
  // The second role id differs in its last digit, so it has a valid form but isn't in `roles`.
  const { container } = render(
    <MarkdownContext value={lookups}>
      <MessageBody text={`@ali. @veli. @can <@&${uuid}> <@&${uuid.replace('1', '2')}>`} />
    </MarkdownContext>,
  );
  const chips = [...container.querySelectorAll('.mention-chip')].map(({ textContent }) => textContent);
  expect(chips).toEqual(['@ali', '@veli.', '@Mod', '@silinmiş rol']);
  expect(container.textContent).toContain('@ali. @veli. @can');
});

test('after an edit a mention leads to the person whom it names now', () => {
  // The id equals the username, so the text of the dialog tells whose profile was opened.
  const [ali, veli] = ['ali', 'veli'].map((username) => ({ id: username, username }) as User);
  // Puts both people into the store, where the mention looks them up by name.
  ClientStore.setState({ dms: { d1: { id: 'd1', recipients: [ali, veli] } as DmChannel } });
  registerSlots({ profilePopover: ({ user }) => <p role="dialog">{user.id}</p> });
  const text = (mention: string) => (
    <MarkdownContext value={{ roles: new Map(), usernames: new Set(['ali', 'veli']) }}>
      <MessageBody text={mention} />
    </MarkdownContext>
  );
  const { rerender } = render(text('@ali'));
  // The same tree with another name in the same place. A chip that kept its state would still open
  // ali's profile.
  rerender(text('@veli'));
  fireEvent.click(screen.getByText('@veli'));
  expect(screen.getByRole('dialog').textContent).toBe('veli');
});

test('hidden text shows on a key, until its author changes the message', () => {
  const { rerender } = render(<MessageBody text="||katil **uşak**||" />);
  const spoiler = screen.getByRole('button');
  // The text is in the page even while hidden, so visibility is checked, not presence.
  expect(getComputedStyle(screen.getByText('uşak')).visibility).toBe('hidden');
  fireEvent.keyDown(spoiler, { key: 'Enter' });
  expect(getComputedStyle(screen.getByText('uşak')).visibility).toBe('visible');
  // The spoiler was open a moment ago; changed text must not inherit that.
  rerender(<MessageBody text="||katil **kâhya**|| mı?" />);
  expect(getComputedStyle(screen.getByText('kâhya')).visibility).toBe('hidden');
});

test('a link with a text of its own asks first, however it is pressed', async () => {
  // Returns null in place of a new window, so that nothing really opens.
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  render(<MessageBody text="[banka.example](https://tuzak.example/a)" />);
  const link = screen.getByRole('link');
  // A function, because the question in the store is replaced while the test runs.
  const question = () => uiStore.getState().confirm;
  for (const press of [
    new MouseEvent('click', { bubbles: true, cancelable: true, ctrlKey: true }),
    new MouseEvent('auxclick', { bubbles: true, cancelable: true, button: 1 }),
  ]) {
    // Without this the second press could pass on the question that the first one left.
    uiStore.getState().closeConfirm();
    // `fireEvent` gives false when the default was prevented, so the browser doesn't follow the
    // link by itself.
    expect(fireEvent(link, press)).toBe(false);
    expect(question()?.danger).toBe(true);
  }
  expect(open).not.toHaveBeenCalled();
  // Agreeing is what opens the address, and without handing the new page an opener or referrer.
  await question()!.run();
  expect(open).toHaveBeenCalledWith('https://tuzak.example/a', '_blank', 'noopener,noreferrer');
});

test.each([
  ['banka.example', 'https://www.Banka.example/x', false],
  ['http://banka.example/giris', 'https://banka.example.tuzak.example', true],
  ['buraya bak', 'https://tuzak.example', false],
])('"%s" for %s misleads: %s', (label, address, expected) =>
  expect(labelLooksLikeOtherHost(label, address)).toBe(expected),
);

// Letter case and a closing slash don't matter. In the fourth row what stands before "@" is a user
// name, so the host is another one. A query or an id of 65 characters, one over the limit, makes
// it no message link.
test.each([
  ['korva://mesaj/@ME/k1/m1/', { serverId: '@me', channelId: 'k1', messageId: 'm1' }],
  ['https://korva.example/mesaj/S1/k1/m1', { serverId: 'S1', channelId: 'k1', messageId: 'm1' }],
  ['http://localhost:4780/MESAJ/s1/k1/m1', { serverId: 's1', channelId: 'k1', messageId: 'm1' }],
  ['https://korva.example@tuzak.example/mesaj/s1/k1/m1', undefined],
  ['https://korva.example/mesaj/s1/k1/m1?x', undefined],
  [`korva://mesaj/s1/k1/${'m'.repeat(65)}`, undefined],
])('the message behind %s', (address, target) => {
  vi.spyOn(apiConfig, 'baseUrl', 'get').mockReturnValue('https://korva.example');
  expect(parseMessageLink(address)).toEqual(target);
});

test('a message that is full of pieces can’t hold up those who see it', () => {
  // 285 blocks of seven characters, 1995 in all: a short text that asks for many elements.
  const { container } = render(<MessageBody text={'```a```'.repeat(285)} />);
  expect(container.querySelectorAll('.code-block').length).toBeLessThanOrEqual(30);
  expect(container.querySelectorAll('button')).toHaveLength(0);
  // Past the limit the fences stay as written, so backticks are dropped before comparing. No
  // letter may be lost.
  expect(container.textContent.replaceAll('`', '')).toBe('a'.repeat(285));
  // Buttons come with focus, one block at a time, which keeps them from multiplying.
  fireEvent.focus(container.querySelector('pre')!);
  expect(container.querySelectorAll('button')).toHaveLength(1);
});

test('marks in code are code, however many', () => {
  // 300 pieces if they were read as inline code, more than the 200 that `endOfParts` lets through.
  const code = '`a` '.repeat(300).trim();
  const { container } = render(<MessageBody text={`bak:\n\`\`\`\n${code}\n\`\`\``} />);
  expect(container.querySelector('pre')?.textContent).toBe(code);
});
