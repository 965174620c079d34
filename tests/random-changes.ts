/** People who change everything that they can, at random: the same changes for the same seed. */
import { once } from 'node:events';
import { WebSocket } from 'ws';
import type { ClientFrame } from '../src/domain/frames.ts';
import { PERMISSIONS } from '../src/domain/permissions.ts';
import type {
  Category,
  Channel,
  DmChannel,
  ForumPost,
  Id,
  Invite,
  Me,
  Message,
  Role,
  Server,
  ServerPayload,
  Session,
} from '../src/domain/records.ts';

/** What can be shown: a channel of a server, or a conversation. */
export interface Place {
  serverId: Id | null;
  channelId: Id;
}

interface People {
  /** Whose pages are watched. */
  me: Session;
  /**
   * One change more. Some are refused: nobody here knows what is allowed. Those of my rights can be left out: after
   * them pages load the server again, which would mend what they had missed.
   */
  change: (withRights?: boolean) => Promise<void>;
  /** To be called when the server has started again. */
  serverStarted: () => void;
  somewhere: () => Place;
  /** Some of what I see by now. */
  placesInSight: () => Promise<Place[]>;
}

type Request = [who: Session, words: string, body?: object, take?: (answer: never) => void];
/** Told over the gateway, or the end of the connection to it. */
type Saying = [who: Session, frame: ClientFrame | null];

