import { AtSign, X } from 'lucide-react';
import { useState } from 'react';
import type { Id, Message } from '../../../domain/records.ts';
import { ApiError, apiErrorText, restApi } from '../../core/api/index.ts';
import { joinPages } from '../../core/join-pages.ts';
import { translate } from '../../core/translate.ts';
import { Button, EmptyState, IconButton, type ShowError, toast, useSubmit } from '../kit/index.ts';
import { InboxChannelLabel } from './InboxChannelLabel.tsx';
import { keepDismissedMentions, readDismissedMentions } from './dismissed-mentions.ts';
import { useGoTo } from './go-to.ts';
import { InboxMessageRow, InboxRowSkeleton } from './InboxMessageRow.tsx';
import { useLoaded } from '../../core/use-loaded.ts';

const PAGE_SIZE = 25;

/** Every message that calls me, from all servers and conversations. */
export function MentionsTab() {
  const [attempt, setAttempt] = useState(0);
  return <Mentions key={attempt} onRetry={() => setAttempt(attempt + 1)} />;
}

function Mentions({ onRetry }: { onRetry(): void }) {
  const first = useLoaded(() => loadPage(0));
  if (first.state === 'loading') {
    return (
      <>
        <InboxRowSkeleton />
        <InboxRowSkeleton />
      </>
    );
  }
  if (first.state === 'failed') {
    return (
      <div role="alert" className="inbox-error">
        <p>{failureText(first.error)}</p>
        <Button variant="secondary" size="sm" onClick={onRetry}>
          {translate('Yeniden dene')}
        </Button>
      </div>
    );
  }
  return <MentionList first={first.value} />;
}

function MentionList({ first }: { first: Page }) {
  const [{ messages, total, reached }, setLoaded] = useState({ ...first, reached: first.messages.length });
  const [dismissed, setDismissed] = useState(readDismissedMentions);

  const loadOlder = async () => {
    const page = await loadPage(reached);
    setLoaded({
      messages: joinPages(messages, page.messages),
      total: page.total,
      // Not how many are shown: a page may repeat some, and the next one begins behind it all the same.
      reached: reached + page.messages.length,
    });
  };
  const { isBusy, submit } = useSubmit(loadOlder, '', showError);
  const dismiss = (id: Id) => {
    const next = new Set([...dismissed, id]);
    setDismissed(next);
    keepDismissedMentions(next);
  };

  const visible = messages.filter(({ id }) => !dismissed.has(id));
  const hasOlder = reached < total;
  if (!visible.length && !hasOlder) {
    return (
      <EmptyState icon={<AtSign size={32} aria-hidden />} title={translate('Senden bahseden yok')}>
        {translate(
          'Biri @adınla ya da rolünle yazınca mesaj burada görünür; bildirimi kaçırsan da kaybolmaz.',
        )}
      </EmptyState>
    );
  }
  return (
    <>
      {visible.map((message) => (
        <MentionCard key={message.id} message={message} onDismiss={() => dismiss(message.id)} />
      ))}
      {hasOlder && (
        <Button
          variant="secondary"
          size="sm"
          className="older"
          busy={isBusy && translate('Yükleniyor…')}
          onClick={submit}
        >
          {translate('Daha eskileri göster')}
        </Button>
      )}
    </>
  );
}

function MentionCard({ message, onDismiss }: { message: Message; onDismiss(): void }) {
  const goTo = useGoTo();
  return (
    <article className="inbox-card">
      <header>
        <InboxChannelLabel channelId={message.channel_id} />
        <IconButton label={translate('Gelen kutusundan kaldır')} onClick={onDismiss}>
          <X size={18} aria-hidden />
        </IconButton>
      </header>
      <InboxMessageRow message={message} onGo={() => goTo.message(message.channel_id, message.id)} />
    </article>
  );
}

interface Page {
  messages: Message[];
  /** Of all pages. */
  total: number;
}

const loadPage = (offset: number): Promise<Page> =>
  restApi.search({ all: true, mentions: 'me', limit: PAGE_SIZE, offset });

const showError: ShowError = (_, failure) => failure && toast.error(failureText(failure));

const failureText = (error: unknown): string =>
  error instanceof ApiError && error.status === 400
    ? translate('Sunucu güncellenince bahsedilmeler burada görünecek.')
    : apiErrorText(error, translate('Bahsedilmeler yüklenemedi.'));
