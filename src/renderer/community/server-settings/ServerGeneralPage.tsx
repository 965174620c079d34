/*
 * Puts together the general settings page of a server and decides by the viewer's access which
 * sections appear. The identity form is there for everybody who gets here and is told whether it
 * may be edited. The other settings need the right to manage the server, and the danger zone needs
 * ownership itself.
 */
import { hasPermission, PERMISSIONS } from '../../../domain/permissions.ts';
import { ClientStore } from '../../core/store/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, UserTag } from '../../shell/kit/index.ts';
import { SettingsHeader } from '../../shell/settings-frame/index.ts';
import { AfkSection } from '../general/AfkSection.tsx';
import { IdentityForm } from '../general/IdentityForm.tsx';
import { JoinSoundsToggle } from '../general/JoinSoundsToggle.tsx';
import { ServerBannerSection } from '../general/ServerBannerSection.tsx';
import { WelcomeMessageSection } from '../general/WelcomeMessageSection.tsx';
import { DangerZoneSection } from './DangerZoneSection.tsx';
import type { ServerPageProps } from './server-page-props.ts';

/** What a server is, and whose. Each section is saved by itself. */
export function ServerGeneralPage({ server, access }: ServerPageProps) {
  // Undefined as long as the details of the server are not loaded or the owner isn't among the
  // members. The line about the owner is then left out, and the rest of the page shows without it.
  const owner = ClientStore(({ details }) => findMember(details[server.id]?.members, server.owner_id)?.user);
  // Not enough for the danger zone, which goes by `access.owner`.
  const canManage = hasPermission(access, PERMISSIONS.MANAGE_SERVER);
  return (
    <>
      <SettingsHeader>{translate('Genel')}</SettingsHeader>
      <IdentityForm server={server} canManage={canManage} />
      {owner && (
        <p className="mt-4 flex items-center gap-3 rounded-lg bg-sheet-2 px-5 py-3">
          <Avatar user={owner} size={32} />
          <span className="min-w-0">
            <span className="block text-meta text-muted">{translate('Sunucu sahibi')}</span>
            <strong className="font-semibold">{owner.display_name}</strong>{' '}
            <UserTag user={owner} className="text-meta text-muted" />
          </span>
        </p>
      )}
      {canManage && (
        <>
          <ServerBannerSection server={server} />
          <WelcomeMessageSection server={server} />
          <AfkSection server={server} />
          <JoinSoundsToggle server={server} />
        </>
      )}
      {access.owner && <DangerZoneSection server={server} />}
    </>
  );
}