export async function randomPeople(url: string, seed: number): Promise<People> {
  const random = (below: number): number => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed % below;
  };
  const pick = <T>(list: readonly T[]): T => list[random(list.length)]!;
  const signUp = async (username: string) =>
    (await ask<Session>(url, null, 'POST /api/auth/register', { username, password: 'uzun bir şifre' }))!;

  // The first one finds a server and owns it.
  const owner = await signUp('ayse');
  const people = [owner, ...(await Promise.all(['can', 'deniz', 'ben'].map(signUp)))];
  const me = people.at(-1)!;
  const home = (await ask<Me>(url, owner, 'GET /api/me'))!.servers[0]!;
  const club = (await ask<Server>(url, owner, 'POST /api/servers', {
    name: 'Kulüp',
    template: 'community',
  }))!;
  const { code } = (await ask<Invite>(url, owner, `POST /api/servers/${club.id}/invites`, {}))!;
  for (const one of people) await ask(url, one, `POST /api/invites/${code}`);

  const channels: Channel[] = [];
  const categories: Category[] = [];
  const roles: { id: Id; server_id: Id }[] = [];
  const dms: DmChannel[] = [];
  const messages: Message[] = [];
  const polls: Id[] = [];
  const posts: ForumPost[] = [];
  for (const { id: server_id } of [home, club]) {
    // Who joins isn't greeted: all messages shall be known here.
    await ask(url, owner, `PATCH /api/servers/${server_id}`, { system_channel_id: null });
    const loaded = (await ask<ServerPayload>(url, owner, `GET /api/servers/${server_id}`))!;
    channels.push(...loaded.channels);
    categories.push(...loaded.categories!);
    roles.push(...loaded.roles!.map(({ id }) => ({ id, server_id })));
  }
  for (const others of [[me], people.slice(1)]) {
    const user_ids = others.map(({ user }) => user.id);
    dms.push((await ask<DmChannel>(url, owner, 'POST /api/dms', { user_ids }))!);
  }
  for (const { id } of [channels.find(({ kind }) => kind === 'text')!, ...dms]) {
    messages.push(
      (await ask<Message>(url, owner, `POST /api/channels/${id}/messages`, { content: 'selam' }))!,
    );
  }

  let count = 0;
  const hidden = new Set<Id>();
  /** The server holds such news back, and hiding a channel and showing it at once is none. */
  const turned = new Set<Id>();
  const texts = () => channels.filter(({ kind }) => kind === 'text' || kind === 'announcement');
  const person = () => pick(people);
  const server = () => pick([home, club]).id;
  const memberOf = (serverId: Id, { user } = person()) => `/api/servers/${serverId}/members/${user.id}`;
  // Whether a message that is no more was mine or had mentioned me, only the server knows: such ones stay.
  const plain = () => messages.filter(({ content }) => !content.includes('@'));
  const message = () => pick(plain().slice(-30));
  const deletable = () =>
    pick(
      plain()
        .filter(({ author }) => author.id !== me.user.id)
        .slice(-30),
    );
  const lastIn = (id: Id) => messages.findLast(({ channel_id }) => channel_id === id)?.id;
  const reaction = () => `/api/messages/${message().id}/reactions/${encodeURIComponent(pick(['👍', '🎉']))}`;
  const denied = () => pick([0, PERMISSIONS.SEND_MESSAGES]);

  const write = (id: Id): Request => [
    person(),
    `POST /api/channels/${id}/messages`,
    { content: pick(['selam', 'tamam', '@ben bak']), reply_to_id: random(3) ? null : lastIn(id) },
    (made: Message) => messages.push(made),
  ];
  function openPost(): Request {
    const forums = channels.filter(({ kind }) => kind === 'forum');
    const body = { title: `Konu ${count}`, content: pick(['selam', '@ben bak']) };
    return [
      person(),
      `POST /api/channels/${pick(forums).id}/posts`,
      body,
      (made: ForumPost) => posts.push(made),
    ];
  }
  const answer = (): Request => (posts.length ? write(pick(posts.slice(-10)).id) : openPost());
  function askPoll(): Request {
    const poll = {
      question: `Soru ${count}`,
      options: [{ text: 'evet' }, { text: 'hayır' }],
      multi: true,
      duration: 1,
    };
    const take = (made: Message) => {
      messages.push(made);
      polls.push(made.id);
    };
    return [person(), `POST /api/channels/${pick(texts()).id}/messages`, { content: '', poll }, take];
  }
  function vote(): Request {
    if (!polls.length) return askPoll();
    const options = pick([[], [0], [1], [0, 1]]);
    return [person(), `PUT /api/messages/${pick(polls.slice(-5))}/poll/votes`, { options }];
  }
  function edit(): Request {
    const { id, author } = message();
    const who = people.find(({ user }) => user.id === author.id)!;
    return [who, `PATCH /api/messages/${id}`, { content: `düzelttim ${count}` }];
  }
  function read(): Request {
    const { channel_id } = message();
    return [me, `POST /api/channels/${channel_id}/ack`, { message_id: lastIn(channel_id) }];
  }
  function markUnread(): Request {
    const { channel_id, id } = message();
    // A stretch with messages of my own would be unread with nothing to count in it.
    const isMine = (one: Message) => one.channel_id === channel_id && one.author.id === me.user.id;
    if (messages.slice(messages.findIndex((one) => one.id === id)).some(isMine)) return read();
    return [me, `POST /api/channels/${channel_id}/unread`, { message_id: id }];
  }
  function makeRole(): Request {
    const server_id = server();
    const take = ({ id }: Role) => roles.push({ id, server_id });
    return [owner, `POST /api/servers/${server_id}/roles`, { name: `Rol ${count}` }, take];
  }
  function giveRole(): Request {
    const { id, server_id } = pick(roles);
    return [owner, `PUT ${memberOf(server_id)}/roles`, { roles: random(2) ? [id] : [] }];
  }
  function makeChannel(): Request {
    const { id: category_id, server_id } = pick(categories);
    const body = { name: `kanal${count}`, kind: pick(['text', 'text', 'voice', 'forum']), category_id };
    return [owner, `POST /api/servers/${server_id}/channels`, body, (made: Channel) => channels.push(made)];
  }
  function moveChannel(): Request {
    const { id, server_id, category_id } = pick(channels);
    const moved = { id, category_id, position: random(20) };
    return [owner, `PATCH /api/servers/${server_id}/layout`, { categories: [], channels: [moved] }];
  }
  function changeRights(place: 'channels' | 'categories'): Request {
    const { id, server_id } = pick(place === 'channels' ? channels : categories);
    const words = `PUT /api/${place}/${id}/overwrites/${server_id}`;
    return [owner, words, { kind: 'role', allow: 0, deny: denied() }];
  }
  /** Hides a channel from me, or shows it again. */
  function turn(): Request {
    const { id } = pick(channels);
    if (turned.has(id)) return write(pick(texts()).id);
    turned.add(id);
    const isHidden = hidden.has(id);
    if (isHidden) hidden.delete(id);
    else hidden.add(id);
    const body = { kind: 'member', allow: 0, deny: isHidden ? 0 : PERMISSIONS.VIEW_CHANNEL };
    return [owner, `PUT /api/channels/${id}/overwrites/${me.user.id}`, body];
  }

  /** Who isn't me comes, talks somewhere, and goes. */
  function talk(): Saying {
    const who = pick(people.slice(0, -1));
    const rooms = channels.filter(({ kind }) => kind === 'voice');
    const looks = { deafened: false, video: false, watching: null, watching_also: [] };
    return [
      who,
      pick<ClientFrame | null>([
        null,
        { t: 'voice_leave', d: {} },
        { t: 'voice_join', d: { channel_id: pick(rooms).id } },
        { t: 'voice_join', d: { channel_id: pick(rooms).id } },
        { t: 'voice_state', d: { ...looks, muted: !random(2), streaming: !random(2) } },
      ]),
    ];
  }

  const kinds: [share: number, make: () => Request | Saying][] = [
    [60, () => write(pick(texts()).id)],
    [15, () => write(pick(dms).id)],
    [5, openPost],
    [15, answer],
    [10, edit],
    [10, () => [owner, `DELETE /api/messages/${deletable().id}`]],
    [15, () => [person(), `PUT ${reaction()}`]],
    [10, () => [person(), `DELETE ${reaction()}`]],
    [5, () => [owner, `${pick(['PUT', 'DELETE'])} /api/messages/${message().id}/pin`]],
    [4, askPoll],
    [15, vote],
    [10, read],
    [3, markUnread],
    [1, () => [me, `POST /api/servers/${server()}/ack`]],

    [4, makeChannel],
    [2, moveChannel],
    [4, () => [owner, `PATCH /api/channels/${pick(channels).id}`, { topic: `Konu ${count}` }]],
    [2, () => [owner, `DELETE /api/channels/${pick(channels).id}`]],
    [3, () => [owner, `POST /api/servers/${server()}/categories`, { name: `Grup ${count}` }]],
    [2, () => [owner, `DELETE /api/categories/${pick(categories).id}`]],
    [4, () => changeRights('channels')],
    [1, () => changeRights('categories')],
    [4, turn],

    [5, () => [owner, `PATCH ${memberOf(server(), owner)}`, { nick: pick([null, 'Kaptan', 'Reis']) }]],
    [2, () => [person(), 'PATCH /api/me', { display_name: `Ad ${count}` }]],
    [6, () => [person(), `POST /api/servers/${club.id}/leave`]],
    [12, () => [person(), `POST /api/invites/${code}`]],
    [1, () => [owner, `PATCH /api/servers/${server()}`, { name: `Sunucu ${count}` }]],
    [1, () => [person(), `PATCH /api/dms/${dms[1]!.id}`, { name: `Grup ${count}` }]],
    [1, () => [owner, 'POST /api/friends', { username: 'ben' }]],
    [1, () => [me, `POST /api/friends/${owner.user.id}/accept`]],
    [1, () => [me, `DELETE /api/friends/${owner.user.id}`]],
    [20, talk],
  ];
  const rights: typeof kinds = [
    [3, makeRole],
    [5, giveRole],
    [3, () => [owner, `PATCH /api/roles/${pick(roles).id}`, { name: `Rol ${count}` }]],
    [1, () => [owner, `POST /api/roles/${pick(roles).id}/move`, { direction: 'up' }]],
    [1, () => [owner, `DELETE /api/roles/${pick(roles).id}`]],
  ];
  const wheelOf = (list: typeof kinds) =>
    list.flatMap(([share, make]) => Array.from({ length: share }, () => make));
  const [all, some] = [wheelOf([...kinds, ...rights]), wheelOf(kinds)];
  const placeOf = (one: Channel | DmChannel): Place => ({
    serverId: 'server_id' in one ? one.server_id : null,
    channelId: one.id,
  });

  return {
    me,
    async change(withRights = true) {
      count += 1;
      const made = pick(withRights ? all : some)();
      if (isSaying(made)) return say(url, ...made);
      const [who, words, body, take] = made;
      const answer = await ask(url, who, words, body);
      if (answer) take?.(answer as never);
    },
    serverStarted: () => turned.clear(),
    somewhere: () => placeOf(pick([...texts(), ...dms])),
    async placesInSight() {
      const { servers } = (await ask<Me>(url, me, 'GET /api/me'))!;
      const loaded = servers.map(({ id }) => ask<ServerPayload>(url, me, `GET /api/servers/${id}`));
      const seen = (await Promise.all(loaded)).map((one) =>
        one!.channels.filter(({ kind }) => kind === 'text'),
      );
      return [...seen.flatMap((list) => list.slice(0, 2)), dms[0]!].map(placeOf);
    },
  };
}

