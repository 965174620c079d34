import { Check, Lock } from 'lucide-react';
import { memo } from 'react';
import type { ForumPost, ForumTag, Id, User } from '../../../domain/records.ts';
import { apiConfig } from '../../core/api/index.ts';
import { hideFailedPicture } from '../../core/failed-picture.ts';
import { useNow } from '../../core/now.ts';
import { ClientStore, displayText } from '../../core/store/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { translate, translateWithContext } from '../../core/translate.ts';
import { Avatar } from '../../shell/kit/index.ts';
import { withWholeTokens } from '../markdown/preview.ts';
import { PreviewText } from '../markdown/PreviewText.tsx';
import { relativeAge } from './relative-age.ts';
import { TagChip } from './TagChip.tsx';

const MINUTE_MS = 60_000;

interface ForumPostCardProps {
  post: ForumPost;
  /** The forum's. */
  tags: readonly ForumTag[];
}

/** One post in the list of a forum. */
export const ForumPostCard = memo(function ForumPostCard({ post, tags }: ForumPostCardProps) {
  const { id, server_id: serverId, author, locked, closed, title, unread, preview, thumbnail } = post;
  const name = useAuthorName(serverId, author);
  const now = useNow(MINUTE_MS);
  const replies = Math.max(0, post.message_count - 1);
  const ownTags = tags.filter((tag) => post.tags.includes(tag.id));
  return (
    <button
      type="button"
      className="forum-post"
      data-post={id}
      data-unread={unread || undefined}
      onClick={() => ClientStore.getState().selectChannel(serverId, id)}
    >
      <Avatar user={author ?? NOBODY} size={40} server={serverId} />
      <span className="words">
        {ownTags.length > 0 && (
          <span className="tags">
            {ownTags.map((tag) => (
              <TagChip key={tag.id} tag={tag} size="sm" />
            ))}
          </span>
        )}
        <span className="title">
          {locked ? (
            <Lock size={16} role="img" aria-label={translate('Kilitli')} />
          ) : (
            closed && <Check size={16} role="img" aria-label={translateWithContext('forum', 'Kapalı')} />
          )}
          <strong>{title}</strong>
          {unread && <span className="kit-tag">{translate('Yeni')}</span>}
        </span>
        {preview && (
          <span className="about">
            <PreviewText text={displayText(withWholeTokens(preview), id)} />
          </span>
        )}
        <small>
          <span>{name}</span>
          <span>{replies ? translate('{n} yanıt', { n: replies }) : translate('Yanıt yok')}</span>
          <span>{relativeAge(post.last_activity_at, now)}</span>
        </small>
      </span>
      {thumbnail && (
        <img
          key={thumbnail}
          src={apiConfig.baseUrl + thumbnail}
          alt=""
          loading="lazy"
          onError={hideFailedPicture}
        />
      )}
    </button>
  );
});

const NOBODY = { display_name: '?', avatar_color: 'var(--color-elev-2)' };

const useAuthorName = (serverId: Id, author: User | null): string =>
  ClientStore(
    ({ details }) =>
      findMember(details[serverId]?.members, author?.id)?.nick ||
      author?.display_name ||
      translate('Silinmiş hesap'),
  );
