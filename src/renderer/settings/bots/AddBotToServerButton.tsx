/*
 * Draws a menu button that adds a bot to one of the user's servers. The menu lists the servers
 * that mayAddBotTo allows; picking one calls the API, reports the new entry through onAdded and
 * shows a toast. Where the bot already is comes in as servers and is not changed here, so the
 * owner has to take in the reported entry.
 */
import type { BotListing, BotServerEntry, Server } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { mayAddBotTo } from '../../community/bots/may-add-bot.ts';
import { AddFromMenu, type MenuItemRecord, toast, useAction } from '../../shell/kit/index.ts';
import { BotServerIcon } from './BotServerIcon.tsx';

interface Props {
  info: BotListing;
  servers: readonly BotServerEntry[] | null;
  onAdded(server: BotServerEntry): void;
}

export function AddBotToServerButton({ info: { bot, online }, servers, onAdded }: Props) {
  // If addBot throws, neither onAdded nor the success toast is reached.
  const { isBusy, run: add } = useAction(async ({ id, name, icon, icon_color }: Server) => {
    const { joined_at } = await restApi.addBot(id, bot.id);
    // joined_at comes from the answer, the rest from the server picked. A missing icon becomes
    // null, and an empty icon_color gives way to the bot's avatar color.
    onAdded({ id, name, icon: icon ?? null, icon_color: icon_color || bot.avatar_color, joined_at });
    toast.success(translate('{bot} {server} sunucusuna eklendi', { bot: bot.display_name, server: name }), {
      description: online
        ? translate('Denemek için bir metin kanalına !yardim yaz.')
        : translate('Bot çevrimdışı: yanıt vermesi için programını çalıştır.'),
    });
  }, translate('Bot eklenemedi.'));

  // Being a function, it reads the store when it is called for the items, without a subscription
  // that redraws the button.
  const items = (): MenuItemRecord[] => {
    const state = ClientStore.getState();
    const allowed = state.servers.filter((server) => mayAddBotTo(state, server));
    // Used when allowed is empty: it tells having servers, but none that takes a bot from this
    // user, from having no server.
    const nowhere = state.servers.length
      ? translate('Bot ekleyebileceğin bir sunucu yok')
      : translate('Henüz bir sunucun yok');
    return [
      { kind: 'label', label: translate('Hangi sunucuya?') },
      ...(allowed.length ? [] : [{ kind: 'label', label: nowhere } as const]),
      ...allowed.map((server) => {
        // A server that has the bot stays listed, disabled and with a hint, rather than vanishing
        // from the menu.
        const isThere = servers?.some(({ id }) => id === server.id);
        return {
          label: server.name,
          lead: <BotServerIcon server={server} size={20} />,
          hint: isThere && translate('Ekli'),
          disabled: isThere,
          onSelect: () => void add(server),
        };
      }),
    ];
  };
  return (
    // Where it is already has to be known.
    <AddFromMenu align="end" items={items} disabled={!servers} busy={isBusy}>
      {translate('Sunucuya ekle')}
    </AddFromMenu>
  );
}
