/*
 * Runs the whole life of a follow in a browser against a test server: publish without followers,
 * follow through the dialog, publish again, be refused a second time, and remove. The setup makes
 * three servers and renders the followers list, the dialogs and the toasts side by side, since the
 * test reads its results from all of them. Steps build on each other, so their order can't be
 * changed.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { as, makeTrouble, serverUrl, signUp } from '../../../../tests/pages.ts';
import type { Channel, Invite, Message, Server, ServerPayload, Session } from '../../../domain/records.ts';
import { apiConfig, communityApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { openDialog } from '../../core/stores/index.ts';
import { publishAnnouncement } from '../../messaging/announcements/publish.ts';
import { ToastHost } from '../../shell/kit/index.ts';
import '../../shell/theme/theme.css';
import { CommunityDialogs } from '../CommunityDialogs.tsx';
import { FollowedSection } from './FollowedSection.tsx';
import { FollowersSection } from './FollowersSection.tsx';

// Set while the module loads, so that it is in place before the first sign-in calls the API.
apiConfig.baseUrl = serverUrl;

let me: Session;
let news: Channel;
let target: Channel;
let foreign: Server;

/**
 * Makes a server and reads it again, because the channels come with the second answer. The
 * template has to contain a text channel.
 */
const makeServer = async (owner: Session, name: string) => {
  const server = (await as(owner.token, 'POST /api/servers', { name, template: 'blank' })) as Server;
  const { channels } = (await as(owner.token, `GET /api/servers/${server.id}`)) as ServerPayload;
  return { server, text: channels.find(({ kind }) => kind === 'text')! };
};

beforeEach(async () => {
  me = await signUp('ali');
  const friend = await signUp('ece');
  const source = await makeServer(me, 'Kaynak');
  news = (await as(me.token, `POST /api/servers/${source.server.id}/channels`, {
    kind: 'announcement',
    name: 'duyurular',
  })) as Channel;
  // Ali owns Kaynak and Hedef and merely joins Yabancı, which gives the dialog one server where
  // following is possible and one where it is refused.
  ({ text: target } = await makeServer(me, 'Hedef'));
  ({ server: foreign } = await makeServer(friend, 'Yabancı'));
  const { code } = (await as(friend.token, `POST /api/servers/${foreign.id}/invites`, {})) as Invite;
  await as(me.token, `POST /api/invites/${code}`);
  await ClientStore.getState().signIn(me.token, me.user);
  // Waits for all three servers, because the dialog picks its first choice from this list when it
  // mounts.
  await expect.poll(() => ClientStore.getState().servers.length).toBeGreaterThan(2);
  render(
    <>
      <FollowersSection channel={news} />
      <CommunityDialogs />
      <ToastHost />
    </>,
  );
});

afterEach(() => {
  cleanup();
  ClientStore.getState().signOut();
});

/**
 * A select is a button named after its label and current value, such as "Sunucu: Hedef". The
 * pattern matches the label alone, so the current value needn't be known.
 */
const choose = async (label: string, option: string) => {
  await userEvent.click(screen.getByRole('button', { name: new RegExp(`^${label}:`) }));
  await userEvent.click(await screen.findByRole('menuitemradio', { name: option }));
};
/**
 * The message is posted directly, but published through the app's own function, which is what
 * brings up the toasts.
 */
const publish = async (content: string) => {
  const path = `POST /api/channels/${news.id}/messages`;
  await publishAnnouncement((await as(me.token, path, { content })) as Message);
};

test('a channel follows, gets what is published, and stops', async () => {
  await screen.findByText('Henüz takip eden kanal yok.');
  await publish('Kimse duymadı');
  await screen.findByText('Henüz takip eden kanal yok; takip edenler bundan sonrakileri alır.');

  await userEvent.click(screen.getByRole('button', { name: 'Bir kanala bağla' }));
  await screen.findByRole('dialog', { name: 'Duyuruları takip et' });
  const follow = () => screen.getByRole<HTMLButtonElement>('button', { name: 'Takip et' });
  await choose('Sunucu', foreign.name);
  await screen.findByText('Bu sunucuda kanalları yönetme yetkin yok; başka bir sunucu seç.');
  expect(follow().disabled).toBe(true);
  await choose('Sunucu', 'Hedef');
  // The channel select takes the place of the obstacle text once Hedef is loaded, so finding it
  // means that the follow button can be pressed.
  await screen.findByRole('button', { name: `Kanal: #${target.name}` });
  await userEvent.click(follow());
  await screen.findByText('#duyurular takip ediliyor');

  // The row's accessible name holds both server and channel, so this finds the row of that very
  // link.
  const remove = { name: `Hedef #${target.name}: takibi kaldır` };
  await screen.findByRole('button', remove);
  await publish('Cuma 21.30');
  await screen.findByText('Duyuru 1 kanala yayınlandı');
  const [copy] = (await as(me.token, `GET /api/channels/${target.id}/messages?limit=1`)) as Message[];
  expect(copy).toMatchObject({ content: 'Cuma 21.30', crosspost: { server_name: 'Kaynak' } });

  // Once more is refused, in the dialog.
  openDialog({ kind: 'follow', serverId: news.server_id, channel: news });
  await screen.findByRole('dialog', { name: 'Duyuruları takip et' });
  await choose('Sunucu', 'Hedef');
  await screen.findByRole('button', { name: `Kanal: #${target.name}` });
  await userEvent.click(follow());
  expect((await screen.findByRole('alert')).textContent).toMatch(/zaten takip ediyor/);
  // The list that the closed dialog lets load still has what is removed meanwhile.
  const answer = await makeTrouble(me, {
    on: `GET /api/channels/${news.id}/followers`,
    hold: true,
    times: 1,
  });
  // Closing the dialog changes the version in FollowersSection, which starts the request that is
  // held here. Removing the link while it waits makes useFollowLinks drop its answer and ask
  // again.
  await userEvent.keyboard('{Escape}');
  await answer.met();

  await userEvent.click(await screen.findByRole('button', remove));
  await screen.findByText('Henüz takip eden kanal yok.');
  await answer.end();
  // One more round trip gives the released answer time to arrive. The list must still be empty
  // after it.
  await communityApi.followers(news.id);
  await screen.findByText('Henüz takip eden kanal yok.');
  const followed = render(<FollowedSection channel={target} />);
  expect(followed.container.textContent).toBe('');
});
