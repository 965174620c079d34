import { Ban } from 'lucide-react';
import type { BlockedEntry } from '../../../domain/records.ts';
import { unblockUser } from '../../core/people/index.ts';
import { formatDayLabel } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, BotTag, Button, EmptyState, UserTag, useSubmit } from '../../shell/kit/index.ts';
import './friends.css';

/** Somebody I blocked; the row goes with the block. */
export function BlockedUserRow({ entry: { user, since } }: { entry: BlockedEntry }) {
  const { isBusy, submit } = useSubmit(() => unblockUser(user));
  return (
    <div className="friend">
      <div className="who">
        <Avatar user={user} size={36} />
        <span className="words">
          <b>{user.display_name}</b>
          {user.bot && <BotTag />}
          <span className="handle shown">
            {user.username}
            <UserTag user={user} />
          </span>
          <small>
            <Ban size={14} aria-hidden />
            {translate('Engellendi · {date}', { date: formatDayLabel(since) })}
          </small>
        </span>
      </div>
      <Button
        variant="secondary"
        size="sm"
        aria-label={translate('{name} engelini kaldır', { name: user.display_name })}
        busy={isBusy && translate('Kaldırılıyor…')}
        onClick={submit}
      >
        {translate('Engeli kaldır')}
      </Button>
    </div>
  );
}

export const BlockedEmpty = ({ searching = false }: { searching?: boolean }) => (
  <EmptyState
    className="m-auto"
    icon={<Ban size={32} aria-hidden />}
    title={searching ? translate('Bu adla kimse yok') : translate('Engellediğin kimse yok')}
  >
    {searching
      ? translate('Yazımı kontrol et ya da başka bir ad dene.')
      : translate('Bir kişiye sağ tıklayıp “Engelle” dersen burada görünür. Engeli buradan kaldırabilirsin.')}
  </EmptyState>
);
