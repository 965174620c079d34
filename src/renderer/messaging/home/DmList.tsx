/*
 * Lists the conversations as rows with a picture, a name, a second line, an unread count and a
 * button to leave or close. DmList filters and orders the records and tells each row whether it is
 * selected; calls, games and music reach a row through hooks of its own. A click only tells the
 * store, and the new selection comes back through homeView.
 */
import { X } from 'lucide-react';
import { memo, useMemo } from 'react';
import type { DmChannel } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';
import { ClientStore, useActivity, useListening, valuesOf } from '../../core/store/index.ts';
import { listeningLabel } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { IconButton, MentionBadge } from '../../shell/kit/index.ts';
import { DmAvatar } from '../../shell/rail/index.ts';
import { closeConversation, confirmLeaveGroup } from './close-conversation.ts';
import { newestFirst, useDmName, useHasCall } from './conversations.ts';

/** My conversations, the last used first. Those that strangers want to begin stand apart. */
export function DmList() {
  const dms = ClientStore((state) => state.dms);
  // Compared with the ids below; a value that is no conversation's id marks no row.
  const selected = ClientStore(({ homeView }) => homeView);
  // Worked out again when the conversations change, not when the selection does. Requests are
  // dropped before the length is checked, so somebody who has nothing but requests sees the hint
  // for an empty list.
  const shown = useMemo(() => newestFirst(valuesOf(dms).filter(({ request }) => !request)), [dms]);
  if (!shown.length) {
    return (
      <p className="px-2 text-small text-muted">
        {translate('Bir arkadaşına yaz ya da grup kur: sağdaki artı.')}
      </p>
    );
  }
  return shown.map((dm) => <DmListRow key={dm.id} dm={dm} selected={dm.id === selected} />);
}

/**
 * memo compares dm and selected by identity, so moving the selection changes the props of two rows
 * and the others are skipped. This relies on an unchanged conversation keeping its object.
 */
const DmListRow = memo(function DmListRow({ dm, selected }: { dm: DmChannel; selected: boolean }) {
  const { id, kind, unread } = dm;
  const name = useDmName(dm);
  // The open conversation shows no count, even while its record still says unread 3.
  const isUnread = unread > 0 && !selected;
  const isGroup = kind === 'group';
  // The button to leave or close stands beside the row's button and not inside it, because HTML
  // allows no button within a button.
  return (
    <div className="talk">
      <button
        type="button"
        aria-current={selected ? 'page' : undefined}
        className={joinClassNames('side-row', isUnread && 'unread')}
        onClick={() => ClientStore.getState().selectDm(id)}
      >
        <DmAvatar dm={dm} ring={selected ? 'var(--color-elev)' : undefined} />
        <span className="words">
          <b>{name}</b>
          <DmDoing dm={dm} />
        </span>
        {isUnread && (
          <span className="end">
            <MentionBadge count={unread} label={translate('{n} okunmamış mesaj', { n: unread })} />
          </span>
        )}
      </button>
      <span data-beside className="tools">
        <IconButton
          label={isGroup ? translate('Gruptan ayrıl') : translate('Özel mesajı kapat')}
          onClick={() => (isGroup ? confirmLeaveGroup(dm) : void closeConversation(dm))}
        >
          <X size={16} aria-hidden />
        </IconButton>
      </span>
    </div>
  );
});

/** The second line, if there is anything to tell. */
function DmDoing({ dm: { id, kind, recipients } }: { dm: DmChannel }) {
  const hasCall = useHasCall(id);
  // A group has no single partner, so the two hooks below get undefined; they still have to run,
  // which is why the early return for a call comes after them.
  const partner = kind === 'dm' ? recipients[0]?.id : undefined;
  const activity = useActivity(partner);
  const listening = useListening(partner);
  if (hasCall) return <small className="calling">{translate('Aramada')}</small>;
  const text =
    kind === 'group'
      ? translate('{n} üye', { n: recipients.length + 1 })
      : activity
        ? translate('{name} oynuyor', { name: activity.name })
        : listening && listeningLabel(listening.app);
  // Without a text the empty value itself is returned, for which React draws nothing.
  return text && <small>{text}</small>;
}
