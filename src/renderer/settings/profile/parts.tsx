/** What the small card and the whole profile draw alike. */
import { Ban, Clock } from 'lucide-react';
import type { ReactNode } from 'react';
import { translate } from '../../core/translate.ts';
import { BotTag, Tooltip, UserHandle } from '../../shell/kit/index.ts';
import { EmojiGlyph, timeoutEndsText } from '../../shell/members/index.ts';
import { ProfileBadges, Pronouns, ServerProfileTag } from '../../shell/profile/index.ts';
import type { Person } from './use-person.ts';

/** What stands behind the name. */
export const NameMarks = ({ person: { roleIcon, user } }: { person: Person }) => (
  <>
    {roleIcon && (
      <Tooltip label={roleIcon.name}>
        <span role="img" aria-label={roleIcon.name}>
          <EmojiGlyph value={roleIcon.icon} size={20} />
        </span>
      </Tooltip>
    )}
    {user.bot && <BotTag />}
  </>
);

/** The account's names, for whoever is called something else here. */
export const Handle = ({ person: { name, user } }: { person: Person }) => (
  <p className="handle">
    {name !== user.display_name && (
      <>
        <span className="truncate">{user.display_name}</span>
        <span className="whitespace-pre"> · </span>
      </>
    )}
    <UserHandle user={user} />
  </p>
);

/** The name leads to the whole profile. */
export const LinkedNames = ({ person, onOpen }: { person: Person; onOpen(): void }) => (
  <div>
    <div className="called">
      <Tooltip label={translate('Tam profili gör')}>
        <button type="button" onClick={onOpen}>
          {person.name}
        </button>
      </Tooltip>
      <NameMarks person={person} />
    </div>
    <Handle person={person} />
  </div>
);

/**
 * Draws the row only if something would stand in it, so the card gets no empty strip. Pronouns of
 * blanks alone count as none: with '  ', no badges and no server profile the trimmed text is ''
 * and the length 0, so the result is null.
 */
export function Marks({ person: { profile, editor, isBlocked, hasServerProfile } }: { person: Person }) {
  // The profile is undefined while it loads and null when it can't be had. Both give an empty list
  // here, so a server profile can fill the row by itself.
  const badges = profile?.badges ?? [];
  // Being blocked is asked first and hides the row whatever the profile holds.
  if (isBlocked || !(profile?.pronouns?.trim() || badges.length || hasServerProfile)) return null;
  return (
    <div className="marks">
      <Pronouns value={profile?.pronouns} />
      <ProfileBadges badges={badges} />
      {hasServerProfile && editor && <ServerProfileTag server={editor.server.name} />}
    </div>
  );
}

/** What somebody says of themselves right now. */
export const StatusLine = ({ person: { custom, isBlocked } }: { person: Person }) =>
  custom && !isBlocked ? (
    <p className="about line-clamp-2">
      {custom.emoji && <EmojiGlyph value={custom.emoji} />} {custom.text}
    </p>
  ) : null;

/**
 * The icon is hidden from screen readers, so the words passed in have to carry the whole message.
 */
export const BlockedNotice = ({ children }: { children: ReactNode }) => (
  <p className="notice">
    <Ban size={16} aria-hidden />
    <b>{children}</b>
  </p>
);

/**
 * Doesn't check whether the end has passed. The `timeout` of a person is undefined once it is
 * over, so the caller decides by that whether to draw this.
 */
export const TimeoutNotice = ({ end }: { end: string }) => (
  <p className="notice warn">
    <Clock size={16} aria-hidden />
    <span>
      <b>{translate('Zaman aşımında')}</b>
      <small>{timeoutEndsText(end)}</small>
    </span>
  </p>
);
