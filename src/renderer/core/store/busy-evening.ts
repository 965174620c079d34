/** The half of `bench/store.ts` that runs in the page. */
import { createElement, type FunctionComponent } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import type { GatewayFrame, ServerFrames } from '../../../domain/frames.ts';
import type { Channel, Id, Member, Message } from '../../../domain/records.ts';
import { composerStore } from '../stores/composer-store.ts';
import { findMember } from './indexes.ts';
import { announceChanges } from './client-store.ts';
import { knownChannelEntry } from './events/servers.ts';
import { receive } from './handle.ts';
import {
  ClientStore,
  EMPTY_MESSAGE_WINDOW,
  useActivity,
  useListening,
  useOnlineUserIds,
  usePresence,
  useVoiceChannelMembers,
} from './index.ts';
import { channel, member, message, server, user, voiceState } from './records-for-tests.ts';

/**
 * Together 5000 people, each in one server only, and 150 channels.
 */
const SERVERS = 5;
const MEMBERS = 1000;
const CHANNELS = 30;
/** Nearly all that happens is done by few people in few channels. */
const ACTIVE_MEMBERS = 300;
/**
 * Every fifth person, so 1000 are online. The active ones are the first 300 of these and therefore
 * all belong to the first two servers.
 */
const ONLINE_EVERY = 5;
const BUSY_CHANNELS = 30;
/**
 * A thousand pictures in a round. Each round applies the same frames again, to the state that the
 * round before has left.
 */
const FRAMES = 10_000;
const ROUNDS = 20;
/** Views look at the state once for each picture that is drawn. So many frames come meanwhile. */
const FRAMES_A_PICTURE = 10;
const SHOWN_MEMBERS = 25;

// Makes it callable from outside the page's modules.
Object.assign(window, { measure });

/**
 * Fills the store, mounts the views and times the rounds; then, without views, counts how often
 * messages elsewhere touch the open channel's list.
 */
function measure(): Record<string, number> {
  const { texts, open } = fillStore();
  const views = createRoot(document.body);
  flushSync(() => views.render(createElement(Views, { open })));
  let changesOfOpenChannel = 0;
  ClientStore.subscribe((state, before) => {
    // Compared by identity: a new array or window counts even if its content is the same.
    if (state.messages[open] !== before.messages[open]) changesOfOpenChannel += 1;
  });

  const ratios = Array.from({ length: ROUNDS }, () => applyingToParsing(texts));

  views.unmount();
  announceChanges();
  // The timed rounds have raised it too, by messages and reactions in the open channel.
  changesOfOpenChannel = 0;
  // Searched in the raw text, so a frame that names the open channel anywhere is left out.
  const elsewhere = texts.filter((text) => text.includes('"message_create"') && !text.includes(open));
  for (const text of elsewhere.slice(0, 100)) ClientStore.getState().handle(JSON.parse(text) as GatewayFrame);
  return {
    'applying 10,000 frames, ten a picture / parsing them (at most 4)': median(ratios),
    'message lists changed by 100 messages elsewhere (aim: 0)': changesOfOpenChannel,
  };
}

/**
 * Both are timed in the same run, a picture at a time: parsing costs more between other work than alone, and that
 * isn't the store's doing.
 */
function applyingToParsing(texts: readonly string[]): number {
  // Sums over all pictures, so that a single slow one weighs only as much as the time it took. A
  // result of 2 means that applying took twice as long as parsing.
  let parsing = 0;
  let applying = 0;
  for (let place = 0; place < texts.length; place += FRAMES_A_PICTURE) {
    const start = performance.now();
    const frames = texts
      .slice(place, place + FRAMES_A_PICTURE)
      .map((text) => JSON.parse(text) as GatewayFrame);
    const parsed = performance.now();
    frames.forEach(receive);
    // Makes React render the changes now, so that the views' work falls within the measured time.
    flushSync(announceChanges);
    parsing += parsed - start;
    applying += performance.now() - parsed;
  }
  return applying / parsing;
}