const isSaying = (made: Request | Saying): made is Saying => typeof made[1] !== 'string';

const lines = new Map<Id, WebSocket>();

/** Who has no connection gets one first. */
async function say(url: string, who: Session, frame: ClientFrame | null): Promise<void> {
  let line = lines.get(who.user.id);
  if (!frame) return line?.close();
  if (line?.readyState !== WebSocket.OPEN) {
    const { ticket } = (await ask<{ ticket: string }>(url, who, 'POST /api/gateway/ticket'))!;
    line = new WebSocket(`${url.replace('http', 'ws')}/api/gateway?ticket=${ticket}`);
    lines.set(who.user.id, line);
    await once(line, 'open');
  }
  line.send(JSON.stringify(frame));
}

/** Nothing when the request is refused. */
async function ask<Answer>(
  url: string,
  who: Session | null,
  words: string,
  body?: object,
): Promise<Answer | undefined> {
  const [method, path] = words.split(' ');
  const response = await fetch(url + path, {
    method,
    headers: who ? { authorization: `Bearer ${who.token}` } : {},
    body: body && JSON.stringify(body),
  });
  const text = await response.text();
  if (response.status >= 500) throw new Error(`${words}: ${response.status} ${text}`);
  return response.ok ? ((text ? JSON.parse(text) : {}) as Answer) : undefined;
}
