/*
 * Shows the custom emoji of one server, or one's own when no server is given, and takes new ones.
 * The header's button and the large button of the empty list both open the same hidden file input.
 * The chosen files are cut down to those there is room for and uploaded one after another, while
 * the header counts how many are left. The rows come from the shared emoji store and not from the
 * uploads here.
 */
import { SmilePlus, Upload } from 'lucide-react';
import { useRef, useState } from 'react';
import type { Id } from '../../../domain/records.ts';
import { customEmojiStore } from '../../core/caches/index.ts';
import { translate } from '../../core/translate.ts';
import { EMOJI_FILE_TYPES } from '../../messaging/emoji/prepare-emoji-image.ts';
import { Button } from '../../shell/kit/index.ts';
import { SettingsHeader } from '../../shell/settings-frame/index.ts';
import { EmojiRow } from './EmojiRow.tsx';
import { emojiLimit, emojisOf, filesWithRoom, uploadEmoji } from './upload-emoji.ts';

interface EmojiManagerSectionProps {
  /** Whose emoji are looked after; without it my own. */
  serverId?: Id;
}

/** A page of settings: the emoji that people add. */
export function EmojiManagerSection({ serverId }: EmojiManagerSectionProps) {
  // The selector hands out the stored list itself. Choosing the emoji of this server happens
  // outside it, so that the selector does not build a new array at each call.
  const list = customEmojiStore((state) => state.list);
  const emojis = emojisOf(list, serverId);
  const limit = emojiLimit(serverId);
  // A number and not a flag: it is shown on the button, and files chosen during an upload are
  // added to it.
  const [running, setRunning] = useState(0);
  const chooser = useRef<HTMLInputElement>(null);
  const choose = () => chooser.current?.click();

  // Only files that have room are counted. With three of them the count goes 3, 2, 1, 0, and the
  // button is busy until 0. Choosing nothing adds 0 and uploads nothing. The updates build on the
  // latest count, since this function outlives the render it was made in.
  const upload = async (chosen: readonly File[]) => {
    const files = filesWithRoom(chosen, serverId);
    setRunning((count) => count + files.length);
    for (const file of files) {
      await uploadEmoji(file, serverId);
      setRunning((count) => count - 1);
    }
  };

  return (
    <>
      <SettingsHeader
        hint={
          serverId
            ? translate(
                'Sunucunun üyeleri bu emojileri her yerde kullanabilir: başka sunucularda, özel mesajlarda ve tepkilerde.',
              )
            : translate(
                'Kendi emojilerin yalnızca senin: her sunucuda, özel mesajlarda ve tepkilerde kullanırsın. Herkes görür.',
              )
        }
        action={
          <Button
            size="sm"
            busy={running > 0 && translate('Yükleniyor ({n})', { n: running })}
            disabled={emojis.length >= limit}
            onClick={choose}
          >
            <Upload size={16} aria-hidden />
            {translate('Emoji yükle')}
          </Button>
        }
      >
        {serverId ? translate('Emojiler') : translate('Emojilerim')}
      </SettingsHeader>
      <input
        ref={chooser}
        type="file"
        multiple
        hidden
        accept={EMOJI_FILE_TYPES.join()}
        onChange={({ currentTarget }) => {
          // The files are copied into an array before the value is cleared, because clearing also
          // empties the input's own list while the upload is still running.
          void upload([...(currentTarget.files ?? [])]);
          // The same files can be chosen again.
          currentTarget.value = '';
        }}
      />
      <div className="mt-4 flex justify-between gap-6 text-small text-muted">
        <p className="kit-hint">
          {translate(
            "PNG, JPEG ve WebP kendiliğinden 128 px'e küçültülür; GIF en çok 256 KB. Ad 2–32 harf, rakam ya da alt çizgi olur; mesajda :ad: diye yazılır.",
          )}
        </p>
        <span className="flex-none tabular-nums">
          {emojis.length} / {limit}
        </span>
      </div>
      {emojis.length ? (
        <ul className="mt-3">
          {emojis.map((emoji) => (
            <EmojiRow key={emoji.id} emoji={emoji} serverId={serverId} />
          ))}
        </ul>
      ) : (
        <button
          type="button"
          className="mt-4 flex h-[88px] w-full items-center justify-center gap-2 rounded-lg border border-dashed border-control font-medium text-muted hover:bg-hover hover:text-fg"
          onClick={choose}
        >
          <SmilePlus size={18} aria-hidden />
          {translate('Henüz emoji yok. Görsel seçmek için tıkla.')}
        </button>
      )}
    </>
  );
}
