/** Mentions of people, roles and channels inside a text. */
import { Lock } from 'lucide-react';
import { type CSSProperties, type MouseEvent, type ReactNode, use, useState } from 'react';
import { mentionedUser } from '../../../domain/mentions.ts';
import type { Id } from '../../../domain/records.ts';
import { findUserNamed, goToChat } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { ChannelKindIcon } from '../../shell/channels/ChannelKindIcon.tsx';
import { Tooltip } from '../../shell/kit/index.ts';
import { roleDisplayColor } from '../../shell/members/name-style.ts';
import { UserNameButton } from '../row/UserNameButton.tsx';
import { MarkdownContext } from '../shared/markdown-context.ts';
import { useChannelPlace } from './use-channel-place.ts';

/**
 * The colour travels as the CSS variable `--chip`. Without one no style is set, and the stylesheet
 * decides.
 */
const MentionChip = ({ color, children }: { color?: string | null; children: ReactNode }) => (
  <span
    className="mention-chip"
    style={color ? ({ '--chip': roleDisplayColor(color) } as CSSProperties) : undefined}
  >
    {children}
  </span>
);

/**
 * Roles come from the context around the text. An id that isn't among them is shown as a deleted
 * role, without a colour.
 */
export function RoleMention({ id }: { id: Id }) {
  const role = use(MarkdownContext).roles.get(id);
  return <MentionChip color={role?.color}>@{role?.name ?? translate('silinmiş rol')}</MentionChip>;
}

/** Only people who are here are mentions. */
export function UserMention({ name }: { name: string }) {
  const { usernames } = use(MarkdownContext);
  // Gives the part of the written name that belongs to somebody. For "ali." with only "ali" known
  // it is "ali", and the rest, ".", follows the chip as plain text.
  const known = mentionedUser(name, (username) => usernames.has(username));
  // Nobody by that name: the text stays as it was typed, with the "@" that the parser had taken
  // off.
  if (!known) return `@${name}`;
  return (
    <>
      {/* An edited text can name somebody else in the same place. */}
      <PersonChip key={known} username={known} />
      {name.slice(known.length)}
    </>
  );
}

/**
 * The user is looked up once, on mounting, and kept. A new name therefore needs a new instance,
 * which the `key` in `UserMention` provides. If nobody is found, the chip can't be pressed.
 */
function PersonChip({ username }: { username: string }) {
  const [user] = useState(() => findUserNamed(username));
  if (!user) return <MentionChip>@{username}</MentionChip>;
  return (
    <UserNameButton user={user} className="mention-chip">
      @{username}
    </UserNameButton>
  );
}

/**
 * Without a place the reader gets a locked chip that doesn't give the channel's name or id away.
 * Otherwise it is a button that leads there.
 */
export function ChannelMention({ id }: { id: Id }) {
  const place = useChannelPlace(id);
  if (!place) {
    return (
      <Tooltip label={translate('Bu kanalı göremiyorsun')}>
        {/* Focusable, so that the keyboard gets the explanation too. */}
        {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex */}
        <span tabIndex={0} className="place-chip hidden-place">
          <Lock size={14} aria-hidden />
          {translate('gizli kanal')}
        </span>
      </Tooltip>
    );
  }
  const { name, kind, serverId } = place;
  const open = (event: MouseEvent) => {
    // Keeps the press from also reaching handlers of the elements around the text.
    event.stopPropagation();
    goToChat(serverId, id);
  };
  return (
    <button
      type="button"
      aria-label={translate('Kanala git: {name}', { name })}
      className="place-chip"
      onClick={open}
    >
      <ChannelKindIcon kind={kind} size={14} />
      {name}
    </button>
  );
}
