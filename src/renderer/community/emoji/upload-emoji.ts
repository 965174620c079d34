/** Image files become emoji of a server, or of my own. */
import { PERSONAL_EMOJI_LIMIT, SERVER_EMOJI_LIMIT } from '../../../domain/limits.ts';
import type { Emoji, Id } from '../../../domain/records.ts';
import { apiErrorText, isAnswerLost, restApi } from '../../core/api/index.ts';
import { customEmojiStore, upsertCustomEmoji } from '../../core/caches/index.ts';
import { toast } from '../../core/toast.ts';
import { emojiNameFromFile } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { prepareEmojiImage } from '../../messaging/emoji/prepare-emoji-image.ts';

/** Without a server: my own. */
export type Holder = Id | undefined;

export const emojiLimit = (serverId: Holder): number =>
  serverId ? SERVER_EMOJI_LIMIT : PERSONAL_EMOJI_LIMIT;

export const emojisOf = (list: readonly Emoji[], serverId: Holder): Emoji[] =>
  list.filter(({ server_id, owner_id }) => (serverId ? server_id === serverId : owner_id !== null));

const currentEmojis = (serverId: Holder) => emojisOf(customEmojiStore.getState().list, serverId);

/** As many as there is room for; says how many are left out. */
export function filesWithRoom(files: readonly File[], serverId: Holder): readonly File[] {
  const max = emojiLimit(serverId);
  const kept = files.slice(0, Math.max(0, max - currentEmojis(serverId).length));
  const n = files.length - kept.length;
  if (n) toast.error(translate('En çok {max} emoji olabilir; {n} dosya eklenmedi.', { max, n }));
  return kept;
}

/** Never fails: says what went wrong with the file. */
export async function uploadEmoji(file: File, serverId: Holder): Promise<void> {
  try {
    const image = await prepareEmojiImage(file);
    const emoji = { name: freeName(emojiNameFromFile(file.name), currentEmojis(serverId)), ...image };
    const upload = () =>
      serverId ? restApi.createServerEmoji(serverId, emoji) : restApi.createMyEmoji(emoji);
    const uploadAgain = (failure: unknown) => {
      if (isAnswerLost(failure)) return upload();
      throw failure;
    };
    // Whoever chose the file anew would get another name for it.
    upsertCustomEmoji(await upload().catch(uploadAgain));
  } catch (error) {
    const reason = error instanceof Error ? error.message : translate('Yüklenemedi.');
    toast.error(`${file.name}: ${apiErrorText(error, reason)}`);
  }
}

/** "kedi", or else "kedi_2" and so on. */
function freeName(wanted: string, emojis: readonly Emoji[]): string {
  const taken = new Set(emojis.map(({ name }) => name.toLowerCase()));
  let name = wanted;
  for (let k = 2; taken.has(name.toLowerCase()); k += 1) name = `${wanted.slice(0, 29)}_${k}`;
  return name;
}
