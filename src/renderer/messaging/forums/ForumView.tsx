import { MessagesSquare, Plus, CloudOff } from 'lucide-react';
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { PERMISSIONS } from '../../../domain/permissions.ts';
import type { Channel, ForumTag, Id } from '../../../domain/records.ts';
import {
  type ForumListState,
  forumStore,
  loadForum,
  loadMore,
  EMPTY_FORUM_LIST,
  retryForum,
  useForumTags,
} from '../../core/forums/index.ts';
import { isCutOff } from '../../core/hands.ts';
import { useChannelPermissions } from '../../core/store/index.ts';
import { useMustAcceptRules } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { ChannelKindIcon } from '../../shell/channels/ChannelKindIcon.tsx';
import { ChannelTopic } from '../../shell/channels/ChannelTopic.tsx';
import { Button, EmptyState, NameWithEmoji, Select, Skeleton } from '../../shell/kit/index.ts';
import { NavButton } from '../../shell/layout/index.ts';
import { RulesNotice } from '../composer/ComposerGate.tsx';
import { MembersToggle } from '../list/MembersToggle.tsx';
import { ServerSearchBox } from '../search/SearchBox.tsx';
import { ForumPostCard } from './ForumPostCard.tsx';
import './forums.css';
import { NewPostForm } from './NewPostForm.tsx';
import { TagChip } from './TagChip.tsx';

/** The next page is asked for this long before the end of the list. */
const NEAR_END_PX = 400;

/** The screen of a forum: its posts, and a form for new ones. */
export function ForumView({ channel }: { channel: Channel }) {
  const { id, server_id: serverId, name } = channel;
  const list = forumStore(({ lists }) => lists[id]) ?? EMPTY_FORUM_LIST;
  const tags = useForumTags(id);
  const held = useChannelPermissions(channel);
  const canPost = (held & PERMISSIONS.SEND_MESSAGES) !== 0;
  const mustAcceptRules = useMustAcceptRules(serverId, held);
  const [isWriting, setWriting] = useState(false);
  const newButton = useRef<HTMLButtonElement>(null);
  const scroller = useRef<HTMLDivElement>(null);
  useEffect(() => void loadForum(id), [id]);
  useReadingPlace(id, scroller);

  const show = async (choice: Pick<Partial<ForumListState>, 'sort' | 'tag'>) => {
    await loadForum(id, choice);
    scroller.current?.scrollTo(0, 0);
  };
  const closeForm = () => {
    flushSync(() => setWriting(false));
    if (document.activeElement === document.body && !isCutOff()) newButton.current?.focus();
  };
  return (
    <section aria-label={`#${name}`} className="chat-view">
      <header className="view-head">
        <NavButton />
        <span className="kind">
          <ChannelKindIcon kind="forum" size={20} />
        </span>
        <h1>
          <NameWithEmoji name={name} />
        </h1>
        <ChannelTopic channel={channel} />
        <div className="tools">
          <ServerSearchBox serverId={serverId} />
          <MembersToggle serverId={serverId} />
        </div>
      </header>
      <div className="forum-bar">
        {canPost && !isWriting && (
          <Button ref={newButton} size="sm" onClick={() => setWriting(true)}>
            <Plus size={16} aria-hidden />
            {translate('Yeni gönderi')}
          </Button>
        )}
        <div className="order">
          <span aria-hidden>{translate('Sırala')}</span>
          <Select
            className="small"
            label={translate('Sırala')}
            value={list.sort}
            options={[
              { value: 'activity', label: translate('Son etkinliğe göre') },
              { value: 'created', label: translate('Açılış tarihine göre') },
            ]}
            onChange={(sort) => void show({ sort })}
          />
        </div>
      </div>
      {isWriting &&
        (mustAcceptRules ? (
          <RulesNotice serverId={serverId} channelId={id} />
        ) : (
          <NewPostForm forum={channel} tags={tags} onClose={closeForm} />
        ))}
      {tags.length > 0 && (
        <div role="group" aria-label={translate('Etikete göre süz')} className="forum-tags">
          <TagChip
            tag={{ name: translate('Tümü'), emoji: null }}
            on={!list.tag}
            onClick={() => void show({ tag: null })}
          />
          {tags.map((tag) => (
            <TagChip
              key={tag.id}
              tag={tag}
              on={list.tag === tag.id}
              onClick={() => void show({ tag: list.tag === tag.id ? null : tag.id })}
            />
          ))}
        </div>
      )}
      <div ref={scroller} className="forum-posts">
        <Posts forumId={id} list={list} tags={tags} canPost={canPost} scroller={scroller} />
      </div>
    </section>
  );
}

