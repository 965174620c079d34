/*
 * Draws one button per linked account and puts a question between the click and the foreign page.
 * Connections are first joined with their label and icon from `SOCIAL_LINK_BY_TYPE`; what has no
 * entry there or no web address never becomes a button. A click hands the address and the owner's
 * name to the dialog of `uiStore`, and the window opens from that dialog's action.
 */
import { ArrowUpRight, Info } from 'lucide-react';
import type { ProfileConnection } from '../../../domain/records.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Tooltip } from '../kit/index.ts';
import { ProfileSectionTitle } from './pieces.tsx';
import './profile.css';
import { SOCIAL_LINK_BY_TYPE } from './social-links.ts';

interface ProfileConnectionsProps {
  /**
   * The type serves as React key, so no type may come twice.
   */
  connections: readonly ProfileConnection[];
  /** Whose they are, as they are called here. */
  owner: string;
  /**
   * Becomes `data-compact`: undefined leaves the attribute out, false is written as "false".
   */
  compact?: boolean;
}

/** Links to somebody's accounts elsewhere; those of kinds that this version doesn't know are left out. */
export function ProfileConnections({ connections, owner, compact }: ProfileConnectionsProps) {
  // `flatMap` filters and joins in one pass: an empty array drops the connection, an array of one
  // keeps it.
  const links = connections.flatMap((connection) => {
    const kind = SOCIAL_LINK_BY_TYPE.get(connection.type);
    return kind && isWebAddress(connection.url) ? [{ connection, ...kind }] : [];
  });
  // Counts what is left after filtering, so no heading stands over an empty list.
  if (!links.length) return null;
  const unchecked = translate('Kullanıcı tarafından eklendi; KORVA doğrulamaz');
  return (
    <section>
      <ProfileSectionTitle>
        {translate('Bağlantılar')}
        <Tooltip label={unchecked}>
          {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex */}
          <span role="img" aria-label={unchecked} tabIndex={0}>
            <Info size={14} aria-hidden />
          </span>
        </Tooltip>
      </ProfileSectionTitle>
      {links.map(({ connection, label, Icon }) => (
        <button
          key={connection.type}
          type="button"
          className="profile-row filled"
          data-compact={compact}
          onClick={() => confirmExternalLink(connection, owner)}
        >
          <span className="glyph">
            <Icon size={18} aria-hidden />
          </span>
          <span className="words">
            <b>{connection.handle}</b>
            <small>{label}</small>
          </span>
          <ArrowUpRight size={16} aria-hidden />
        </button>
      ))}
    </section>
  );
}

/** Asks before the page of somebody else's choice opens. */
const confirmExternalLink = ({ url }: Pick<ProfileConnection, 'url'>, owner: string): void =>
  uiStore.getState().ask({
    title: translate('Dış bağlantı açılsın mı?'),
    body: (
      <>
        <b className="block break-all text-fg">{url}</b>
        {translate(
          'Bu bağlantıyı {owner} kendisi ekledi; KORVA hesabın gerçekten ona ait olduğunu doğrulamaz.',
          { owner },
        )}
      </>
    ),
    action: translate('Bağlantıyı aç'),
    // Tests the address again right where it is used, so this holds for whatever caller passes a
    // `url`. `noopener` keeps the new page from reaching this window.
    async run() {
      if (isWebAddress(url)) window.open(url, '_blank', 'noopener,noreferrer');
    },
  });

const isWebAddress = (url: string): boolean => /^https?:\/\//i.test(url);
