/** A forum as its people see it, with the real server. */
import { cleanup, render, screen, waitFor, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { as, makeTrouble, serverUrl, signUp } from '../../../../tests/pages.ts';
import type {
  Channel,
  ForumPost,
  ForumTag,
  Server,
  ServerPayload,
  Session,
} from '../../../domain/records.ts';
import { apiConfig } from '../../core/api/index.ts';
import { forumStore, setupForums, useForumPost } from '../../core/forums/index.ts';
import { loadWhatIsNeededSoon } from '../../core/load-soon.ts';
import { ClientStore } from '../../core/store/index.ts';
import { channelIndex } from '../../core/store/indexes.ts';
import { serverExtrasStore } from '../../core/stores/index.ts';
import { ConfirmDialogHost } from '../../shell/kit/index.ts';
import '../../shell/theme/theme.css';
import '../late.ts';
import { ForumPostView } from './ForumPostView.tsx';
import { ForumView } from './ForumView.tsx';

await loadWhatIsNeededSoon();

let ali: Session;
let veli: Session;
let forum: Channel;
let stopForums: () => void;

const state = () => ClientStore.getState();
const button = (name: string | RegExp) => screen.findByRole('button', { name });
const cards = async () =>
  within(await screen.findByRole('list', { name: 'Gönderiler' }))
    .getAllByRole('button')
    .map((card) => card.textContent);
const post = (who: Session, title: string, tag_ids: string[] = []) =>
  as(who.token, `POST /api/channels/${forum.id}/posts`, {
    title,
    content: 'Neden?',
    tag_ids,
  }) as Promise<ForumPost>;

/** What the window shows of the server: the forum, or one of its posts. */
function Shown() {
  const shown = ClientStore(({ lastChannel }) => lastChannel[forum.server_id]);
  const channel = ClientStore(({ details }) => channelIndex(details).get(forum.id)?.channel);
  const open = useForumPost(shown === forum.id ? undefined : shown);
  return open ? <ForumPostView post={open} /> : channel && <ForumView channel={channel} />;
}

/** Veli's forum, seen by Ali. */
beforeEach(async () => {
  vi.spyOn(document, 'hasFocus').mockReturnValue(true);
  apiConfig.baseUrl = serverUrl;
  stopForums = setupForums();
  [ali, veli] = [await signUp('ali'), await signUp('veli')];
  const server = (await as(veli.token, 'POST /api/servers', {
    name: 'Masa',
    template: 'community',
  })) as Server;
  const invite = (await as(veli.token, `POST /api/servers/${server.id}/invites`, {})) as { code: string };
  await as(ali.token, 'POST /api/servers/join', { invite_code: invite.code });
  const { channels } = (await as(ali.token, `GET /api/servers/${server.id}`)) as ServerPayload;
  forum = channels.find(({ kind }) => kind === 'forum')!;
});

async function openForum(): Promise<void> {
  await state().signIn(ali.token, ali.user);
  await state().selectServer(forum.server_id);
  state().selectChannel(forum.server_id, forum.id);
  await vi.waitUntil(() => state().gatewayStatus === 'open' && state().readStatesLoaded);
  render(
    <>
      <Shown />
      <ConfirmDialogHost />
    </>,
  );
}

afterEach(() => {
  cleanup();
  stopForums();
  state().signOut();
  localStorage.clear();
  vi.restoreAllMocks();
});

test('a new post keeps what was typed when it is refused, takes five tags, and opens', async () => {
  const names = ['1', '2', '3', '4', '5', '6'];
  await as(veli.token, `PUT /api/channels/${forum.id}/tags`, {
    tags: names.map((name) => ({ name, emoji: null })),
  });
  await openForum();
  await screen.findByText('Henüz gönderi yok');
  await userEvent.click(await button('Yeni gönderi'));
  await userEvent.keyboard('   ');
  await userEvent.type(screen.getByLabelText('İlk mesaj'), 'Biri baksın');
  // Closed by mistake, the text is still there.
  await userEvent.keyboard('{Escape}');
  await userEvent.click(await button('Yeni gönderi'));
  expect(await button('Gönderiyi aç')).toBeDisabled();
  await userEvent.type(screen.getByLabelText('Başlık'), 'Ses yok');
  const tags = within(screen.getByRole('group', { name: 'Etiketler (en çok 5)' })).getAllByRole('button');
  for (const tag of tags) await userEvent.click(tag);
  expect(tags.map((tag) => tag.ariaPressed)).toEqual(['true', 'true', 'true', 'true', 'true', 'false']);
  screen.getByText('En çok 5 etiket');

  await makeTrouble(ali, { on: `POST /api/channels/${forum.id}/posts`, status: 500, times: 1 });
  await userEvent.click(screen.getByLabelText('İlk mesaj'));
  await userEvent.keyboard('{Control>}{Enter}{/Control}');
  await screen.findByRole('alert');
  expect(screen.getByLabelText('Başlık')).toHaveValue('   Ses yok');
  // The second time only the answer is lost.
  await makeTrouble(ali, { on: `POST /api/channels/${forum.id}/posts`, drop: true, times: 1 });
  await userEvent.keyboard('{Control>}{Enter}{/Control}');
  await screen.findByText(/^Sunucuya ulaşılamadı/);
  await userEvent.keyboard('{Control>}{Enter}{/Control}');
  await screen.findByRole('heading', { name: 'Ses yok', level: 1 });
  const [made] = Object.values(forumStore.getState().posts);
  expect(made).toMatchObject({ title: 'Ses yok', preview: 'Biri baksın', unread: false });
  expect(made!.tags).toHaveLength(5);

  await userEvent.click(await button(/forumuna dön$/));
  expect(await cards()).toEqual([expect.stringContaining('Yanıt yok')]);
});

test('whoever must accept the rules first is told before they write', async () => {
  const rules = { message: null, rules: ['Nazik ol.'], required: true };
  await as(veli.token, `PUT /api/servers/${forum.server_id}/rules`, rules);
  await as(veli.token, `PATCH /api/channels/${forum.id}`, { topic: 'Sorular buraya' });
  await openForum();
  await screen.findByTitle('Kanal konusunun tamamı');
  await userEvent.click(await button('Yeni gönderi'));
  await button('Kuralları oku');
  serverExtrasStore.setState({ accepted: { [forum.server_id]: '2025-01-31T09:05:00.000Z' } });
  await screen.findByLabelText('Başlık');
});

test('a filter shows the posts with its tag, and a second click all again', async () => {
  const [soru, fikir] = (await as(veli.token, `PUT /api/channels/${forum.id}/tags`, {
    tags: ['Soru', 'Fikir'].map((name) => ({ name, emoji: null })),
  })) as { id: string }[];
  await post(veli, 'Ses yok', [soru!.id]);
  await openForum();
  await waitFor(async () => expect(await cards()).toHaveLength(1));
  // A look at the list reads no post.
  expect(state().unread[forum.id]).toBe(true);
  expect((await cards())[0]).toContain('Yeni');
  await userEvent.click(await button('Fikir'));
  await screen.findByText('Bu etikette gönderi yok');
  expect(await button('Tümü')).toHaveAttribute('aria-pressed', 'false');
  await post(veli, 'Yeni ses');
  const idea = await post(veli, 'Film gecesi', [fikir!.id]);
  await waitFor(async () => expect(await cards()).toEqual([expect.stringContaining(idea.title)]));
  await userEvent.click(await button('Fikir'));
  await waitFor(async () => expect(await cards()).toHaveLength(3));
});

test('a forum that could not be had comes with its tags on the next try', async () => {
  await as(veli.token, `PUT /api/channels/${forum.id}/tags`, { tags: [{ name: 'Soru', emoji: null }] });
  const { end } = await makeTrouble(ali, { on: `GET /api/channels/${forum.id}`, status: 500 });
  await openForum();
  const retry = await button('Yeniden dene');
  await end();
  await userEvent.click(retry);
  await button('Soru');
});

test('the author of a locked post may only delete it', async () => {
  const mine = await post(ali, 'Ses yok');
  await openForum();
  await userEvent.click(await button(/Ses yok/));
  const choices = async () => {
    await userEvent.click(await button('Gönderi seçenekleri'));
    const items = await screen.findAllByRole('menuitem');
    return items.map((item) => item.textContent);
  };
  expect(await choices()).toEqual(['Gönderiyi kapatKonu bitti; yeni yanıt alınmaz.', 'Gönderiyi sil']);
  await userEvent.keyboard('{Escape}');
  await as(veli.token, `PATCH /api/forum-posts/${mine.id}`, { locked: true });
  await screen.findByText('Bu gönderi kilitli: yalnızca yöneticiler yazabilir.');
  expect(await choices()).toEqual(['Gönderiyi sil']);

  await userEvent.click(screen.getByRole('menuitem', { name: 'Gönderiyi sil' }));
  await userEvent.click(
    within(await screen.findByRole('dialog')).getByRole('button', { name: 'Gönderiyi sil' }),
  );
  await screen.findByText('Henüz gönderi yok');
});

test('many tags of a post leave its title and its buttons in sight', async () => {
  await page.viewport(720, 500);
  const names = ['Teknik destek', 'Oyun önerisi', 'Sunucu önerisi', 'Çözüm bulundu', 'Acil yardım'];
  const tags = (await as(veli.token, `PUT /api/channels/${forum.id}/tags`, {
    tags: names.map((name) => ({ name, emoji: '🔧' })),
  })) as ForumTag[];
  const { id } = await post(
    ali,
    'Ses yok',
    tags.map((tag) => tag.id),
  );
  await openForum();
  state().selectChannel(forum.server_id, id);
  const title = await screen.findByText('Ses yok', { selector: 'h1 > span' });
  await screen.findByText('Teknik destek', { exact: false });
  expect(title.scrollWidth).toBeLessThanOrEqual(title.clientWidth);
  const { right } = (await button('Gönderi seçenekleri')).getBoundingClientRect();
  expect(right).toBeLessThan(innerWidth);
});