/** What a page with one channel open follows in the store. Nothing is drawn: that is not the store's doing. */
const Views: FunctionComponent<{ open: Id }> = ({ open }) => {
  // Read without subscribing: this component doesn't follow the store, only its children do, each
  // with subscriptions of its own.
  const { currentServerId, details, messages } = ClientStore.getState();
  const { channels, members } = details[currentServerId!]!;
  const follow = <Props extends object>(View: FunctionComponent<Props>, all: readonly Props[]) =>
    all.map((props, key) => createElement(View, { ...props, key }));
  return [
    ...follow(ChannelView, channels),
    ...follow(
      VoiceView,
      channels.filter(({ kind }) => kind === 'voice'),
    ),
    ...follow(PersonView, members.slice(0, SHOWN_MEMBERS)),
    ...follow(RowView, messages[open]!.items),
    ...follow(ListView, [{ channelId: open, members }]),
  ];
};

const ChannelView = ({ id }: Channel) => {
  // Selects the value of one channel, so a change in another one runs the selector but doesn't
  // render this view.
  ClientStore(({ unread }) => unread[id]);
  ClientStore(({ mentions }) => mentions[id]);
  return null;
};

const VoiceView = (channel: Channel) => {
  useVoiceChannelMembers(channel);
  return null;
};

const PersonView = ({ user }: Member) => {
  usePresence(user.id);
  useActivity(user.id);
  useListening(user.id);
  return null;
};

const RowView = ({ id }: Message) => {
  ClientStore(({ me }) => me?.id);
  // Selects a yes or no rather than the id, so that only the rows whose answer changes are
  // rendered again.
  composerStore(({ editing }) => editing === id);
  return null;
};

const ListView = ({ channelId, members }: { channelId: Id; members: readonly Member[] }) => {
  ClientStore((state) => state.messages[channelId]);
  useOnlineUserIds(members);
  return null;
};

/**
 * With 20 rounds this is the value at index 10, the upper of the two in the middle. The given list
 * stays unsorted.
 */
const median = (values: number[]): number => values.toSorted((a, b) => a - b)[values.length >> 1]!;

// The same numbers on every run.
let seed = 7;
const random = (below: number): number => {
  // The product stays below 2^53 and is therefore exact. The seed never becomes 0, where it would
  // stay: the modulus is prime, and neither factor is a multiple of it. Each draw moves the seed
  // on, so one more or one less changes everything drawn after it.
  seed = (seed * 48_271) % 2_147_483_647;
  return seed % below;
};
/**
 * The list must not be empty.
 */
const pick = <T>(list: readonly T[]): T => list[random(list.length)]!;
/**
 * Every zero becomes a random hex digit, while the 7, the 8 and the dashes stay in place.
 */
const newId = (): Id => '00000000-0000-7000-8000-000000000000'.replace(/0/g, () => random(16).toString(16));
const many = <T>(count: number, make: (place: number) => T): T[] =>
  Array.from({ length: count }, (_, place) => make(place));

