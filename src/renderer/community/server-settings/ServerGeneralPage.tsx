import { ClientStore } from '../../core/store/index.ts';
import { findMember } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, UserTag } from '../../shell/kit/index.ts';
import { SettingsHeader } from '../../shell/settings-frame/index.ts';
import { DangerZoneSection } from './DangerZoneSection.tsx';
import type { ServerPageProps } from './server-pages.tsx';

/** What a server is, and whose. */
export function ServerGeneralPage({ server, access }: ServerPageProps) {
  const owner = ClientStore(({ details }) => findMember(details[server.id]?.members, server.owner_id)?.user);
  return (
    <>
      <SettingsHeader>{translate('Genel')}</SettingsHeader>
      {owner && (
        <p className="mt-5 flex items-center gap-3 rounded-lg bg-sheet-2 px-5 py-3">
          <Avatar user={owner} size={32} />
          <span className="min-w-0">
            <span className="block text-meta text-muted">{translate('Sunucu sahibi')}</span>
            <strong className="font-semibold">{owner.display_name}</strong>{' '}
            <UserTag user={owner} className="text-meta text-muted" />
          </span>
        </p>
      )}
      {access.owner && <DangerZoneSection server={server} />}
    </>
  );
}
