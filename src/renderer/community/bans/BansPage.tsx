/*
 * Lists who is banned from a server, lets the reader search among them and lifts bans after a
 * question. BansPage owns the loaded list and the search text, and hands the matches to BanList,
 * which draws them as virtual rows. A click on a row goes up to askToLift; once the server has
 * lifted the ban, the entry is taken out of the local list without loading it again.
 */
import { Ban } from 'lucide-react';
import { useState } from 'react';
import type { BanEntry, Id } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { formatTimestamp } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, Button, EmptyState, SearchInput, toast, UserHandle } from '../../shell/kit/index.ts';
import { VirtualRows } from '../../shell/members/index.ts';
import { SettingsHeader } from '../../shell/settings-frame/index.ts';
import { findPeople } from '../members/find-people.ts';
import { useList } from '../server-settings/loading.tsx';
import type { ServerPageProps } from '../server-settings/server-page-props.ts';

/**
 * The same figure is given for each row, though real heights vary: a reason can take two lines and
 * the row wraps when it is narrow. That is why `measured` is set on the list as well.
 */
const ROW_HEIGHT = 78;

/** Who may not come back. */
export function BansPage({ server }: ServerPageProps) {
  // The list has three states here: undefined shows `missing`, an empty one shows that nobody is
  // banned, and anything else shows the search and the rows.
  const {
    list: bans,
    setList,
    missing,
  } = useList(() => restApi.bans(server.id), translate('Yasaklar yüklenemedi.'));
  const [query, setQuery] = useState('');
  // Works on the list as it is when the answer comes, not as it was at the click, so two bans
  // lifted in quick succession both disappear.
  const forget = (userId: Id) => setList((all) => all?.filter(({ user }) => user.id !== userId));

  // The heading counts all bans and not the matches: with 2 bans and a search that finds one, it
  // still says 2.
  return (
    <>
      <SettingsHeader
        hint={translate(
          'Yasaklı kişiler davetle (botlar da eklenerek) geri dönemez. Kişiye sağ tıklayıp “Yasakla” ile eklenir.',
        )}
      >
        {bans ? translate('Yasaklar ({n})', { n: bans.length }) : translate('Yasaklar')}
      </SettingsHeader>
      {!bans && missing}
      {bans?.length === 0 && (
        <EmptyState
          className="mt-6"
          icon={<Ban size={32} aria-hidden />}
          title={translate('Yasaklı kimse yok')}
        >
          {translate('Huzurlu bir sunucu. Gerekirse kişiye sağ tıklayıp yasaklayabilirsin.')}
        </EmptyState>
      )}
      {bans && bans.length > 0 && (
        <>
          <SearchInput
            size="sm"
            className="mt-5 mb-2"
            label={translate('Yasaklı ara')}
            placeholder={translate('Ad ya da kullanıcı adı ara')}
            value={query}
            onChange={setQuery}
          />
          <BanList
            bans={findPeople(bans, query)}
            onLift={(ban) => askToLift(server.id, ban, () => forget(ban.user.id))}
          />
        </>
      )}
    </>
  );
}

/**
 * The page renders this only when there are bans, so an empty list here means that the search
 * found nobody.
 */
const BanList = ({ bans, onLift }: { bans: readonly BanEntry[]; onLift(ban: BanEntry): void }) =>
  bans.length ? (
    <VirtualRows within=".settings-page" items={bans} keyOf={userIdOf} heightOf={() => ROW_HEIGHT} measured>
      {(ban) => <BanRow ban={ban} onLift={() => onLift(ban)} />}
    </VirtualRows>
  ) : (
    <p className="py-4 text-muted">{translate('Eşleşen yasaklı yok.')}</p>
  );

/**
 * The user's id identifies a ban, both as the row key and when `forget` removes it.
 */
const userIdOf = ({ user }: BanEntry): Id => user.id;

const BanRow = ({ ban, onLift }: { ban: BanEntry; onLift(): void }) => {
  // An empty reason and an unknown banner each get a text of their own, so the row never has a
  // blank line.
  const { user, reason, banned_by, created_at } = ban;
  return (
    <div className="flex flex-wrap items-center gap-3 border-t border-line py-3 in-data-[index='0']:border-0">
      <Avatar user={user} size={36} />
      <div className="min-w-0 flex-[1_1_200px]">
        <p className="flex items-baseline gap-2">
          <strong className="truncate font-medium">{user.display_name}</strong>
          <UserHandle user={user} className="text-meta text-muted" />
        </p>
        <p className={`line-clamp-2 text-small wrap-anywhere ${reason ? 'text-fg-2' : 'text-faint'}`}>
          {reason || translate('Neden belirtilmemiş')}
        </p>
        <p className="text-meta text-muted">
          {banned_by
            ? translate('{name} yasakladı', { name: banned_by.display_name })
            : translate('Yasaklayan bilinmiyor')}
          {` · ${formatTimestamp(created_at)}`}
        </p>
      </div>
      <Button variant="secondary" size="sm" className="ml-auto" onClick={onLift}>
        {translate('Yasağı kaldır')}
      </Button>
    </div>
  );
};

/**
 * Asks first; nothing is sent until the reader confirms.
 */
function askToLift(serverId: Id, { user }: BanEntry, onLifted: () => void): void {
  const name = user.display_name;
  uiStore.getState().ask({
    title: translate('{name} için yasak kaldırılsın mı?', { name }),
    body: translate('Yeni bir davetle sunucuya yeniden katılabilir.'),
    action: translate('Yasağı kaldır'),
    async run() {
      // This has to come first: if it fails, the error leaves `run` before the row is removed or
      // success is reported, and the ban stays in the list.
      await restApi.unban(serverId, user.id);
      onLifted();
      toast.success(translate('{name} için yasak kaldırıldı', { name }));
    },
  });
}
