import { Hash, Lock, type LucideIcon, Megaphone, MessagesSquare, Volume2 } from 'lucide-react';
import { createElement } from 'react';
import type { ChannelKind } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';

const ICONS: Partial<Record<string, LucideIcon>> = {
  voice: Volume2,
  announcement: Megaphone,
  forum: MessagesSquare,
  forum_post: MessagesSquare,
} satisfies Partial<Record<ChannelKind, LucideIcon>>;

/** The glyph of a kind of channel, everywhere. A kind that this version doesn't know reads as text. */
export const channelKindIcon = (kind: string): LucideIcon =>
  (Object.hasOwn(ICONS, kind) && ICONS[kind]) || Hash;

interface ChannelKindIconProps {
  kind: string;
  size?: number;
  /** Not everybody may see the channel. */
  locked?: boolean;
}

export function ChannelKindIcon({ kind, size = 18, locked }: ChannelKindIconProps) {
  return (
    <span className="channel-kind">
      {createElement(channelKindIcon(kind), { size, 'aria-hidden': true })}
      {locked && (
        <span role="img" aria-label={translate('Özel kanal')} className="lock">
          <Lock size={9} strokeWidth={3} aria-hidden />
        </span>
      )}
    </span>
  );
}
