import { expect, test } from 'vitest';
import { MUTE_FOREVER } from '../../core/notices/index.ts';
import { dm } from '../../core/store/records-for-tests.ts';
import { inboxUnreadChannels } from './unread-channels.ts';

const serverOf = (server_id: string, fields: object = {}) => ({ server_id, name: 'kanal', ...fields });

/** Two servers in this order, with one channel of each sort. */
const knownChannels = {
  genel: serverOf('masa'),
  medya: serverOf('masa'),
  oda: serverOf('masa', { voice: true }),
  yardım: serverOf('masa', { isForum: true }),
  gönderi: serverOf('masa', { post: true, forum: 'yardım' }),
  film: serverOf('kulüp'),
};

test.each<[string, { unread?: string[]; mentions?: object; muted?: string[]; expected: string[] }]>([
  [
    'what calls me comes first, then the order of the rail',
    { unread: ['film', 'medya', 'genel'], mentions: { genel: 2 }, expected: ['genel', 'medya', 'film'] },
  ],
  ['voice channels and conversations have other places', { unread: ['oda', 'sohbet'], expected: [] }],
  [
    'a muted channel or server shows only when it calls me',
    { unread: ['genel', 'film'], mentions: { medya: 1 }, muted: ['masa', 'film'], expected: ['medya'] },
  ],
  [
    'a post stands in the group of its unread forum, which has its mentions',
    {
      unread: ['genel', 'gönderi', 'yardım'],
      mentions: { genel: 1, gönderi: 2 },
      expected: ['yardım', 'genel'],
    },
  ],
  ['a post of a read forum stands alone', { mentions: { gönderi: 1 }, expected: ['gönderi'] }],
  ['a post of a muted forum is muted', { unread: ['gönderi'], muted: ['yardım'], expected: [] }],
])('%s', (_, { unread = [], mentions = {}, muted = [], expected }) => {
  const marks = Object.fromEntries(unread.map((id) => [id, true as const]));
  const mutes = Object.fromEntries(muted.map((id) => [id, MUTE_FOREVER]));
  const muteOfMasa = { masa: { mutedUntil: mutes.masa ?? null } };
  const state = { unread: marks, mentions: mentions as Record<string, number>, knownChannels };
  expect(
    inboxUnreadChannels(
      { ...state, dms: { sohbet: dm('sohbet') } },
      { servers: muteOfMasa, channels: mutes },
      ['masa', 'kulüp'],
    ),
  ).toEqual(expected);
});
