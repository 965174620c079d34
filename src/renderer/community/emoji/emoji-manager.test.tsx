/*
 * Runs the emoji section in a browser page and compares what it shows with what the API has
 * stored. Each test begins with open, which sets the shared chat that storedNames and the request
 * paths read; afterEach unmounts the page before it leaves that chat. One test fills a server
 * almost to its limit and uploads a mixed batch, the other renames and deletes a personal emoji.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { as, makeTrouble } from '../../../../tests/pages.ts';
import type { Emoji } from '../../../domain/records.ts';
import { reloadCustomEmoji } from '../../core/caches/index.ts';
import { type Chat, leaveChat, openChat } from '../../messaging/composer/chat-for-tests.ts';
import { ConfirmDialogHost, ToastHost } from '../../shell/kit/index.ts';
import { EmojiManagerSection } from './EmojiManagerSection.tsx';

let chat: Chat;

afterEach(() => {
  cleanup();
  leaveChat();
});

/** A whole picture: one grey pixel. */
const PNG = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAAAAAA6fptVAAAACklEQVR4nGNoAAAAggCBd81ytgAAAABJRU5ErkJggg==';
/**
 * A File needs the raw bytes, while the API calls below send the base64 text itself.
 */
const pixel = Uint8Array.from(atob(PNG), (letter) => letter.charCodeAt(0));

function choose(container: HTMLElement, names: string[]): void {
  // A name that starts with 'bozuk' gets the single letter x as content, still typed as PNG, so it
  // passes the choice of files and fails when the picture is opened.
  const files = names.map(
    (name) => new File([name.startsWith('bozuk') ? 'x' : pixel], name, { type: 'image/png' }),
  );
  fireEvent.change(container.querySelector('input[type=file]')!, { target: { files } });
}

const storedNames = async () =>
  ((await as(chat.me.token, 'GET /api/emojis')) as Emoji[]).map(({ name }) => name);

async function open(ofServer: boolean): Promise<HTMLElement> {
  chat = await openChat();
  const serverId = ofServer ? chat.channel.server_id : undefined;
  return render(
    <>
      <EmojiManagerSection serverId={serverId} />
      <ConfirmDialogHost />
      <ToastHost />
    </>,
  ).container;
}

test('files become emoji with free names, as many as there is room for, whatever happens to one', async () => {
  const container = await open(true);
  const path = `POST /api/servers/${chat.channel.server_id}/emojis`;
  // These go straight to the API, past the page's cache, which is why the cache is reloaded
  // afterwards.
  await Promise.all(
    Array.from({ length: 96 }, (_, place) => as(chat.me.token, path, { name: `dolu${place}`, data: PNG })),
  );
  reloadCustomEmoji();
  await screen.findByText('96 / 100');
  await makeTrouble(chat.me, { on: path, drop: true, times: 1 });
  // There is room for 100 - 96 = 4, so the fifth file, fazla.png, is left out. Of the four,
  // bozuk.png fails, which makes 99.
  choose(container, ['çay keyfi.png', 'bozuk.png', 'parti.png', 'Parti.png', 'fazla.png']);
  await screen.findByText('En çok 100 emoji olabilir; 1 dosya eklenmedi.');
  await screen.findByText('bozuk.png: Görsel açılamadı.');
  await screen.findByText('99 / 100');
  // Names are compared without regard to case, so 'Parti' collides with 'parti' and becomes
  // 'Parti_2'.
  expect((await storedNames()).slice(96)).toEqual(['cay_keyfi', 'parti', 'Parti_2']);
});

test('a name is changed in place; Escape and a refusal bring the old one back', async () => {
  const container = await open(false);
  choose(container, ['kedi.png']);
  const field = await screen.findByRole<HTMLInputElement>('textbox', { name: 'Emoji adı' });
  // The space turns into an underscore as it is typed; Enter then blurs the field, and that
  // commits.
  await userEvent.fill(field, 'uykucu kedi');
  await userEvent.keyboard('{Enter}');
  await vi.waitFor(async () => expect(await storedNames()).toEqual(['uykucu_kedi']));

  // React handles the key at its root container, below window, so a stopped event does not reach
  // this listener.
  const seen = vi.fn();
  window.addEventListener('keydown', seen);
  await userEvent.fill(field, 'kö');
  await userEvent.keyboard('{Escape}');
  window.removeEventListener('keydown', seen);
  expect(field.value).toBe('uykucu_kedi');
  // Else the settings around it would close.
  expect(seen).not.toHaveBeenCalled();

  await makeTrouble(chat.me, { on: 'PATCH /api/emojis', status: 500 });
  await userEvent.fill(field, 'aslan');
  await userEvent.keyboard('{Enter}');
  await vi.waitFor(() => expect(field.value).toBe('uykucu_kedi'));

  await userEvent.click(screen.getByRole('button', { name: ':uykucu_kedi: emojisini sil' }));
  // The name has to match as a whole, so this finds the dialog's button and not the row's longer
  // label.
  await userEvent.click(await screen.findByRole('button', { name: 'Sil' }));
  await screen.findByText('Henüz emoji yok. Görsel seçmek için tıkla.');
  expect(await storedNames()).toEqual([]);
});
