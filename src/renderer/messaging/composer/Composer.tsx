import { SendHorizontal } from 'lucide-react';
import { type ChangeEvent, type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react';
import { MESSAGE_MAX_LENGTH } from '../../../domain/limits.ts';
import { gateway } from '../../core/gateway/index.ts';
import { hasScreenKeyboard } from '../../core/hands.ts';
import { composerStore } from '../../core/stores/index.ts';
import { parseEmojiToken } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { steadyNow } from '../../core/server-time.ts';
import { GrowingTextArea, IconButton, toast, useNarrowLayout } from '../../shell/kit/index.ts';
import type { ChatChannel } from '../shared/chat-channel.ts';
import { draftStore } from '../shared/draft-store.ts';
import { loadLatePieces, SuggestionList, UploadTiles } from '../late.ts';
import { AddButton } from './AddButton.tsx';
import { composerLabel, fitPlaceholder } from './composer-texts.ts';
import { setText } from './drafts.ts';
import { DropOverlay } from './DropOverlay.tsx';
import { editLastOwnMessage } from './edit-last-message.ts';
import { EmojiButton } from './EmojiButton.tsx';
import { replaceText } from './replace-text.ts';
import { ReplyBar } from './ReplyBar.tsx';
import { rememberPickedEmoji } from './resolve-emoji-shortcodes.ts';
import { insideCodeBlock, isSendKey } from './send-key.ts';
import { sendComposerMessage, sendGif } from './send-message.ts';
import { SlowModeCountdown } from './SlowModeCountdown.tsx';
import type { SuggestionItem } from './suggestions.ts';
import { TypingIndicator } from './TypingIndicator.tsx';
import { useComposerFocus } from './use-composer-focus.ts';
import { useFileDrop } from './use-file-drop.ts';
import { optionId, useSuggestions } from './use-suggestions.ts';
import './composer.css';

interface ComposerProps {
  channel: ChatChannel;
  /** Seconds; 0 for who is exempt. */
  slowmode: number;
}

const TYPING_REPORT_MS = 3000;
/** From here on the user sees how many characters are left. */
const FEW_LEFT = 200;

/** Where a message is written. One stands in one channel for all its life. */
export function Composer({ channel, slowmode }: ComposerProps) {
  const { id } = channel;
  const text = draftStore((drafts) => drafts.text[id] ?? '');
  const hasUploads = draftStore(({ uploads }) => Boolean(uploads[id]));
  const replies = composerStore((state) => state.replyTo);
  const replyTo = replies[id];
  const isNarrow = useNarrowLayout();
  // Its Enter key makes lines: the button beside the text sends.
  const sendsByButton = isNarrow && hasScreenKeyboard();
  const field = useRef<HTMLTextAreaElement>(null);
  const [caret, setCaret] = useState<number | null>(null);
  const reportedAt = useRef(0);
  const suggestions = useSuggestions(channel, text, caret);

  const cancelReply = () => composerStore.getState().setReply(id, null);
  const takeFiles = (files: File[]) => {
    // What they are is written next.
    field.current?.focus();
    void loadLatePieces().then(
      ({ addComposerFiles }) => addComposerFiles(id, files),
      () => toast.error(translate('Yüklenemedi')),
    );
  };
  const isDropping = useFileDrop(takeFiles);

  // Measured again whenever the field gets wider or narrower.
  useLayoutEffect(() => {
    const textarea = field.current!;
    const fit = () => {
      textarea.placeholder = fitPlaceholder(channel, textarea);
    };
    fit();
    const observer = new ResizeObserver(fit);
    observer.observe(textarea);
    return () => observer.disconnect();
  }, [channel]);
  useComposerFocus(field, replies);

  function write({ currentTarget }: ChangeEvent<HTMLTextAreaElement>) {
    const { value, selectionStart } = currentTarget;
    setText(id, value);
    setCaret(selectionStart);
    if (!value.trim() || steadyNow() - reportedAt.current <= TYPING_REPORT_MS) return;
    reportedAt.current = steadyNow();
    gateway.send('typing', { channel_id: id });
  }

  function send() {
    if (sendComposerMessage(channel, slowmode)) reportedAt.current = 0;
    field.current?.focus();
  }

  function pick({ insert, mark }: SuggestionItem) {
    if (mark.kind === 'custom') rememberPickedEmoji(mark.emoji);
    replaceText(field.current!, insert, suggestions!.start, caret!);
  }

  function insertEmoji(emoji: string) {
    const custom = parseEmojiToken(emoji);
    if (custom) rememberPickedEmoji(custom);
    replaceText(field.current!, custom ? `:${custom.name}: ` : emoji);
  }

  /** Gives a key to the suggestions; false when it is none of theirs. */
  function takeForSuggestions({ key, shiftKey, altKey }: KeyboardEvent): boolean {
    if (!suggestions || altKey) return false;
    const { items, active, setActive, dismiss } = suggestions;
    if (key === 'ArrowDown') setActive((active + 1) % items.length);
    else if (key === 'ArrowUp') setActive((active - 1 + items.length) % items.length);
    else if (key === 'Tab' || (key === 'Enter' && !shiftKey)) pick(items[active]!);
    else if (key === 'Escape') dismiss();
    else return false;
    return true;
  }

  function composerKeyDown(event: KeyboardEvent<HTMLTextAreaElement>) {
    const { key, nativeEvent, currentTarget } = event;
    // An input method is at work: the key is for it. Some browsers say so only by the old code.
    if (nativeEvent.isComposing || nativeEvent.keyCode === 229) return;
    const isInCode = () => insideCodeBlock(currentTarget.value, currentTarget.selectionStart);
    const isPlain = !event.altKey && !event.ctrlKey && !event.metaKey && !event.shiftKey;
    if (takeForSuggestions(event)) event.stopPropagation();
    else if (!sendsByButton && isSendKey(event, isInCode)) send();
    else if (key === 'Escape' && replyTo) cancelReply();
    else if (key !== 'ArrowUp' || !isPlain || text || hasUploads || !editLastOwnMessage(id)) return;
    event.preventDefault();
  }

  const left = MESSAGE_MAX_LENGTH - Array.from(text).length;
  return (
    <div data-under-toasts className="composer">
      {suggestions && <SuggestionList {...suggestions} onPick={pick} />}
      <div className="composer-box">
        {replyTo && <ReplyBar message={replyTo} onCancel={cancelReply} />}
        {hasUploads && <UploadTiles channelId={id} onButtonGone={() => field.current?.focus()} />}
        <div className="entry-row">
          <AddButton channel={channel} slowmode={slowmode} onFiles={takeFiles} />
          <GrowingTextArea
            ref={field}
            data-message-field={id}
            value={text}
            aria-label={composerLabel(channel)}
            aria-autocomplete="list"
            aria-haspopup="listbox"
            aria-controls={suggestions?.listId}
            aria-activedescendant={suggestions && optionId(suggestions.listId, suggestions.active)}
            enterKeyHint={sendsByButton ? 'enter' : 'send'}
            onChange={write}
            onSelect={({ currentTarget }) => setCaret(currentTarget.selectionStart)}
            onKeyDown={composerKeyDown}
            onPaste={(event) => {
              const { files, types } = event.clipboardData;
              // Cells of a table bring a picture of themselves along.
              const isText = types.includes('text/plain') && types.includes('text/html');
              if (!files.length || isText) return;
              event.preventDefault();
              takeFiles([...files]);
            }}
          />
          {left < FEW_LEFT && <output className={left < 0 ? 'text-danger-text' : undefined}>{left}</output>}
          <EmojiButton onPick={insertEmoji} onGif={(address) => sendGif(channel, slowmode, address)} />
          {isNarrow && (text.trim() || hasUploads) && (
            <IconButton
              label={translate('Gönder')}
              className="send"
              onMouseDown={(event) => event.preventDefault()}
              onClick={send}
            >
              <SendHorizontal size={20} aria-hidden />
            </IconButton>
          )}
        </div>
      </div>
      <div className="under-composer">
        <TypingIndicator channelId={id} />
        {slowmode > 0 && <SlowModeCountdown channelId={id} slowmode={slowmode} />}
      </div>
      {isDropping && <DropOverlay channel={channel} />}
    </div>
  );
}