interface PostsProps {
  forumId: Id;
  list: ForumListState;
  tags: readonly ForumTag[];
  canPost: boolean;
  scroller: RefObject<HTMLDivElement | null>;
}

function Posts({ forumId, list, tags, canPost, scroller }: PostsProps) {
  const posts = forumStore((state) => state.posts);
  const { ids, loaded, loading, hasMore, error, tag } = list;
  const end = useRef<HTMLDivElement>(null);
  const count = ids.length;
  useEffect(() => {
    if (!hasMore || loading || error) return;
    const observer = new IntersectionObserver(
      (changes) => changes.at(-1)?.isIntersecting && void loadMore(forumId),
      { root: scroller.current, rootMargin: `${NEAR_END_PX}px 0px` },
    );
    observer.observe(end.current!);
    return () => observer.disconnect();
  }, [forumId, hasMore, loading, error, count, scroller]);

  const retry = (load: () => Promise<void>) => (
    <Button variant="secondary" size="sm" onClick={() => void load()}>
      {translate('Yeniden dene')}
    </Button>
  );
  if (!count) {
    if (error) {
      return (
        <EmptyState
          icon={<CloudOff size={32} aria-hidden />}
          title={translate('Gönderiler yüklenemedi')}
          action={retry(() => retryForum(forumId))}
        >
          {error}
        </EmptyState>
      );
    }
    return loaded && !loading ? <NoPosts hasFilter={tag !== null} canPost={canPost} /> : <PostsSkeleton />;
  }
  return (
    <>
      <ul aria-label={translate('Gönderiler')} aria-busy={loading}>
        {ids.map((id) => {
          const post = posts[id];
          return (
            post && (
              <li key={id}>
                <ForumPostCard post={post} tags={tags} />
              </li>
            )
          );
        })}
      </ul>
      <div ref={end} className="end">
        {error ? (
          <>
            <p role="alert">{error}</p>
            {retry(() => (hasMore ? loadMore(forumId) : retryForum(forumId)))}
          </>
        ) : (
          hasMore && <p role="status">{loading && translate('Yükleniyor…')}</p>
        )}
      </div>
    </>
  );
}

function NoPosts({ hasFilter, canPost }: { hasFilter: boolean; canPost: boolean }) {
  const hint = hasFilter
    ? translate('Başka bir etiket seç ya da süzgeci kaldır.')
    : canPost
      ? translate('İlk konuyu sen aç: her gönderinin kendi yanıtları olur, sohbet karışmaz.')
      : translate('Bir gönderi açıldığında burada görünür.');
  return (
    <EmptyState
      icon={<MessagesSquare size={32} aria-hidden />}
      title={hasFilter ? translate('Bu etikette gönderi yok') : translate('Henüz gönderi yok')}
    >
      {hint}
    </EmptyState>
  );
}

const PostsSkeleton = () => (
  <ul aria-busy aria-label={translate('Gönderiler yükleniyor')}>
    {[0, 1, 2].map((place) => (
      <li key={place}>
        <div className="forum-post">
          <Skeleton className="size-10 rounded-full!" />
          <span className="words grid gap-2">
            <Skeleton className="h-3 w-[58%]" />
            <Skeleton className="h-3 w-[92%]" />
            <Skeleton className="h-3 w-[34%]" />
          </span>
        </div>
      </li>
    ))}
  </ul>
);

/** By forum the post that stood at the top of the window, and how far it was below the edge. */
const places = new Map<Id, { postId: string; top: number }>();

/** Whoever comes back from a post finds the list where they left it. */
function useReadingPlace(forumId: Id, scroller: RefObject<HTMLDivElement | null>): void {
  useLayoutEffect(() => {
    const box = scroller.current!;
    const cards = () => [...box.querySelectorAll<HTMLElement>('[data-post]')];
    const topOf = (card: HTMLElement) => card.getBoundingClientRect().top - box.getBoundingClientRect().top;
    const place = places.get(forumId);
    const card = place && cards().find(({ dataset }) => dataset.post === place.postId);
    if (card) box.scrollBy(0, topOf(card) - place.top);
    return () => {
      const first = box.scrollTop > 0 && cards().find((one) => topOf(one) + one.offsetHeight > 0);
      if (first) places.set(forumId, { postId: first.dataset.post!, top: topOf(first) });
      else places.delete(forumId);
    };
  }, [forumId, scroller]);
}
