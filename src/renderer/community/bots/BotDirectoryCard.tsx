/*
 * Draws one bot of the directory as a card with its picture, number of servers, commands and a way
 * to add it. With a given server the card has a single button (AddHere); without one it has a menu
 * of servers (AddSomewhere). Both end in the same `add` action, which calls the API and then notes
 * the server in `added`. That note keeps the card right until the member lists in ClientStore
 * catch up.
 */
import { AlarmClock, BadgeCheck, Check, Dices, HandHeart, type LucideIcon, Music, Plus } from 'lucide-react';
import { useState } from 'react';
import type { DirectoryBot, Id, Server, User } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { type ClientState, ClientStore } from '../../core/store/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { translate, uiLocale } from '../../core/translate.ts';
import { AddFromMenu, Avatar, Button, toast, useAction } from '../../shell/kit/index.ts';
import { parseBotDescription } from './bot-description.ts';
import { mayAddBotTo } from './may-add-bot.ts';

/** By user name: pictures of the service's own bots. */
const OFFICIAL_BOT_ICONS: Record<string, LucideIcon> = {
  'muzik.bot': Music,
  'karsilama.bot': HandHeart,
  'hatirlatici.bot': AlarmClock,
  'eglence.bot': Dices,
};
/**
 * Limits the commands on the card; the hint after adding uses the first one.
 */
const MOST_COMMANDS = 6;

interface Props {
  info: DirectoryBot;
  /** The only one that it can be added to. */
  server?: Server;
}

export function BotDirectoryCard({ info, server }: Props) {
  const { bot, official, server_count, description } = info;
  // The fallback text goes through the parser too, so the card has a tagline even without a
  // description.
  const { tagline, commands } = parseBotDescription(description || translate('Açıklama eklenmemiş.'));
  const [added, setAdded] = useState<readonly Id[]>([]);
  // The directory's figure plus what was added from this card: 12 and two additions show 14.
  const n = server_count + added.length;

  const { isBusy, run: add } = useAction(async ({ id, name }: Server) => {
    // Awaited first, so that a failure leaves the count and the marks unchanged.
    await restApi.addBot(id, bot.id);
    setAdded((all) => [...all, id]);
    toast.success(translate('{bot}, {server} sunucusuna eklendi', { bot: bot.display_name, server: name }), {
      description:
        commands[0] && translate('Denemek için bir metin kanalına {cmd} yaz.', { cmd: commands[0] }),
    });
  }, translate('Bot eklenemedi.'));

  return (
    <li className="card">
      <div className="head">
        <BotPicture bot={bot} official={official} />
        <div className="min-w-0">
          <strong>{bot.display_name}</strong>
          {official && (
            <span className="kit-tag ml-2">
              <BadgeCheck size={12} aria-hidden />
              {translate('Resmi')}
            </span>
          )}
          <p>{translate('{count} sunucuda', { n, count: n.toLocaleString(uiLocale) })}</p>
        </div>
      </div>
      <p className="tagline">{tagline}</p>
      {commands.length > 0 && (
        <ul aria-label={translate('Komutlar')} className="commands">
          {commands.slice(0, MOST_COMMANDS).map((command) => (
            <li key={command}>
              <code>{command}</code>
            </li>
          ))}
        </ul>
      )}
      {server ? (
        <AddHere bot={bot} server={server} added={added} isBusy={isBusy} onAdd={() => void add(server)} />
      ) : (
        <AddSomewhere bot={bot} added={added} isBusy={isBusy} onAdd={(chosen) => void add(chosen)} />
      )}
    </li>
  );
}

function BotPicture({ bot, official }: Pick<DirectoryBot, 'bot' | 'official'>) {
  // Both conditions count: a bot that isn't official gets its avatar even under one of these
  // names, and the own-key check keeps a name such as "constructor" from finding an inherited
  // member.
  const Icon =
    official && Object.hasOwn(OFFICIAL_BOT_ICONS, bot.username)
      ? OFFICIAL_BOT_ICONS[bot.username]
      : undefined;
  if (!Icon) return <Avatar user={bot} size={48} />;
  return (
    <span className="tile" style={{ background: bot.avatar_color }}>
      <Icon size={24} aria-hidden />
    </span>
  );
}

interface AddProps {
  bot: User;
  /** The servers that it was added to here: their member lists may not know yet. */
  added: readonly Id[];
  /**
   * Shared by the whole card: while one addition runs, its button or menu shows as busy.
   */
  isBusy: boolean;
}

const isBotIn = ({ details }: ClientState, serverId: Id, botId: Id): boolean =>
  findMember(details[serverId]?.members, botId) !== undefined;

function AddHere({ bot, server, added, isBusy, onAdd }: AddProps & { server: Server; onAdd(): void }) {
  // The hook has to stand on the left of ||. On the right it would be skipped once `added` has the
  // server, and React needs the same hooks in each render.
  const isThere = ClientStore((state) => isBotIn(state, server.id, bot.id)) || added.includes(server.id);
  return (
    <Button variant="secondary" size="sm" disabled={isThere} busy={isBusy} onClick={onAdd}>
      {isThere ? <Check size={16} aria-hidden /> : <Plus size={16} aria-hidden />}
      {isThere ? translate('Bu sunucuda') : translate('Ekle')}
    </Button>
  );
}

function AddSomewhere({ bot, added, isBusy, onAdd }: AddProps & { onAdd(server: Server): void }) {
  // Looks only at whether there are servers at all; which of them allow adding is worked out in
  // `items`.
  const hasServers = ClientStore(({ servers }) => servers.length > 0);

  // A function, so the servers and rights are read from the store when it is called and the card
  // needn't subscribe to them.
  const items = () => {
    const state = ClientStore.getState();
    const servers = state.servers.filter((server) => mayAddBotTo(state, server));
    const title = { kind: 'label', label: translate('Hangi sunucuya?') } as const;
    // With no server to offer, the menu still says why, as a label that can't be chosen.
    if (!servers.length) {
      return [title, { kind: 'label', label: translate('Bot ekleyebileceğin bir sunucu yok') } as const];
    }
    return [
      title,
      ...servers.map((server) => {
        // Either source is enough: `added` knows of additions made here, the store of those made
        // elsewhere.
        const isThere = added.includes(server.id) || isBotIn(state, server.id, bot.id);
        const { name } = server;
        return {
          label: name,
          hint: isThere && translate('Ekli'),
          // A server that already has the bot stays in the menu with a hint; choosing it shows a
          // message and sends no request.
          onSelect: () =>
            isThere
              ? toast(translate('{bot} zaten {server} sunucusunda', { bot: bot.display_name, server: name }))
              : onAdd(server),
        };
      }),
    ];
  };

  return (
    <AddFromMenu items={items} disabled={!hasServers} busy={isBusy}>
      {translate('Sunucuya ekle')}
    </AddFromMenu>
  );
}
