/*
 * Shows the bots among a server's members, offers the user's own bots that aren't there yet, and
 * takes others by id. The member list in ClientStore is what everything hangs on: it gives the
 * rows, and isHere, made from it, filters the user's own bots and is handed to AddBotById. Adding
 * and removing go through restApi and change no list here, so rows move only when the stored
 * members change. Removing asks for confirmation first.
 */
import { Bot, Compass, Plus } from 'lucide-react';
import { type ReactNode, useEffect, useMemo, useState } from 'react';
import { hasPermission, PERMISSIONS } from '../../../domain/permissions.ts';
import type { BotListing, Id, Member, Role, User } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore, useOnlineUserIds } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, type AvatarProps, BotTag, Button, toast, useSubmit } from '../../shell/kit/index.ts';
import { mayActOn } from '../../shell/menus/member-roles.ts';
import { SettingsGroup, SettingsHeader } from '../../shell/settings-frame/index.ts';
import type { ServerPageProps } from '../server-settings/server-page-props.ts';
import { AddBotById } from './AddBotById.tsx';

/**
 * One shared array, so that the selector returns the same reference while the server's details
 * aren't loaded. A new [] on each call would look like a change and make the memo below run again.
 */
const NOBODY: Member[] = [];
const NO_ROLES: Role[] = [];

/** The bots of a server, and adding others. */
export function ServerBotsPage({ server, access }: ServerPageProps) {
  const members = ClientStore(({ details }) => details[server.id]?.members ?? NOBODY);
  const bots = useMemo(() => members.filter(({ user }) => user.bot), [members]);
  const online = useOnlineUserIds(bots);
  // Reads the current bots on each render, so a bot that has just joined leaves the user's own
  // list and shows up in the upper one.
  const isHere = (id: Id) => bots.some(({ user }) => user.id === id);
  const mine = useOwnBots().filter(({ id }) => !isHere(id));
  const roles = ClientStore(({ details }) => details[server.id]?.roles ?? NO_ROLES);
  const meId = ClientStore(({ me }) => me?.id ?? '');
  // Both conditions must hold: the right to kick at all, and mayActOn for this particular bot
  // given the roles and who is asking. Having KICK_MEMBERS alone doesn't bring up the button.
  const mayRemove = (bot: Member) =>
    hasPermission(access, PERMISSIONS.KICK_MEMBERS) && mayActOn(server, access, roles, bot, meId);
  const { openServerSettings, closeServerSettings, openSettings } = uiStore.getState();

  return (
    <>
      <SettingsHeader
        hint={translate(
          "Botlar mesaj gönderir, olayları dinler; Müzik botu gibi olanlar ses kanalına katılıp çalar. Hazır botları dizinden, kendi botunu Kullanıcı ayarları → Botlarım'dan eklersin.",
        )}
        action={
          <Button variant="secondary" size="sm" onClick={() => openServerSettings(server.id, 'directory')}>
            <Compass size={16} aria-hidden />
            {translate('Botları keşfet')}
          </Button>
        }
      >
        {translate('Botlar')}
      </SettingsHeader>
      <SettingsGroup title={translate('Bu sunucudaki botlar')}>
        {bots.length ? (
          <ul className="mt-2">
            {bots.map((bot) => {
              // Presence decides both the avatar's status and the note beside the name; rows of
              // the user's own bots further down pass neither.
              const isOnline = online.has(bot.user.id);
              return (
                <BotRow
                  key={bot.user.id}
                  bot={bot.user}
                  status={isOnline ? 'online' : 'offline'}
                  note={isOnline ? translate('Bağlı') : translate('Bağlı değil')}
                >
                  {mayRemove(bot) && (
                    <Button variant="quiet-danger" size="sm" onClick={() => askToRemove(server.id, bot.user)}>
                      {translate('Çıkar')}
                    </Button>
                  )}
                </BotRow>
              );
            })}
          </ul>
        ) : (
          <p className="mt-3 text-muted">{translate('Bu sunucuda henüz bot yok.')}</p>
        )}
      </SettingsGroup>
      {mine.length > 0 && (
        <SettingsGroup title={translate('Botlarım')}>
          <ul className="mt-2">
            {mine.map((bot) => (
              <BotRow key={bot.id} bot={bot}>
                <AddButton serverId={server.id} bot={bot} />
              </BotRow>
            ))}
          </ul>
        </SettingsGroup>
      )}
      <SettingsGroup title={translate('Kimlikle bot ekle')}>
        <AddBotById serverId={server.id} isHere={isHere} />
      </SettingsGroup>
      <Button
        variant="ghost"
        size="sm"
        onClick={() => {
          // The server settings are closed first, so that the user settings don't open while this
          // screen is still up.
          closeServerSettings();
          openSettings('bots');
        }}
      >
        <Bot size={16} aria-hidden />
        {translate('Botlarımı yönet')}
      </Button>
    </>
  );
}

/** None until they are loaded, and none when that fails: they only save looking for an id. */
function useOwnBots(): User[] {
  // Starts empty, so the group of own bots is left out until the request is answered.
  const [own, setOwn] = useState<readonly BotListing[]>([]);
  useEffect(() => {
    // The empty second handler takes the rejection, which would otherwise go unhandled; the list
    // then stays empty and the rest of the page works as before.
    restApi.bots().then(setOwn, () => {});
  }, []);
  return own.map(({ bot }) => bot);
}

interface BotRowProps extends Pick<AvatarProps, 'status'> {
  bot: User;
  note?: string;
  children: ReactNode;
}

const BotRow = ({ bot, status, note, children }: BotRowProps) => (
  <li className="flex min-h-13 items-center gap-3 border-t border-line first:border-0">
    <Avatar user={bot} size={32} status={status} />
    <strong className="truncate font-medium">{bot.display_name}</strong>
    <BotTag />
    <span className="min-w-0 flex-1 truncate text-meta text-muted">{note}</span>
    {children}
  </li>
);

/**
 * Each row has its own useSubmit, so only the button that was pressed shows as busy. The success
 * toast comes after the request is fulfilled; a rejection skips it.
 */
function AddButton({ serverId, bot }: { serverId: Id; bot: User }) {
  const { isBusy, submit } = useSubmit(async () => {
    await restApi.addBot(serverId, bot.id);
    toast.success(translate('Bot sunucuya eklendi'));
  }, translate('Bot eklenemedi.'));
  return (
    <Button variant="secondary" size="sm" busy={isBusy} onClick={submit}>
      <Plus size={16} aria-hidden />
      {translate('Ekle')}
    </Button>
  );
}

/**
 * Nothing is removed by calling this: it only puts the question, and the request is made when run
 * is called.
 */
function askToRemove(serverId: Id, { id, display_name: name }: User): void {
  uiStore.getState().ask({
    title: translate('{name} çıkarılsın mı?', { name }),
    body: translate('Bot bu sunucudan çıkar; mesajları kalır. Yeniden ekleyebilirsin.'),
    action: translate('Çıkar'),
    underWay: translate('Çıkarılıyor…'),
    danger: true,
    // A bot is a member like others here, so it leaves by the same kick call, with its user id.
    run: () => restApi.kick(serverId, id),
  });
}
