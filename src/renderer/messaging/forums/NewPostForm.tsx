import { type KeyboardEvent, useRef, useState } from 'react';
import { MAX_POST_TAGS, MESSAGE_MAX_LENGTH, POST_TITLE_MAX } from '../../../domain/limits.ts';
import type { Channel, ForumTag, Id } from '../../../domain/records.ts';
import { communityApi } from '../../core/api/index.ts';
import { upsertPost } from '../../core/forums/index.ts';
import { fromHere, goToPlace } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, Field, TextArea, TextInput, toast, useSubmit } from '../../shell/kit/index.ts';
import { setText } from '../composer/drafts.ts';
import { encodeText } from '../composer/send-message.ts';
import { draftStore } from '../shared/draft-store.ts';
import { TagChip } from './TagChip.tsx';

interface NewPostFormProps {
  forum: Channel;
  tags: readonly ForumTag[];
  onClose(): void;
}

export function NewPostForm({ forum, tags, onClose }: NewPostFormProps) {
  const titleKey = `${forum.id}.title`;
  // A look at another channel doesn't take away what was written.
  const title = draftStore(({ text }) => text[titleKey] ?? '');
  const content = draftStore(({ text }) => text[forum.id] ?? '');
  const [chosen, setChosen] = useState<Id[]>([]);
  const [error, setError] = useState<string>();
  const isComplete = title.trim() !== '' && content.trim() !== '';

  const create = async () => {
    const draft = {
      title: title.trim(),
      content: encodeText(content.trim(), forum.server_id),
      // One of them may have been deleted since.
      tag_ids: chosen.filter((id) => tags.some((tag) => tag.id === id)),
    };
    const isStillHere = fromHere();
    const post = await communityApi.createPost(forum.id, draft);
    upsertPost({ ...post, unread: false }, { top: true });
    discard();
    if (isStillHere()) goToPlace(post.server_id, post.id);
  };
  const discard = () => {
    setText(titleKey, '');
    setText(forum.id, '');
    onClose();
  };
  const form = useRef<HTMLFormElement>(null);
  const { isBusy, submit } = useSubmit(create, translate('Gönderi açılamadı.'), (why) => {
    if (form.current) setError(why);
    else if (why) toast.error(why);
  });

  const toggle = (id: Id) => {
    if (chosen.includes(id)) setChosen(chosen.filter((other) => other !== id));
    else if (chosen.length < MAX_POST_TAGS) setChosen([...chosen, id]);
  };
  const handleKey = (event: KeyboardEvent) => {
    const { key, ctrlKey, metaKey, nativeEvent } = event;
    if (nativeEvent.isComposing) return;
    if (key === 'Escape') onClose();
    else if (key === 'Enter' && (ctrlKey || metaKey)) {
      if (isComplete) submit();
    } else return;
    event.preventDefault();
    event.stopPropagation();
  };

  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- its keys work in every field
    <form
      ref={form}
      aria-label={translate('Yeni gönderi')}
      className="new-post"
      onSubmit={submit}
      onKeyDown={handleKey}
    >
      <Field label={translate('Başlık')}>
        {(id) => (
          <TextInput
            id={id}
            autoFocus
            placeholder={translate('Başlık')}
            maxLength={POST_TITLE_MAX}
            value={title}
            onChange={(event) => setText(titleKey, event.target.value)}
          />
        )}
      </Field>
      <Field label={translate('İlk mesaj')}>
        {(id) => (
          <TextArea
            id={id}
            rows={4}
            placeholder={translate('Ne sormak ya da paylaşmak istiyorsun?')}
            maxLength={MESSAGE_MAX_LENGTH}
            value={content}
            onChange={(event) => setText(forum.id, event.target.value)}
          />
        )}
      </Field>
      {tags.length > 0 && (
        <div role="group" aria-label={translate('Etiketler (en çok 5)')} className="kit-field">
          <span className="label">
            {translate('Etiketler')}
            {chosen.length >= MAX_POST_TAGS && <small role="status">{translate('En çok 5 etiket')}</small>}
          </span>
          <div className="chips">
            {tags.map((tag) => (
              <TagChip key={tag.id} tag={tag} on={chosen.includes(tag.id)} onClick={() => toggle(tag.id)} />
            ))}
          </div>
        </div>
      )}
      {error && (
        <p role="alert" className="text-danger-text">
          {error}
        </p>
      )}
      <footer data-under-toasts>
        <span className="kit-hint">{translate('Ctrl+Enter ile gönder')}</span>
        <Button variant="ghost" onClick={discard}>
          {translate('Vazgeç')}
        </Button>
        <Button type="submit" busy={isBusy} disabled={!isComplete}>
          {translate('Gönderiyi aç')}
        </Button>
      </footer>
    </form>
  );
}
