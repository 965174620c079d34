import { ArrowLeft, Ellipsis } from 'lucide-react';
import { useEffect, useMemo } from 'react';
import { PERMISSIONS } from '../../../domain/permissions.ts';
import type { Channel, ForumPost } from '../../../domain/records.ts';
import { communityApi } from '../../core/api/index.ts';
import {
  markPostRead,
  postAsChannel,
  removePost,
  upsertPost,
  useForumTags,
} from '../../core/forums/index.ts';
import { ClientStore, useChannelPermissions } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { channelIndex } from '../../core/store/indexes.ts';
import { translate, translateWithContext } from '../../core/translate.ts';
import { ChannelKindIcon } from '../../shell/channels/ChannelKindIcon.tsx';
import { IconButton, Menu, menuOfGroups, useAnchor } from '../../shell/kit/index.ts';
import { NavButton } from '../../shell/layout/index.ts';
import { PinsButton } from '../actions/PinsButton.tsx';
import { ComposerGate } from '../composer/ComposerGate.tsx';
import { MembersToggle } from '../list/MembersToggle.tsx';
import { MessageList } from '../list/MessageList.tsx';
import { toastApiError } from '../shared/toast-api-error.ts';
import './forums.css';
import { TagChip } from './TagChip.tsx';

/** The screen of a forum post: a conversation with its own title, and the way back to the forum. */
export function ForumPostView({ post }: { post: ForumPost }) {
  const { id, server_id: serverId, forum_id: forumId, title, locked, closed, unread } = post;
  const forum = ClientStore(({ details }) => channelIndex(details).get(forumId)?.channel);
  const channel = useMemo(() => postAsChannel(post, forum), [post, forum]);
  const isModerator = (useChannelPermissions(channel) & PERMISSIONS.MANAGE_MESSAGES) !== 0;
  const tags = useForumTags(forumId).filter((tag) => post.tags.includes(tag.id));
  useEffect(() => {
    if (unread) markPostRead(id);
  }, [id, unread]);
  return (
    <section aria-label={title} className="chat-view">
      <header className="view-head post-head">
        <NavButton />
        <BackButton post={post} forum={forum} />
        <span className="kind">
          <ChannelKindIcon kind="forum_post" size={20} />
        </span>
        <h1>
          <span className="truncate">{title}</span>
        </h1>
        {locked && <span className="kit-tag">{translate('Kilitli')}</span>}
        {closed && <span className="kit-tag">{translateWithContext('forum', 'Kapalı')}</span>}
        <div className="tools">
          {tags.length > 0 && (
            <span className="tags">
              {tags.map((tag) => (
                <TagChip key={tag.id} tag={tag} size="sm" />
              ))}
            </span>
          )}
          <PinsButton channelId={id} canPin={isModerator} />
          <PostOptions post={post} isModerator={isModerator} />
          <MembersToggle serverId={serverId} />
        </div>
      </header>
      <MessageList channel={channel} />
      <ComposerGate channel={channel} />
    </section>
  );
}

function BackButton({ post, forum }: { post: ForumPost; forum: Channel | undefined }) {
  const label = forum ? translate('#{name} forumuna dön', { name: forum.name }) : translate('Foruma dön');
  return (
    <IconButton
      label={label}
      tooltipSide="bottom"
      onClick={() => ClientStore.getState().selectChannel(post.server_id, post.forum_id)}
    >
      <ArrowLeft size={18} aria-hidden />
    </IconButton>
  );
}

function PostOptions({ post, isModerator }: { post: ForumPost; isModerator: boolean }) {
  const { id, title, locked, closed } = post;
  const { anchor, toggle, close } = useAnchor();
  const isAuthor = ClientStore(({ me }) => me?.id === post.author_id);
  if (!isModerator && !isAuthor) return null;

  const change = (what: { locked: boolean } | { closed: boolean }) => () =>
    communityApi
      .updatePost(id, what)
      .then((changed) => upsertPost(changed), toastApiError(translate('Gönderi güncellenemedi.')));
  const confirmDelete = () =>
    uiStore.getState().ask({
      title: translate('“{title}” silinsin mi?', { title }),
      body: translate('Gönderi bütün yanıtlarıyla birlikte silinir. Bu geri alınamaz.'),
      action: translate('Gönderiyi sil'),
      danger: true,
      async run() {
        await communityApi.deletePost(id);
        removePost(post);
      },
    });
  const items = menuOfGroups(
    [
      isModerator && {
        label: locked ? translate('Kilidi aç') : translate('Kilitle'),
        description: !locked && translate('Yalnızca yöneticiler yazabilir.'),
        onSelect: change({ locked: !locked }),
      },
      (isModerator || !locked) && {
        label: closed ? translate('Yeniden aç') : translate('Gönderiyi kapat'),
        description: !closed && translate('Konu bitti; yeni yanıt alınmaz.'),
        onSelect: change({ closed: !closed }),
      },
    ],
    [{ label: translate('Gönderiyi sil'), danger: true, onSelect: confirmDelete }],
  );
  return (
    <>
      <IconButton
        label={translate('Gönderi seçenekleri')}
        tooltipSide="bottom"
        active={anchor !== null}
        aria-expanded={anchor !== null}
        aria-haspopup="menu"
        onClick={toggle}
      >
        <Ellipsis size={18} aria-hidden />
      </IconButton>
      {anchor && <Menu anchor={anchor} align="end" width={240} items={items} onClose={close} />}
    </>
  );
}
