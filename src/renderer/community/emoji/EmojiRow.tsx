/*
 * Draws one custom emoji as a list row: its picture, a name that can be edited in place, who
 * uploaded it, and a delete button. Typing changes only state inside the name field; leaving the
 * field commits, which checks the name, sends the rename and puts the answered emoji into the
 * cache. Deleting goes through the confirm dialog of uiStore, and the cache entry is removed after
 * the server has answered.
 */
import { Trash2 } from 'lucide-react';
import { type KeyboardEvent, useState } from 'react';
import { EMOJI_NAME_MAX } from '../../../domain/limits.ts';
import type { Emoji, Id } from '../../../domain/records.ts';
import { emojiUrl, restApi } from '../../core/api/index.ts';
import { removeCustomEmoji, upsertCustomEmoji } from '../../core/caches/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { toast } from '../../core/toast.ts';
import { EMOJI_NAME_PATTERN } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, Tooltip, useSubmit } from '../../shell/kit/index.ts';

interface EmojiRowProps {
  emoji: Emoji;
  /**
   * Without it the row leaves out the uploader.
   */
  serverId?: Id;
}

/** One emoji: its name can be changed in place. */
export const EmojiRow = ({ emoji, serverId }: EmojiRowProps) => (
  <li className="flex min-h-12 items-center gap-3 border-t border-line first:border-0">
    <img
      src={emojiUrl(emoji.id)}
      alt=""
      draggable={false}
      loading="lazy"
      className="size-8 flex-none object-contain"
    />
    <NameField emoji={emoji} />
    {emoji.animated && <span className="kit-tag">GIF</span>}
    <span className="flex-1" />
    {serverId && <Uploader serverId={serverId} userId={emoji.created_by} />}
    <Tooltip label={translate('Sil')}>
      <button
        type="button"
        aria-label={translate(':{name}: emojisini sil', { name: emoji.name })}
        className="kit-icon-button"
        onClick={() => askToDelete(emoji)}
      >
        <Trash2 size={18} aria-hidden />
      </button>
    </Tooltip>
  </li>
);

function NameField({ emoji }: { emoji: Emoji }) {
  // What was typed belongs to the name that it changes: when somebody else changes that, it's gone.
  const [edit, setEdit] = useState({ of: emoji.name, name: emoji.name });
  // With edit { of: 'kedi', name: 'ked' }, 'ked' shows while the emoji is called 'kedi'. Once it
  // is called 'aslan', by whomever, the edit no longer matches and 'aslan' shows, with no effect
  // needed to reset the state.
  const name = edit.of === emoji.name ? edit.name : emoji.name;
  const isValid = EMOJI_NAME_PATTERN.test(name);
  const write = (text: string) => setEdit({ of: emoji.name, name: text });

  const { isBusy, submit } = useSubmit(
    async () => upsertCustomEmoji(await restApi.renameEmoji(emoji.id, name)),
    translate('Ad değiştirilemedi.'),
    (why) => {
      // Calls without an error text need nothing; with one, the typed name gives way to the stored
      // one.
      if (!why) return;
      toast.error(why);
      write(emoji.name);
    },
  );
  // Runs on each blur, so an unchanged name has to end here without a request. That also covers
  // leaving the field after Escape.
  const commit = () => {
    if (name === emoji.name) return;
    if (!isValid) {
      toast.error(translate('Emoji adı 2–32 karakter olmalı; yalnızca harf, rakam ve alt çizgi.'));
      return write(emoji.name);
    }
    submit();
  };
  const handleKey = (event: KeyboardEvent<HTMLInputElement>) => {
    // While an input method is composing, Enter and Escape belong to it and must neither commit
    // nor reset.
    if (event.nativeEvent.isComposing) return;
    // Blurring is what commits, by way of onBlur. Calling commit here too would send the rename
    // twice.
    if (event.key === 'Enter') event.currentTarget.blur();
    if (event.key !== 'Escape') return;
    // The settings stay open.
    event.stopPropagation();
    write(emoji.name);
  };

  return (
    <label
      className="kit-input small w-auto gap-0 text-faint not-focus-within:not-hover:bg-transparent not-focus-within:not-hover:shadow-none"
      style={isValid ? undefined : { boxShadow: 'inset 0 0 0 1px var(--color-danger)' }}
    >
      <span aria-hidden>:</span>
      <input
        type="text"
        aria-label={translate('Emoji adı')}
        aria-invalid={!isValid}
        maxLength={EMOJI_NAME_MAX}
        spellCheck={false}
        autoComplete="off"
        disabled={isBusy}
        className="field-sizing-content font-medium text-fg"
        value={name}
        onChange={({ currentTarget }) => write(currentTarget.value.replace(/\s/g, '_'))}
        onKeyDown={handleKey}
        onBlur={commit}
      />
      <span aria-hidden>:</span>
    </label>
  );
}

function Uploader({ serverId, userId }: { serverId: Id; userId: Id }) {
  // Whoever is not found among the loaded members gets the fallback label and no avatar.
  const member = ClientStore((state) => findMember(state.details[serverId]?.members, userId));
  return (
    <span className="flex w-24 items-center gap-2 text-small text-muted max-md:hidden">
      {member && <Avatar user={member.user} size={20} />}
      <span className="truncate">{member?.user.display_name ?? translate('Eski üye')}</span>
    </span>
  );
}

function askToDelete({ id, name }: Emoji): void {
  uiStore.getState().ask({
    title: translate(':{name}: silinsin mi?', { name }),
    body: translate('Eski mesajlarda ve tepkilerde emoji yerine adı görünür.'),
    action: translate('Sil'),
    underWay: translate('Siliniyor…'),
    danger: true,
    // The order matters: when the request rejects, the line after it is not reached and the emoji
    // stays in the cache.
    async run() {
      await restApi.deleteEmoji(id);
      removeCustomEmoji(id);
    },
  });
}
