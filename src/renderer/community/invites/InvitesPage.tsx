/*
 * Shows a server's invites as a table in which they can be copied and revoked, and opens the
 * dialog for making new ones. useList supplies the list; the page draws a row for each entry and
 * gives it a revoke action where the viewer manages the server or made that invite. Revoking asks
 * in uiStore first, then calls the API, and only then takes the entry out of the local list.
 * Making one goes through InviteDialog, whose closing asks useList for a reload.
 */
import { Copy, Link, Plus, Trash2 } from 'lucide-react';
import { useState } from 'react';
import { hasPermission, PERMISSIONS } from '../../../domain/permissions.ts';
import type { Invite } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { sharedInvite } from '../../core/config.ts';
import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate, translateWithContext } from '../../core/translate.ts';
import { Avatar, Button, copyWithToast, EmptyState, IconButton, Requested } from '../../shell/kit/index.ts';
import { SettingsHeader } from '../../shell/settings-frame/index.ts';
import { useList } from '../server-settings/loading.tsx';
import type { ServerPageProps } from '../server-settings/server-page-props.ts';
import { inviteExpiryText } from './invite-texts.ts';
import { InviteDialog } from './InviteDialog.tsx';
import './invites-page.css';

/** The invites that still let people in: all of them, or my own for who doesn't manage the server. */
export function InvitesPage({ server, access }: ServerPageProps) {
  // While `list` is unset, `missing` is drawn in its place. An empty array is an answer too, and
  // gets the empty state instead of a table with no rows.
  const { list, setList, reload, missing } = useList(
    () => restApi.invites(server.id),
    translate('Davetler yüklenemedi.'),
  );
  const meId = ClientStore(({ me }) => me?.id);
  // Goes to Requested as `isMaking || null`, so that false arrives there as null.
  const [isMaking, setMaking] = useState(false);
  // Decides both the hint in the header and whose invites can be revoked. The button for a new
  // invite hangs on CREATE_INVITE alone, so somebody may manage the server and still not see it.
  const manages = hasPermission(access, PERMISSIONS.MANAGE_SERVER);
  // Filters the list as it is when the answer comes, not as it was when the question was asked.
  // Two revokes in a row, or a reload between them, therefore don't bring an old row back. An
  // unset list stays unset.
  const drop = (code: string) => setList((all) => all?.filter((invite) => invite.code !== code));
  // The dialog doesn't tell whether an invite was made, so the list is loaded again after each
  // closing.
  const close = () => {
    setMaking(false);
    reload();
  };

  return (
    <>
      <SettingsHeader
        hint={
          manages
            ? translate(
                'Sunucunun geçerli bütün davetleri. Süresi dolan ve tükenen davetler kendiliğinden kalkar.',
              )
            : translate('Oluşturduğun geçerli davetler.')
        }
        action={
          hasPermission(access, PERMISSIONS.CREATE_INVITE) && (
            <Button size="sm" onClick={() => setMaking(true)}>
              <Plus size={16} aria-hidden />
              {translateWithContext('davet', 'Davet oluştur')}
            </Button>
          )
        }
      >
        {translate('Davetler')}
      </SettingsHeader>
      <Requested request={isMaking || null}>
        {(_, open) => <InviteDialog serverId={server.id} open={open} onClose={close} />}
      </Requested>
      {!list && missing}
      {list?.length === 0 && (
        <EmptyState
          className="mt-6"
          icon={<Link size={32} aria-hidden />}
          title={translate('Geçerli davet yok.')}
        />
      )}
      {list && list.length > 0 && (
        <table className="invites">
          <thead>
            <tr>
              <th>{translate('Oluşturan')}</th>
              <th>{translate('Kod')}</th>
              <th>{translate('Kullanım')}</th>
              <th colSpan={2}>{translateWithContext('davet', 'Süre')}</th>
            </tr>
          </thead>
          <tbody>
            {list.map((invite) => (
              <InviteRow
                key={invite.code}
                invite={invite}
                onRevoke={
                  manages || invite.inviter?.id === meId
                    ? () => askToRevoke(invite, () => drop(invite.code))
                    : undefined
                }
              />
            ))}
          </tbody>
        </table>
      )}
    </>
  );
}

/**
 * Without `onRevoke` the last cell stays empty but is still drawn, as the heading for the expiry
 * spans two columns.
 */
function InviteRow({ invite, onRevoke }: { invite: Invite; onRevoke?: () => void }) {
  // A `max_uses` of 0 or null means no limit, and then only the count is shown: 3 uses out of 5
  // give "3 / 5", 3 without a limit give "3".
  const { code, inviter, uses, max_uses, expires_at } = invite;
  // This may be the bare code instead of a link; comparing the two picks the toast that names what
  // was really copied.
  const shared = sharedInvite(code);
  return (
    <tr>
      <td className="inviter">
        <span>
          {inviter ? <Avatar user={inviter} size={24} /> : <i />}
          <span className="truncate">{inviter?.display_name ?? translate('Silinmiş kullanıcı')}</span>
        </span>
      </td>
      <td className="code">
        <code>{code}</code>
        <IconButton
          label={translate('Bağlantıyı kopyala')}
          onClick={() =>
            void copyWithToast(
              shared,
              shared === code ? translate('Kod kopyalandı') : translate('Bağlantı kopyalandı'),
            )
          }
        >
          <Copy size={16} aria-hidden />
        </IconButton>
      </td>
      <td className="uses">
        {/* Where there is no room for headings */}
        <b className="font-normal md:hidden">{translate('Kullanım')}:</b>{' '}
        {max_uses ? `${uses} / ${max_uses}` : uses}
      </td>
      <td className="end">
        <b className="font-normal md:hidden">{translateWithContext('davet', 'Süre')}:</b>{' '}
        {expires_at ? inviteExpiryText(expires_at) : translate('Süresiz')}
      </td>
      <td className="revoke">
        {onRevoke && (
          <IconButton label={translate('Daveti iptal et')} onClick={onRevoke}>
            <Trash2 size={18} aria-hidden />
          </IconButton>
        )}
      </td>
    </tr>
  );
}

/**
 * Returns as soon as the question is put; `onRevoked` is called later, and not at all if the user
 * declines.
 */
function askToRevoke({ code }: Invite, onRevoked: () => void): void {
  uiStore.getState().ask({
    title: translate('Davet iptal edilsin mi?'),
    body: translate('{link} artık çalışmaz. Bu bağlantıyla katılmış olanlar sunucuda kalır.', {
      link: sharedInvite(code),
    }),
    action: translateWithContext('davet', 'İptal et'),
    danger: true,
    // The order matters: a rejected request skips `onRevoked`, so the row stays for an invite that
    // wasn't revoked. The error isn't caught here but passes to whoever called `run`.
    async run() {
      await restApi.revokeInvite(code);
      onRevoked();
    },
  });
}
