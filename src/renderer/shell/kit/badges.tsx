import { Bot } from 'lucide-react';
import type { User } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';

interface MentionBadgeProps {
  count: number;
  /** What a screen reader says; the count of mentions when nothing is given. */
  label?: string;
  className?: string;
}

/** Red: somebody calls me. */
export const MentionBadge = ({ count, label, className }: MentionBadgeProps) => (
  <span
    role="img"
    aria-label={label ?? translate('{n} bahsetme', { n: count })}
    className={joinClassNames('kit-badge', className)}
  >
    {count > 99 ? '99+' : count}
  </span>
);

/** Stands after a bot's name. */
export const BotTag = ({ className }: { className?: string }) => (
  <span className={joinClassNames('kit-tag', className)}>
    <Bot size={12} aria-hidden />
    Bot
  </span>
);

/** "#0042"; nothing for a user without a tag. */
export const UserTag = ({ user, className }: { user: Pick<User, 'tag'>; className?: string }) =>
  user.tag ? <span className={className}>#{user.tag}</span> : null;

/** "@deniz#0042" */
export const UserHandle = ({
  user,
  className,
}: {
  user: Pick<User, 'username' | 'tag'>;
  className?: string;
}) => (
  <span className={joinClassNames('truncate', className)}>
    @{user.username}
    {user.tag && `#${user.tag}`}
  </span>
);
