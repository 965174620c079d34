/*
 * Turns one audit record into a list item with an icon, a sentence, detail lines, the reason and
 * the time. The action is looked up in AUDIT_LOOKS: a known one gets a translated sentence, which
 * the details may refine, and an unknown one is shown by its raw name. Actor, target and details
 * may each be missing, and there is a fallback for each.
 */
import { Settings, Volume2 } from 'lucide-react';
import type { ReactNode } from 'react';
import type { AuditEntry } from '../../../domain/records.ts';
import { formatTimestamp } from '../../core/tokens/index.ts';
import { translate, translateRich } from '../../core/translate.ts';
import { Avatar } from '../../shell/kit/index.ts';
import { TIMEOUT_DURATIONS } from '../moderation/timeout-durations.ts';
import { AUDIT_LOOKS, type AuditLook } from './audit-actions.ts';
import { auditDetails } from './audit-details.ts';

/** Who did what, to whom, why and when. */
export function AuditLogEntry({ entry }: { entry: AuditEntry }) {
  const { actor, reason, created_at, details } = entry;
  // A later server may record what this page doesn't know.
  const look = Object.hasOwn(AUDIT_LOOKS, entry.action) ? AUDIT_LOOKS[entry.action] : undefined;
  // A voice entry shows the speaker whatever its action is. Otherwise the action's own icon is
  // used, and the gear for an unknown action.
  const Icon = details?.kind === 'voice' ? Volume2 : (look?.icon ?? Settings);
  return (
    <li>
      <span className="sign" data-tone={look?.tone}>
        <Icon size={16} aria-hidden />
      </span>
      <div>
        <p className="sentence">{look ? sentence(entry, look) : plainSentence(entry)}</p>
        {auditDetails(entry).map((line, place) => (
          <p key={place}>{line}</p>
        ))}
        {reason && <p>{translate('Neden: {reason}', { reason })}</p>}
        <time dateTime={created_at}>{formatTimestamp(created_at)}</time>
      </div>
      {actor && <Avatar user={actor} size={20} />}
    </li>
  );
}

const whoOf = ({ actor }: AuditEntry): ReactNode => (
  <b>{actor?.display_name ?? translate('Silinmiş kullanıcı')}</b>
);

/**
 * Picks the wording first and fills in the names last, so that each variant can use the same set
 * of placeholders.
 */
function sentence(entry: AuditEntry, look: AuditLook): ReactNode {
  const { action, target_name, details } = entry;
  const facts = { who: whoOf(entry), target: <b>{target_name || '—'}</b> };
  // Stays empty for other actions and for a duration that isn't in the list. Such a timeout falls
  // through to the general sentence of its action.
  const label =
    action === 'member_timeout' && TIMEOUT_DURATIONS.find(({ value }) => value === details?.seconds)?.label;
  if (label) {
    return translateRich('{who}, {target} adlı üyeye {label} zaman aşımı uyguladı', { ...facts, label });
  }
  let text = look.sentence;
  if (action === 'channel_permissions' && details?.kind === 'category') {
    text = '{who}, {target} kategorisinde {subject} izinlerini değiştirdi';
  } else if (action === 'channel_delete' && details?.kind === 'forum_post') {
    // Here the subject is the author of the post and the target is the post itself.
    text = '{who}, {subject} adlı üyenin {target} gönderisini sildi';
  }
  return translateRich(text, {
    ...facts,
    subject: <b>{textOf(details?.target_name)}</b>,
    channel: textOf(details?.channel_name),
  });
}

/**
 * Details are loosely typed, so anything but a string becomes empty text instead of reaching React
 * as an object.
 */
const textOf = (value: unknown): string => (typeof value === 'string' ? value : '');

const plainSentence = (entry: AuditEntry): ReactNode => (
  <>
    {whoOf(entry)}: {entry.action}
    {entry.target_name && (
      <>
        {' · '}
        <b>{entry.target_name}</b>
      </>
    )}
  </>
);
