/*
 * Lists the conversations still marked as requests in a part of the sidebar that folds. The
 * section picks them out of the store's conversations and sorts them newest first; a row opens its
 * conversation or answers it on the spot. An accepted or ignored row isn't removed here: it goes
 * when the store's conversations change.
 */
import { Check, ChevronDown, Inbox, X } from 'lucide-react';
import { useMemo, useState } from 'react';
import type { DmChannel } from '../../../domain/records.ts';
import { acceptMessageRequest, ignoreMessageRequest } from '../../core/people/index.ts';
import { ClientStore, valuesOf } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { IconButton } from '../../shell/kit/index.ts';
import { DmAvatar } from '../../shell/rail/index.ts';
import { newestFirst, useDmName } from './conversations.ts';

/** Conversations that strangers want to begin. */
export function MessageRequestsSection() {
  // The whole map is selected and filtered in useMemo below. Filtering inside the selector would
  // give a new array each time, even when nothing had changed.
  const dms = ClientStore((state) => state.dms);
  const [isOpen, setOpen] = useState(true);
  const requests = useMemo(() => newestFirst(valuesOf(dms).filter(({ request }) => request)), [dms]);
  // The folded state lives above this return, so it survives a moment without requests: a section
  // folded by the user is still folded when the next one arrives.
  if (!requests.length) return null;
  return (
    <section aria-label={translate('Mesaj istekleri')}>
      <div className="talk place">
        <button type="button" aria-expanded={isOpen} className="side-row" onClick={() => setOpen(!isOpen)}>
          <Inbox size={18} aria-hidden />
          <span className="truncate">{translate('Mesaj istekleri')}</span>
          <span className="kit-badge unread-count -mx-1">{requests.length}</span>
          <span className="end">
            <ChevronDown size={16} className="chevron" aria-hidden />
          </span>
        </button>
      </div>
      {isOpen && requests.map((dm) => <RequestRow key={dm.id} dm={dm} />)}
    </section>
  );
}

function RequestRow({ dm }: { dm: DmChannel }) {
  const name = useDmName(dm);
  const isSelected = ClientStore(({ homeView }) => homeView === dm.id);
  // The two tools stand beside the row's button and not in it, because HTML allows no button
  // inside a button. Their clicks therefore don't open the conversation either.
  return (
    <div className="talk">
      <button
        type="button"
        aria-current={isSelected ? 'page' : undefined}
        className="side-row"
        onClick={() => ClientStore.getState().selectDm(dm.id)}
      >
        <DmAvatar dm={dm} ring={isSelected ? 'var(--color-elev)' : undefined} />
        <span className="words">
          <b>{name}</b>
          <small>{translate('Mesaj isteği')}</small>
        </span>
      </button>
      <span className="tools">
        <IconButton label={translate('Kabul et')} onClick={() => void acceptMessageRequest(dm)}>
          <Check size={16} aria-hidden />
        </IconButton>
        <IconButton label={translate('Yok say')} onClick={() => void ignoreMessageRequest(dm)}>
          <X size={16} aria-hidden />
        </IconButton>
      </span>
    </div>
  );
}
