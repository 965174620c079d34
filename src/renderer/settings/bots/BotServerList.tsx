/*
 * Shows the servers a bot is in and lets it be taken out of them. The list isn't kept here: it
 * comes in as `servers`, and `onAdded` and `onRemoved` report what happened so that the parent can
 * pass down a new one. An unknown list, an empty one and a filled one each have their own view.
 */
import type { BotListing, BotServerEntry, Id } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { formatDayLabel } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, Skeleton, toast } from '../../shell/kit/index.ts';
import { AddBotToServerButton } from './AddBotToServerButton.tsx';
import { BotServerIcon } from './BotServerIcon.tsx';

interface Props {
  info: BotListing;
  servers: readonly BotServerEntry[] | null;
  onAdded(server: BotServerEntry): void;
  /**
   * Called once the removal has gone through. The parent then filters this id out of its list.
   */
  onRemoved(serverId: Id): void;
}

export function BotServerList({ info, servers, onAdded, onRemoved }: Props) {
  // Has to come before the check for an empty list: null means not known yet and must not read as
  // "in no server".
  if (!servers) return <Skeleton className="mt-3 h-11" />;
  if (!servers.length) {
    return (
      <div className="mt-3 flex flex-wrap items-center gap-4">
        <p className="min-w-0 flex-[1_1_240px] text-muted">
          {translate(
            'Bot henüz hiçbir sunucuda değil. Eklemek için o sunucuda “Sunucuyu yönet” iznin olmalı.',
          )}
        </p>
        <AddBotToServerButton info={info} servers={servers} onAdded={onAdded} />
      </div>
    );
  }

  // The `id` here is the server's. The bot's is `info.bot.id`.
  const askToRemove = ({ id, name }: BotServerEntry) => {
    // Fixed at the click, so the question and the closing toast use the same names even if the bot
    // is renamed in between.
    const names = { bot: info.bot.display_name, server: name };
    uiStore.getState().ask({
      title: translate('{bot}, {server} sunucusundan çıkarılsın mı?', names),
      body: translate(
        'Bot o sunucudaki mesajları artık görmez ve yanıt veremez. Daha sonra yeniden ekleyebilirsin.',
      ),
      action: translate('Çıkar'),
      underWay: translate('Çıkarılıyor…'),
      danger: true,
      async run() {
        // If this rejects, the row stays and no toast claims a removal.
        await restApi.removeBotFromServer(info.bot.id, id);
        onRemoved(id);
        toast(translate('{bot}, {server} sunucusundan çıkarıldı', names));
      },
    });
  };
  return (
    <ul>
      {servers.map((server) => (
        <li key={server.id} className="setting-row flex-nowrap! gap-3!">
          <BotServerIcon server={server} size={32} />
          <div className="about">
            <strong className="truncate">{server.name}</strong>
            <p className="kit-hint">
              {translate('Eklendi: {date}', { date: formatDayLabel(server.joined_at) })}
            </p>
          </div>
          <Button variant="secondary" size="sm" onClick={() => askToRemove(server)}>
            {translate('Çıkar')}
          </Button>
        </li>
      ))}
    </ul>
  );
}
