import { type KeyboardEvent, useEffect, useRef, useState } from 'react';
import type { Id, Message } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { hasTypedSince } from '../../core/hands.ts';
import { ClientStore, rolesForChannel } from '../../core/store/index.ts';
import { composerStore, prefsStore } from '../../core/stores/index.ts';
import { emojiTokenIds, encodeChannelMentions, encodeRoleMentions } from '../../core/tokens/index.ts';
import { translate, translateRich } from '../../core/translate.ts';
import { GrowingTextArea, toast, useSubmit } from '../../shell/kit/index.ts';
import { resolveEmojiShortcodes } from '../composer/resolve-emoji-shortcodes.ts';
import { isSendKey, sendKeyLabel } from '../composer/send-key.ts';
import { type EditableText, editableText, withTokens } from './editable-text.ts';
import './actions.css';

/** What was typed so far: the row goes when its channel is left, or when many new messages push it out. */
let unfinished: { id: Id; original: EditableText; text: string } | undefined;

/** Stands in the place of a text while its author changes it. */
export function MessageEditor({ message }: { message: Message }) {
  const { id, channel_id, content, attachments } = message;
  const [isNew] = useState(() => unfinished?.id !== id);
  const [{ original, text: textAtStart }] = useState(() => {
    if (!isNew) return unfinished!;
    const editable = editableText(content, channel_id);
    return { original: editable, text: editable.text };
  });
  const [text, setText] = useState(textAtStart);
  useEffect(() => void (unfinished = { id, original, text }), [id, original, text]);
  const field = useRef<HTMLTextAreaElement>(null);
  useEffect(() => {
    // Who comes back to the channel writes in the composer: this one may be far out of sight.
    if (isNew) focusEnd(field.current!);
  }, [isNew]);
  // Where the keyboard was: the composer, when the editor was opened from there, or else this message.
  const [before] = useState(() => {
    const focused = document.querySelector<HTMLElement>(':focus-visible');
    return focused?.closest<HTMLElement>('[data-mid]') ?? focused;
  });
  const sendKey = prefsStore((prefs) => prefs.sendKey);

  const leave = () => {
    const next = before?.isConnected ? before : document.querySelector<HTMLElement>('.composer textarea');
    next?.focus();
  };
  const close = () => {
    const { editing, setEditing } = composerStore.getState();
    // Another message may be in the editor by now.
    if (editing !== id) return;
    unfinished = undefined;
    setEditing(null);
  };
  const cancel = () => {
    leave();
    close();
  };

  async function save() {
    const changed = text === original.text ? content : encode(message, original, text);
    if (changed === content) {
      cancel();
      return;
    }
    if (!changed && !attachments.length) {
      toast.error(translate('Mesaj boş olamaz. Silmek için Sil’i kullan.'));
      return;
    }
    // What is typed until the answer comes is for the next message, and the answer moves nobody.
    leave();
    const sentAt = performance.now();
    const updated = await restApi.editMessage(id, changed).catch((failure: unknown) => {
      if (!hasTypedSince(sentAt)) field.current?.focus();
      throw failure;
    });
    const { messages, handle } = ClientStore.getState();
    const shown = messages[channel_id]?.items.find((one) => one.id === id);
    // Where the connection has told it already, others may have reacted since, which the answer doesn't know of.
    if ((shown?.edited_at ?? '') < (updated.edited_at ?? '')) handle({ t: 'message_update', d: updated });
    close();
  }
  const { isBusy, submit } = useSubmit(save, translate('Mesaj düzenlenemedi.'));

  function onKeyDown(event: KeyboardEvent) {
    const { isComposing, keyCode } = event.nativeEvent;
    if (isComposing || keyCode === 229) return;
    if (event.key === 'Escape') cancel();
    else if (isSendKey(event)) submit();
    else return;
    event.preventDefault();
    event.stopPropagation();
  }

  return (
    <div className="message-editor">
      <GrowingTextArea
        ref={field}
        data-message-field={id}
        value={text}
        aria-label={translate('Mesajı düzenle')}
        // Not disabled: after a failure the keys come back here.
        readOnly={isBusy}
        onChange={({ currentTarget }) => setText(currentTarget.value)}
        onKeyDown={onKeyDown}
      />
      <p>
        {translateRich('Esc ile {cancel} · {key} ile {save}', {
          cancel: (
            <button type="button" onClick={cancel}>
              {translate('vazgeç')}
            </button>
          ),
          key: sendKeyLabel(sendKey),
          save: (
            <button type="button" disabled={isBusy} onClick={submit}>
              {translate('kaydet')}
            </button>
          ),
        })}
      </p>
    </div>
  );
}

function focusEnd(field: HTMLTextAreaElement): void {
  field.focus();
  field.setSelectionRange(field.value.length, field.value.length);
}

/** Old names get their old tokens back; new ones are looked up as in a new message. */
function encode({ channel_id, content }: Message, original: EditableText, text: string): string {
  const { knownChannels, details } = ClientStore.getState();
  const serverId = knownChannels[channel_id]?.server_id;
  const channels = (serverId && details[serverId]?.channels) || [];
  const emoji = resolveEmojiShortcodes(withTokens(original, text).trim(), serverId, emojiTokenIds(content));
  return encodeChannelMentions(encodeRoleMentions(emoji, rolesForChannel(channel_id)), channels);
}
