import { BellOff } from 'lucide-react';
import type { ReactNode } from 'react';
import type { Channel } from '../../../domain/records.ts';
import { isPrivateChannel } from '../../../domain/permissions.ts';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';
import { NameWithEmoji, Tooltip } from '../kit/index.ts';
import { ChannelKindIcon } from './ChannelKindIcon.tsx';

interface ChannelEntryProps {
  channel: Channel;
  selected: boolean;
  unread: boolean;
  muted: boolean;
  /** I am in this voice channel. */
  joined?: boolean;
  /** A person who is dragged may be dropped here. */
  target?: boolean;
  /** Counts and glyphs at the right end. */
  marks?: ReactNode;
  /** Buttons that take the place of the marks under the pointer. */
  tools?: ReactNode;
  onClick(): void;
  onPointerEnter?(): void;
}

/** The line of one channel. */
export const ChannelEntry = ({
  channel,
  selected,
  unread,
  muted,
  joined,
  target,
  marks,
  tools,
  onClick,
  onPointerEnter,
}: ChannelEntryProps) => (
  <div className="channel-entry">
    <Tooltip label={channel.name} side="right" whereCut=".truncate">
      <button
        type="button"
        aria-current={selected ? 'page' : undefined}
        // oxlint-disable-next-line jsx-a11y/role-supports-aria-props -- every role has it since ARIA 1.3
        aria-description={unread ? translate('okunmamış mesajlar var') : undefined}
        className={joinClassNames(
          'side-row',
          unread && 'unread',
          muted && !selected && 'quiet',
          joined && 'joined',
          target && 'target',
        )}
        onClick={onClick}
        onPointerEnter={onPointerEnter}
      >
        <ChannelKindIcon kind={channel.kind} locked={isPrivateChannel(channel)} />
        <NameWithEmoji name={channel.name} emojiClassName="emoji" className="min-w-0" />
        <span className="end">
          {muted && (
            <BellOff size={14} role="img" aria-label={translate('Kanal sessizde')} aria-hidden={false} />
          )}
          {marks}
        </span>
      </button>
    </Tooltip>
    {tools && (
      <span data-beside className="side-tools">
        {tools}
      </span>
    )}
  </div>
);
