import { BellRing, Bookmark, BookmarkX, Check, Clock, X } from 'lucide-react';
import type { SavedEntry } from '../../../domain/records.ts';
import { useNow } from '../../core/now.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, Button, EmptyState, IconButton } from '../kit/index.ts';
import { InboxChannelLabel } from './InboxChannelLabel.tsx';
import { useGoTo } from './go-to.ts';
import { AuthorLine, goToLabel, InboxRowSkeleton, MessageExcerpt } from './InboxMessageRow.tsx';
import { reminderLabel } from './reminder-label.ts';
import { removeReminder, toggleSavedMessage } from './saved-actions.ts';
import { isDueReminder, savedStore } from './saved-store.ts';

type Tab = 'saved' | 'reminders';

/** The messages kept for later, or those with a reminder. */
export function SavedTab({ tab, list }: { tab: Tab; list: readonly SavedEntry[] }) {
  const { savedLoaded: isLoaded, savedError: error } = savedStore();
  return (
    <>
      {error !== null && (
        <p role="alert" className="inbox-error">
          {error}
        </p>
      )}
      {!list.length && !isLoaded && <InboxRowSkeleton />}
      {!list.length && isLoaded && error === null && <NothingSaved tab={tab} />}
      {list.map((entry) => (
        <SavedItem key={entry.message.id} entry={entry} tab={tab} />
      ))}
    </>
  );
}

const NothingSaved = ({ tab }: { tab: Tab }) =>
  tab === 'reminders' ? (
    <EmptyState icon={<Clock size={32} aria-hidden />} title={translate('Hatırlatıcı yok')}>
      {translate(
        'Bir mesajın menüsünden (sağ tık ya da ⋯) “Bana hatırlat”ı seç; zamanı gelince bildirim gelir.',
      )}
    </EmptyState>
  ) : (
    <EmptyState icon={<Bookmark size={32} aria-hidden />} title={translate('İşaretlenmiş mesaj yok')}>
      {translate(
        'Sonra dönmek istediğin mesajları menüden “Kaydet” ile burada topla. Her cihazında görünür.',
      )}
    </EmptyState>
  );

function SavedItem({ entry, tab }: { entry: SavedEntry; tab: Tab }) {
  const { message } = entry;
  const goTo = useGoTo();
  const isDue = isDueReminder(entry);
  const go = () => goTo.message(message.channel_id, message.id);
  return (
    <article className="inbox-card saved" data-due={(tab === 'reminders' && isDue) || undefined}>
      {tab === 'reminders' && entry.remind_at && <ReminderLine isDue={isDue} at={entry.remind_at} />}
      <button type="button" className="inbox-message" aria-label={goToLabel(message)} onClick={go}>
        <Avatar user={message.author} size={24} />
        <span className="text">
          <AuthorLine message={message} />
          <MessageExcerpt message={message} />
          <InboxChannelLabel channelId={message.channel_id} serverId={entry.server_id} />
        </span>
      </button>
      <div className="actions">
        <Button variant="secondary" size="sm" onClick={go}>
          {translate('Git')}
        </Button>
        {tab === 'saved' ? (
          <IconButton
            label={translate('İşaretlerden kaldır')}
            onClick={() => void toggleSavedMessage(message)}
          >
            <BookmarkX size={18} aria-hidden />
          </IconButton>
        ) : (
          <IconButton
            label={isDue ? translate('Tamamlandı') : translate('Hatırlatıcıyı kaldır')}
            onClick={() => void removeReminder(message.id)}
          >
            {isDue ? <Check size={18} aria-hidden /> : <X size={18} aria-hidden />}
          </IconButton>
        )}
      </div>
    </article>
  );
}

function ReminderLine({ isDue, at }: { isDue: boolean; at: string }) {
  const now = useNow(30_000);
  return (
    <p className="reminder">
      {isDue ? <BellRing size={14} aria-hidden /> : <Clock size={14} aria-hidden />}
      <strong>{isDue ? translate('Zamanı geldi') : translate('Hatırlatılacak')}</strong> ·{' '}
      {reminderLabel(at, now)}
    </p>
  );
}
