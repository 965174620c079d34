import { Lock } from 'lucide-react';
import { memo, type ReactNode } from 'react';
import { looksAfter, PERMISSIONS } from '../../../domain/permissions.ts';
import type { Bits, ForumPost, Id, Time } from '../../../domain/records.ts';
import { forumStore } from '../../core/forums/index.ts';
import { useNow } from '../../core/now.ts';
import { unblockUser, useIsBlocked } from '../../core/people/index.ts';
import { ClientStore, useChannelPermissions, useServerPermissions } from '../../core/store/index.ts';
import { openRules, useMustAcceptRules } from '../../core/stores/index.ts';
import { channelIndex, findMember } from '../../core/store/indexes.ts';
import { translate } from '../../core/translate.ts';
import { Button, copyWithToast } from '../../shell/kit/index.ts';
import { timeoutEndsText } from '../../shell/members/timeout-text.ts';
import type { ChatChannel } from '../shared/chat-channel.ts';
import { draftStore } from '../shared/draft-store.ts';
import { Composer } from './Composer.tsx';

/** The composer, or why there is none. */
export const ComposerGate = memo(function ComposerGate({ channel }: { channel: ChatChannel }) {
  const { id, server_id: serverId } = channel;
  const permissions = useChannelPermissions(channel);
  const { timedOut } = useServerPermissions(serverId);
  const partner = channel.kind === 'dm' && channel.dm.kind === 'dm' ? channel.dm.recipients[0] : undefined;
  const isBlocked = useIsBlocked(partner?.id);
  const mustAcceptRules = useMustAcceptRules(serverId, permissions);
  const post = forumStore(({ posts }) => posts[id]);
  // A post has that of its forum.
  const pacedId = post?.forum_id ?? id;
  const slowmode = ClientStore(({ details }) => channelIndex(details).get(pacedId)?.channel.slowmode ?? 0);
  const timeoutUntil = ClientStore(
    ({ me, details }) => findMember(details[serverId ?? '']?.members, me?.id)?.timeout_until,
  );

  if (partner && isBlocked) {
    return (
      <Notice channelId={id} action={translate('Engeli kaldır')} onAction={() => void unblockUser(partner)}>
        {translate('Engellediğin kişiye mesaj gönderemezsin.')}
      </Notice>
    );
  }
  const lockReason = composerLockReason(channel.kind, post, permissions);
  if (lockReason || !(permissions & PERMISSIONS.SEND_MESSAGES)) {
    if (!timedOut || !timeoutUntil) {
      return (
        <Notice channelId={id} isLock>
          {lockReason ?? translate('Bu kanalda mesaj gönderme iznin yok.')}
        </Notice>
      );
    }
    return (
      <Notice channelId={id}>
        <strong>{translate('Zaman aşımındasın.')}</strong>{' '}
        {translate('Kanalları okuyabilirsin ama yazamaz, tepki veremez ve sese katılamazsın.')}
        <TimeoutEnd end={timeoutUntil} />
      </Notice>
    );
  }
  if (serverId && mustAcceptRules) return <RulesNotice serverId={serverId} channelId={id} />;
  return <Composer key={id} channel={channel} slowmode={looksAfter(permissions) ? 0 : slowmode} />;
});

/** In the place of a field for those who must accept the server's rules first. */
export const RulesNotice = ({ serverId, channelId }: { serverId: Id; channelId: Id }) => (
  <Notice channelId={channelId} action={translate('Kuralları oku')} onAction={() => openRules(serverId)}>
    {translate('Bu sunucuda yazmak için önce kuralları kabul etmelisin.')}
  </Notice>
);

/** Why nobody but a few may write here. */
function composerLockReason(
  kind: ChatChannel['kind'],
  post: ForumPost | undefined,
  permissions: Bits,
): string | undefined {
  if (permissions & PERMISSIONS.MANAGE_MESSAGES) return undefined;
  if (kind === 'announcement') {
    return translate('Bu duyuru kanalına yalnızca yöneticiler yazar. Okuyabilir ve tepki verebilirsin.');
  }
  if (post?.locked) return translate('Bu gönderi kilitli: yalnızca yöneticiler yazabilir.');
  return post?.closed ? translate('Bu gönderi kapatıldı.') : undefined;
}

function TimeoutEnd({ end }: { end: Time }) {
  // It moves the text on. Its own time may be half a minute old, which a new timeout would seem to be longer by.
  useNow();
  return <small>{timeoutEndsText(end)}</small>;
}

interface NoticeProps {
  channelId: Id;
  children: ReactNode;
  /** Nobody can do anything about it. */
  isLock?: boolean;
  action?: string;
  onAction?(): void;
}

const Notice = ({ channelId, children, isLock, action, onAction }: NoticeProps) => (
  <>
    <UnsentText channelId={channelId} />
    <div data-under-toasts className="composer closed">
      {isLock && <Lock size={16} aria-hidden />}
      <p>{children}</p>
      {action && (
        <Button variant="secondary" size="sm" onClick={onAction}>
          {action}
        </Button>
      )}
    </div>
  </>
);

/** Somebody may have been writing when the channel was closed to them: what they have can still be taken along. */
function UnsentText({ channelId }: { channelId: Id }) {
  const text = draftStore((drafts) => drafts.text[channelId]?.trim());
  if (!text) return null;
  return (
    <div className="composer closed mb-2">
      <p className="max-h-30 overflow-y-auto whitespace-pre-wrap text-fg select-text">
        <small className="text-muted">{translate('Gönderilemedi')}</small>
        {text}
      </p>
      <Button
        variant="secondary"
        size="sm"
        onClick={() => copyWithToast(text, translate('Metin kopyalandı'))}
      >
        {translate('Kopyala')}
      </Button>
    </div>
  );
}
