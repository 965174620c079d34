/*
 * Sends one line to a person from their card and keeps the draft and any refusal per user id
 * outside the component. Closing the card therefore loses neither, and signing out empties both. A
 * draft is cleared as soon as it is sent and put back if that fails. A 403 replaces the field with
 * its reason until the two are friends, while other failures appear as a toast.
 */
import { MessageSquareOff } from 'lucide-react';
import { type KeyboardEvent, useEffect, useRef } from 'react';
import { MESSAGE_MAX_LENGTH } from '../../../domain/limits.ts';
import type { Id, User } from '../../../domain/records.ts';
import { ApiError } from '../../core/api/index.ts';
import { createStore } from '../../core/create-store.ts';
import { hasScreenKeyboard, hasTypedSince } from '../../core/hands.ts';
import { showConversationWith } from '../../core/people/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { emptyOnSignOut } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { EmojiButton } from '../../messaging/composer/EmojiButton.tsx';
import { replaceText } from '../../messaging/composer/replace-text.ts';
import { queueMessage } from '../../messaging/outbox/send-queue.ts';
import { toast, useSubmit } from '../../shell/kit/index.ts';

/** Why somebody takes no messages from me, until we are friends. */
const quickMessageErrors = createStore<Record<Id, string | undefined>>(() => ({}));
// The true replaces the whole state; merging an empty object would leave the old entries in place.
emptyOnSignOut(() => quickMessageErrors.setState({}, true));

/** What was begun to write to somebody. A card closes easily, with a look at another window for instance. */
const begun = createStore<Record<Id, string | undefined>>(() => ({}));
// Replaces here as well, so the next account doesn't find the drafts of the last one.
emptyOnSignOut(() => begun.setState({}, true));

/** One line to somebody, without going to the conversation first. */
export function QuickMessageBox({ user, onSent }: { user: User; onSent(): void }) {
  const refusal = quickMessageErrors((errors) => errors[user.id]);
  const isFriend = ClientStore(({ friends }) => friends[user.id]?.status === 'friend');
  // Forgets the refusal once we are friends, so it doesn't come back if the friendship ends later.
  useEffect(() => {
    if (isFriend) quickMessageErrors.setState({ [user.id]: undefined });
  }, [isFriend, user.id]);

  // Friendship is tested here too, since the effect above clears the refusal only after this
  // render.
  if (!refusal || isFriend) return <MessageField user={user} onSent={onSent} />;
  return (
    <p role="status" className="quick-message">
      <MessageSquareOff size={18} aria-hidden />
      {refusal}
    </p>
  );
}

function MessageField({ user, onSent }: { user: User; onSent(): void }) {
  const name = user.display_name;
  const field = useRef<HTMLInputElement>(null);
  const text = begun((texts) => texts[user.id] ?? '');
  const setText = (next: string) => begun.setState({ [user.id]: next });

  const send = async () => {
    const content = text.trim();
    if (!content) return;
    // Cleared before the wait, so the next line can be typed while this one is on its way.
    setText('');
    const asked = performance.now();
    try {
      queueMessage({ channelId: await showConversationWith(user.id), content });
    } catch (failure) {
      // Puts the failed text in front of what was typed meanwhile: "hello" failing after " again"
      // was begun gives "hello again". The error is thrown on, so that useSubmit can report it.
      setText(text + (begun.getState()[user.id] ?? ''));
      throw failure;
    }
    // Somebody has begun the next line.
    if (!hasTypedSince(asked)) onSent();
  };
  const { submit } = useSubmit(send, translate('Mesaj gönderilemedi.'), (why, failure) => {
    if (!why) return;
    // Storing the reason makes QuickMessageBox swap the field for the notice.
    if (failure instanceof ApiError && failure.status === 403)
      quickMessageErrors.setState({ [user.id]: why });
    else toast.error(why);
  });
  const handleKey = (event: KeyboardEvent) => {
    // The Enter that confirms an input method's composition must not send the message.
    if (event.key === 'Enter' && !event.nativeEvent.isComposing) submit(event);
  };

  useEffect(() => {
    const input = field.current!;
    const focused = document.activeElement;
    // Focus is free when nothing has it, or when it rests on something around the field, such as
    // the body or the card. A field elsewhere that is being typed in keeps it.
    const isFree = !focused || focused.contains(input);
    if (isFree && !hasScreenKeyboard()) input.focus({ preventScroll: true });
  }, []);

  return (
    <div className="quick-message">
      <input
        ref={field}
        aria-label={translate('{name} kullanıcısına mesaj', { name })}
        placeholder={translate('@{name} kullanıcısına mesaj gönder', { name })}
        maxLength={MESSAGE_MAX_LENGTH}
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={handleKey}
      />
      <EmojiButton onPick={(emoji) => replaceText(field.current!, emoji)} />
    </div>
  );
}