/** Five servers with one channel open, and what happens in them. */
function fillStore(): { texts: string[]; open: Id } {
  const people = many(SERVERS * MEMBERS, (place) =>
    user(newId(), { username: `kisi${place}`, display_name: `Kişi ${place}`, avatar: newId() }),
  );
  const servers = many(SERVERS, (place) => ({
    ...server(newId()),
    members: people.slice(place * MEMBERS, (place + 1) * MEMBERS).map((one) => member(one.id, { user: one })),
  }));
  // Positions 0, 5, 10 and so on are voice channels: 6 in each server, beside 24 for text.
  const channels = servers.flatMap(({ id }) =>
    many(CHANNELS, (position) =>
      channel(newId(), { server_id: id, position, kind: position % 5 ? 'text' : 'voice' }),
    ),
  );
  const texts = channels.filter(({ kind }) => kind === 'text');
  const voice = channels.filter(({ kind }) => kind === 'voice');
  const open = texts[0]!;
  // The text begins at 0 to 19 and ends at 20 or later, so it is never empty. One message in four,
  // on average, is a reply.
  const write = (channel_id: Id, author = pick(people)) =>
    message(newId(), {
      channel_id,
      author,
      content: 'Bu akşam oynuyor muyuz, yoksa yarına mı kaldı? '.slice(random(20), 20 + random(30)),
      reply_to: random(4)
        ? null
        : { id: newId(), author: pick(people), content: 'Olur!', has_attachments: false },
      reactions: [],
    });
  const items = many(200, () => write(open.id));

  const online = people.filter((_, place) => place % ONLINE_EVERY === 0);

  // Set directly instead of through frames, so the store already has its full size before anything
  // is timed.
  ClientStore.setState({
    me: people[0]!,
    servers,
    details: Object.fromEntries(
      servers.map(({ id, members }) => [
        id,
        {
          channels: channels.filter(({ server_id }) => server_id === id),
          categories: [],
          members,
          roles: [],
        },
      ]),
    ),
    knownChannels: Object.fromEntries(channels.map((one) => [one.id, knownChannelEntry(one)])),
    presence: Object.fromEntries(online.map(({ id }) => [id, { status: 'online', custom_status: null }])),
    currentServerId: open.server_id,
    lastChannel: { [open.server_id]: open.id },
    messages: { [open.id]: { ...EMPTY_MESSAGE_WINDOW, loaded: true, items } },
  });

  const active = online.slice(0, ACTIVE_MEMBERS);
  const busy = many(BUSY_CHANNELS, () => pick(texts).id);
  // Each active person keeps to one channel for writing and typing. `busy` may hold a channel more
  // than once, as it is drawn with repetition.
  const homes = new Map(active.map(({ id }) => [id, pick(busy)]));
  const recent = () => pick(items.slice(-30));
  /** How many of a thousand frames, and what they carry. */
  const kinds: { [T in keyof ServerFrames]?: [count: number, make: () => ServerFrames[T]] } = {
    message_create: [
      350,
      () => {
        const author = pick(active);
        return write(homes.get(author.id)!, author);
      },
    ],
    typing_start: [
      150,
      () => {
        const { id } = pick(active);
        return { channel_id: homes.get(id)!, user_id: id };
      },
    ],
    presence_update: [
      150,
      () => ({
        user_id: pick(active).id,
        online: random(2) > 0,
        status: pick(['online', 'idle', 'offline']),
        custom_status: null,
      }),
    ],
    voice_state_update: [
      100,
      () => {
        // Looks for the server the person is a member of and takes only its voice channels; about
        // half of the frames leave voice instead.
        const { id: userId } = pick(active);
        // Nobody is in two places.
        const server_id = servers.find(({ members }) => findMember(members, userId))!.id;
        const here = voice.filter((one) => one.server_id === server_id);
        return voiceState(userId, { server_id, channel_id: random(2) ? pick(here).id : null });
      },
    ],
    reaction_add: [
      100,
      () => ({ channel_id: open.id, message_id: recent().id, emoji: '👍', user_id: pick(active).id }),
    ],
    activity_update: [
      60,
      () => ({
        user_id: pick(active).id,
        activity: random(2) ? { name: 'Satranç', started_at: '2025-01-31T09:05:00.000Z', icon: null } : null,
      }),
    ],
    message_update: [50, () => ({ ...recent(), edited_at: '2025-01-31T09:05:00.000Z' })],
    read_state: [
      38,
      () => ({
        channel_id: pick(channels).id,
        last_read_id: newId(),
        last_read_at: '2025-01-31T09:05:00.000Z',
        unread_count: 0,
        mention_count: 0,
      }),
    ],
    member_update: [2, () => ({ server_id: pick(servers).id, user_id: pick(active).id, roles: [] })],
  };
  // The counts add up to 1000, and each kind gets as many places as its count. An even draw then
  // follows the shares: 350 places make about 3500 of the 10,000 frames new messages.
  const wheel = Object.entries(kinds).flatMap(([t, [count, make]]) => many(count, () => ({ t, make })));
  const frames = many(FRAMES, () => {
    const { t, make } = pick(wheel);
    // Turned into text beforehand, so that the making isn't timed and parsing has the same input
    // in every round.
    return JSON.stringify({ t, d: make() });
  });
  return { texts: frames, open: open.id };
}
