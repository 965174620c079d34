/*
 * Shows the page of one bot, from its header and one-time token down to renewal and deletion. The
 * bot's listing belongs to the parent: changes go up through `onChange` and come back as a new
 * `info`. The servers are held here by `useBotServers` and shared by the header, the quick start
 * and the server list, so an addition made in one shows in the others. Renewing and deleting first
 * go through a question in `uiStore`, and the request is sent from its `run`.
 */
import { ArrowLeft, KeyRound, Trash2 } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import type { BotListing, BotServerEntry, Id } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate, translateRich } from '../../core/translate.ts';
import { Button, toast } from '../../shell/kit/index.ts';
import { SettingRow, SettingsGroup, SettingsSectionCard } from '../../shell/settings-frame/index.ts';
import { BotApiReference } from './BotApiReference.tsx';
import { BotDirectorySettings } from './BotDirectorySettings.tsx';
import { BotHeader } from './BotHeader.tsx';
import { BotQuickStart } from './BotQuickStart.tsx';
import { BotServerList } from './BotServerList.tsx';
import { OneTimeTokenPanel } from './OneTimeTokenPanel.tsx';

interface Props {
  info: BotListing;
  /** Only just made: it can be read once. */
  token: string | null;
  /**
   * Hands up a renewed token. The parent stores it for this bot and passes it back as `token`.
   */
  onToken(token: string): void;
  /**
   * The parent lays these fields over the listing it has, so the changed ones are enough.
   */
  onChange(fields: Partial<BotListing>): void;
  onBack(): void;
  /**
   * Comes after the server has deleted the bot. The parent then drops the listing and closes this
   * page.
   */
  onDeleted(): void;
}

export function BotDetail({ info, token, onToken, onChange, onBack, onDeleted }: Props) {
  const { id, display_name: name } = info.bot;
  // `servers` is null until the first answer. The quick start takes null and an empty list alike
  // as "in no server", while the server list shows a skeleton for null.
  const { servers, add, remove } = useBotServers(id, onChange);

  return (
    <>
      <button type="button" className="bot-back" onClick={onBack}>
        <ArrowLeft size={16} aria-hidden />
        {translate('Botlarım')}
      </button>
      <BotHeader info={info} servers={servers} onChange={onChange} onAdded={add} />
      {token !== null && <OneTimeTokenPanel token={token} />}
      <BotQuickStart token={token} online={info.online} inServer={Boolean(servers?.length)} />
      <SettingsGroup title={translate('Sunucular')}>
        <BotServerList info={info} servers={servers} onAdded={add} onRemoved={remove} />
      </SettingsGroup>
      <SettingsGroup title={translate('Dizin')}>
        <BotDirectorySettings info={info} onChange={onChange} />
      </SettingsGroup>
      <SettingsGroup
        title="API"
        hint={translateRich('Botun gelen her olayı (ör. {event}) canlı akıştan alır, REST ile yanıt verir.', {
          event: <code>message_create</code>,
        })}
      >
        <BotApiReference />
      </SettingsGroup>
      <SettingsGroup title={translate('Jeton')}>
        <SettingRow
          title={null}
          hint={translate(
            'Jeton botun şifresidir; KORVA onu yalnızca bir kez gösterir. Kaybettiysen ya da başkası gördüyse yenile: eskisi hemen geçersiz olur, çalışan bot bağlantısı kapanır.',
          )}
          control={
            <Button variant="secondary" size="sm" onClick={askToRenew}>
              <KeyRound size={16} aria-hidden />
              {translate('Jetonu yenile')}
            </Button>
          }
        />
      </SettingsGroup>
      <SettingsSectionCard danger title={translate('Tehlikeli bölge')}>
        <SettingRow
          title={translate('Botu sil')}
          hint={deletionText()}
          control={
            <Button variant="danger" size="sm" onClick={askToDelete}>
              <Trash2 size={16} aria-hidden />
              {translate('Botu sil')}
            </Button>
          }
        />
      </SettingsSectionCard>
    </>
  );

  function askToRenew(): void {
    uiStore.getState().ask({
      title: translate('Jeton yenilensin mi?'),
      body: translate(
        'Eski jeton hemen geçersiz olur ve botun açık bağlantısı kapanır. Botu yeni jetonla yeniden başlatman gerekir.',
      ),
      action: translate('Jetonu yenile'),
      underWay: translate('Yenileniyor…'),
      danger: true,
      async run() {
        // The new token goes up as soon as it arrives, which puts it into the one-time panel and
        // the start command. A rejected request skips this and the next step, so nothing on the
        // page changes.
        onToken((await restApi.resetBotToken(id)).token);
        // Renewal closes the bot's connection, so it is set offline here instead of standing as
        // online until the next poll.
        onChange({ online: false });
      },
    });
  }

  function askToDelete(): void {
    uiStore.getState().ask({
      title: translate('{name} silinsin mi?', { name }),
      body: deletionText(),
      action: translate('Botu sil'),
      underWay: translate('Siliniyor…'),
      danger: true,
      async run() {
        // The toast and `onDeleted` wait for the request: if it rejects, the bot stays in the list
        // and its page stays open.
        await restApi.deleteBot(id);
        toast(translate('{name} silindi', { name }));
        onDeleted();
      },
    });
  }
}

/** Where the bot is. Only this page changes that while it is open. */
function useBotServers(id: Id, onChange: Props['onChange']) {
  // Null means not loaded yet. An empty list means no servers, or a load that failed.
  const [servers, setServers] = useState<readonly BotServerEntry[] | null>(null);
  /** The `servers` of now, for an answer that comes after another one has changed them. */
  const newest = useRef<readonly BotServerEntry[]>([]);
  // The ref and the state are written together. The ref can be read at once, the state only from
  // the next render on.
  const show = (next: readonly BotServerEntry[]) => {
    newest.current = next;
    setServers(next);
  };
  useEffect(() => {
    // The first load goes through `show`, not `change`, so the parent's `server_count` is left as
    // it is. That matters on failure: the empty list only ends the skeleton and must not report a
    // count of 0.
    restApi.botServers(id).then(show, (error: unknown) => {
      toast.error(apiErrorText(error, translate('Sunucular yüklenemedi.')));
      show([]);
    });
  }, [id]);
  // For additions and removals made here: the parent's count follows the list, so adding to two
  // servers reports 3.
  const change = (next: readonly BotServerEntry[]) => {
    show(next);
    onChange({ server_count: next.length });
  };
  return {
    servers,
    // Builds on the ref, so two answers that come before a render don't overwrite each other. From
    // [A], adding B and then C gives [C, B, A]. Built on the rendered `servers`, the second would
    // give [C, A].
    add: (server: BotServerEntry) => change([server, ...newest.current]),
    remove: (serverId: Id) => change(newest.current.filter((server) => server.id !== serverId)),
  };
}

/**
 * A function, so the translation is looked up at each call and not once on module load. The
 * settings row and the question share it and can't drift apart.
 */
const deletionText = () =>
  translate(
    'Bot bütün sunuculardan çıkar ve jetonu geçersiz olur. Eski mesajları “Silinmiş bot” adıyla kalır. Bu geri alınamaz.',
  );
