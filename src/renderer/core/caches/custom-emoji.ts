/** The custom emoji that I may use, of all my servers and my own. */
import type { Emoji, Id } from '../../../domain/records.ts';
import { restApi } from '../api/index.ts';
import { createStore } from '../create-store.ts';
import { gateway } from '../gateway/index.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';

export const customEmojiStore = createStore<{ list: Emoji[] }>(() => ({ list: [] }));

let reload: Promise<void> | undefined;
let isReloadWanted = false;

emptyOnSignOut(() => {
  reload = undefined;
  isReloadWanted = false;
  customEmojiStore.setState({ list: [] });
});

/** Asked for again while it runs, it runs once more, however often it was asked for. */
export function reloadCustomEmoji(): void {
  if (reload) {
    isReloadWanted = true;
    return;
  }
  reload = restApi
    .emojis()
    .then(
      (list) => customEmojiStore.setState({ list }),
      // The old list is better than none, and the next `ready` asks again.
      () => {},
    )
    .finally(() => {
      reload = undefined;
      if (!isReloadWanted) return;
      isReloadWanted = false;
      reloadCustomEmoji();
    });
}

export const upsertCustomEmoji = (emoji: Emoji): void =>
  change((list) =>
    list.some(({ id }) => id === emoji.id)
      ? list.map((known) => (known.id === emoji.id ? emoji : known))
      : [...list, emoji],
  );

export const removeCustomEmoji = (emojiId: Id): void => keepOnly((emoji) => emoji.id !== emojiId);

/** Keeps the list current. Called once; returns what ends it. */
export function setupEmojiSync(): () => void {
  let me: Id | undefined;
  return gateway.on(({ t, d }) => {
    switch (t) {
      case 'ready':
        me = d.user.id;
        return reloadCustomEmoji();
      case 'server_add':
        return reloadCustomEmoji();
      case 'member_join':
        return d.member.user.id === me ? reloadCustomEmoji() : undefined;
      case 'server_remove':
        return keepOnly((emoji) => emoji.server_id !== d.server_id);
      case 'emoji_create':
      case 'emoji_update':
        return upsertCustomEmoji(d);
      case 'emoji_delete':
        return removeCustomEmoji(d.id);
    }
  });
}

const keepOnly = (keep: (emoji: Emoji) => boolean) => change((list) => list.filter(keep));

function change(next: (list: Emoji[]) => Emoji[]): void {
  // The list that is on its way may not know of it yet.
  if (reload) isReloadWanted = true;
  customEmojiStore.setState(({ list }) => ({ list: next(list) }));
}
