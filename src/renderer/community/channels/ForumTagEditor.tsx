/*
 * Edits the tags of one forum as a draft laid over the stored list. The stored tags come from the
 * forum store; until they are there a loader fetches them, then a form takes its place. The first
 * change makes a draft, which holds the rows and the stored tags they were based on. Each render
 * merges that draft with the tags as they are now, so changes by others appear while somebody is
 * still typing. Saving sends the whole merged list, puts the answer in the store and drops the
 * draft.
 */
import { Plus, Trash2 } from 'lucide-react';
import { type MouseEvent, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { FORUM_TAG_NAME_MAX, MAX_FORUM_TAGS } from '../../../domain/limits.ts';
import type { Channel, ForumTag, Id } from '../../../domain/records.ts';
import { apiErrorText, communityApi } from '../../core/api/index.ts';
import { forumStore, setTags } from '../../core/forums/index.ts';
import { translate } from '../../core/translate.ts';
import { useLoaded } from '../../core/use-loaded.ts';
import { EmojiButton } from '../../shell/EmojiButton.tsx';
import { Button, TextInput, toast, Tooltip, useSubmit } from '../../shell/kit/index.ts';
import { SettingsGroup } from '../../shell/settings-frame/index.ts';
import { ListSkeleton, LoadFailure } from '../server-settings/loading.tsx';

/** The tags that the posts of a forum can have. They are saved by themselves. */
export function ForumTagEditor({ channel: { id } }: { channel: Channel }) {
  // Undefined until loaded. A forum without tags has an empty array, which is truthy, so it gets
  // the form and not the loader.
  const tags = forumStore((state) => state.tags[id]);
  // Serves as the key of Loading: a new number makes React mount a fresh one, which starts over
  // with its request.
  const [attempt, setAttempt] = useState(0);
  // Here, as the tags themselves are loaded anew after a lost connection.
  const [edited, setEdited] = useState<EditedTags>();
  return (
    <SettingsGroup
      title={translate('Gönderi etiketleri')}
      hint={translate(
        'Gönderi açan kişi en çok 5 etiket seçer; forumda etikete göre süzülür. Silinen etiket gönderilerden de kalkar.',
      )}
    >
      {/* Saving replaces them all, so nothing can be saved before they are known. */}
      {tags ? (
        <TagForm forumId={id} stored={tags} edited={edited} onEdit={setEdited} />
      ) : (
        <Loading key={attempt} forumId={id} onRetry={() => setAttempt(attempt + 1)} />
      )}
    </SettingsGroup>
  );
}

function Loading({ forumId, onRetry }: { forumId: Id; onRetry(): void }) {
  // The answer goes to the store and not into local state: once it is there, the selector in
  // ForumTagEditor finds the tags and the form replaces this loader.
  const loaded = useLoaded(async () => setTags(forumId, await communityApi.tags(forumId)));
  return loaded.state === 'failed' ? (
    <LoadFailure error={apiErrorText(loaded.error, translate('Etiketler yüklenemedi.'))} onRetry={onRetry} />
  ) : (
    <ListSkeleton />
  );
}

interface TagRow {
  /** None before it is saved. */
  id?: Id;
  /**
   * The React key: the id of a stored tag, or "new-1" and so on for an added one. It stays the
   * same while the row is edited, so its input keeps the focus.
   */
  key: string;
  name: string;
  /**
   * An empty string for none, where a stored tag has null. rowOf and save translate between the
   * two.
   */
  emoji: string;
}

/**
 * The draft. Both fields are set together at each edit, as joinRows can tell the user's changes
 * from those of others only by comparing them.
 */
interface EditedTags {
  rows: TagRow[];
  /** What was stored at the last edit. */
  known: readonly ForumTag[];
}

const rowOf = ({ id, name, emoji }: ForumTag): TagRow => ({ id, key: id, name, emoji: emoji ?? '' });

/**
 * Shared by all forms and never set back, so a key isn't used twice, not even after a reset.
 */
let lastNew = 0;

/** With what others have made, renamed and deleted since the last edit. */
const joinRows = ({ rows, known }: EditedTags, stored: readonly ForumTag[]): TagRow[] => [
  ...rows.flatMap((row) => {
    // Not stored yet, so nothing that others do can concern it.
    if (!row.id) return [row];
    const [before, now] = [known, stored].map((tags) => tags.find(({ id }) => id === row.id));
    // Compared with the tag as it was at the last edit, not as it is now. If "Ses" was renamed to
    // "Müzik" by somebody else, an untouched row "Ses" takes the new name, while a row changed to
    // "Sesler" stays. Name and emoji count together: changing one keeps both. Without a known tag
    // the names already differ, so before.emoji isn't reached.
    const isEdited = row.name !== before?.name || row.emoji !== (before.emoji ?? '');
    // A tag that others deleted takes its row with it, even an edited one.
    return now ? [isEdited ? row : rowOf(now)] : [];
  }),
  ...stored.filter((tag) => !known.some(({ id }) => id === tag.id)).map(rowOf),
];

interface TagFormProps {
  forumId: Id;
  stored: readonly ForumTag[];
  /** Nothing while the rows are as they are stored. */
  edited: EditedTags | undefined;
  /**
   * Undefined drops the draft, and the form shows the stored tags again.
   */
  onEdit(edited: EditedTags | undefined): void;
}

function TagForm({ forumId, stored, edited, onEdit }: TagFormProps) {
  // Filled by the name check in save as well as by a failed request.
  const [error, setError] = useState<string>();
  const form = useRef<HTMLFormElement>(null);
  const rows = edited ? joinRows(edited, stored) : stored.map(rowOf);
  // The rows are already the merged ones, so known must move up to the current tags with them.
  // With an older known, a tag added by somebody else would be in the rows and be appended a
  // second time. A removed row stays away for the same reason: its tag is known.
  const edit = (next: TagRow[]) => onEdit({ rows: next, known: stored });
  const change = (place: number, fields: Partial<TagRow>) =>
    edit(rows.with(place, { ...rows[place]!, ...fields }));

  const save = async () => {
    // A new row goes out without an id. An emptied emoji becomes null, and names lose the spaces
    // around them.
    const tags = rows.map(({ id, name, emoji }) => ({
      ...(id && { id }),
      name: name.trim(),
      emoji: emoji.trim() || null,
    }));
    // Names are checked after trimming, so one of spaces alone counts as missing. Nothing is sent
    // and the draft stays.
    if (!tags.every(({ name }) => name)) return setError(translate('Her etiketin bir adı olmalı.'));
    // The store gets the answer before the draft is dropped, so the rows then come from the saved
    // tags. If the request fails, neither happens and the edits are kept.
    setTags(forumId, await communityApi.setTags(forumId, tags));
    onEdit(undefined);
    toast.success(translate('Etiketler kaydedildi'));
  };
  const { isBusy, submit } = useSubmit(save, translate('Etiketler kaydedilemedi.'), setError);
  const reset = () => {
    onEdit(undefined);
    setError(undefined);
  };

  const add = () => {
    lastNew += 1;
    // Without flushSync the new row wouldn't be in the document yet, and the query below would
    // find the row before it, or none.
    flushSync(() => edit([...rows, { key: `new-${lastNew}`, name: '', emoji: '' }]));
    form.current?.querySelector<HTMLElement>('li:last-child input')?.focus();
  };
  const remove = (place: number) => (event: MouseEvent<HTMLElement>) => {
    // The keys go on at the next row, or at the last.
    const row = event.currentTarget.closest('li');
    const next = row?.nextElementSibling ?? row?.previousElementSibling;
    // The focus moves while the row still exists, as it would be lost with the removed button.
    // When no other row is left, the button for adding gets it.
    (next?.querySelector('input') ?? form.current?.querySelector<HTMLElement>('.add'))?.focus();
    edit(rows.toSpliced(place, 1));
  };

  return (
    <form
      ref={form}
      onSubmit={(event) => {
        event.preventDefault();
        // Enter in a field can submit the form even while the save button isn't shown.
        if (edited) submit();
      }}
    >
      {/* What is changed while it is being saved would be lost. */}
      <fieldset disabled={isBusy}>
        {rows.length ? (
          <ol className="grid gap-2">
            {rows.map(({ key, name, emoji }, place) => (
              <li key={key} className="flex items-center gap-2">
                <EmojiButton
                  emoji={emoji || null}
                  label={
                    emoji
                      ? translate('{n}. etiketin emojisi: {emoji}. Değiştir', { n: place + 1, emoji })
                      : translate('{n}. etiket için emoji seç', { n: place + 1 })
                  }
                  unicodeOnly
                  onPick={(next) => change(place, { emoji: next })}
                  onRemove={() => change(place, { emoji: '' })}
                />
                <TextInput
                  aria-label={translate('{n}. etiketin adı', { n: place + 1 })}
                  maxLength={FORUM_TAG_NAME_MAX}
                  autoComplete="off"
                  placeholder={translate('Etiket adı')}
                  value={name}
                  onChange={({ target }) => change(place, { name: target.value })}
                />
                <Tooltip label={translate('Etiketi sil')}>
                  <button
                    type="button"
                    aria-label={
                      name.trim() ? translate('{name} sil', { name: name.trim() }) : translate('Etiketi sil')
                    }
                    className="kit-icon-button"
                    onClick={remove(place)}
                  >
                    <Trash2 size={18} aria-hidden />
                  </button>
                </Tooltip>
              </li>
            ))}
          </ol>
        ) : (
          <p className="text-muted">{translate('Henüz etiket yok.')}</p>
        )}
        {error && (
          <p role="alert" className="mt-2 text-small text-danger-text">
            {error}
          </p>
        )}
        <div className="mt-3 flex flex-wrap items-center gap-2">
          <Button
            variant="secondary"
            size="sm"
            className="add"
            disabled={rows.length >= MAX_FORUM_TAGS}
            onClick={add}
          >
            <Plus size={16} aria-hidden />
            {translate('Etiket ekle')}
          </Button>
          <span className="flex-1 text-small text-muted tabular-nums">
            {rows.length}/{MAX_FORUM_TAGS}
          </span>
          {edited && (
            <>
              <Button variant="ghost" size="sm" onClick={reset}>
                {translate('Sıfırla')}
              </Button>
              <Button type="submit" size="sm" busy={isBusy && translate('Kaydediliyor…')}>
                {translate('Etiketleri kaydet')}
              </Button>
            </>
          )}
        </div>
      </fieldset>
    </form>
  );
}
