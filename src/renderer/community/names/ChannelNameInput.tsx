/*
 * An input for channel and category names that rewrites the text as it is typed, offers emoji for
 * a shortcode at the caret and has a button to pick one. The name belongs to the parent. Typing,
 * suggestions and picker all end in `type`, which normalises the text, passes it to `onChange` and
 * notes where the caret belongs; a layout effect puts it there after the render. Text that is
 * still being composed goes to the parent raw and is normalised when the composition ends.
 */
import { SmilePlus } from 'lucide-react';
import { type KeyboardEvent, useId, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { graphemeCount, NAME_MAX_GRAPHEMES, splitLeadingEmoji } from '../../core/text.ts';
import { translate } from '../../core/translate.ts';
import { searchEmojiByName } from '../../messaging/composer/emoji-shortcodes.ts';
import { ChannelKindIcon } from '../../shell/channels/index.ts';
import { Tooltip, useAnchor } from '../../shell/kit/index.ts';
import { Slot } from '../../shell/slots.tsx';
import { EmojiSuggestionList, suggestionId } from './EmojiSuggestionList.tsx';
import { findShortcode, insertEmoji, type NamedKind, type TypedText, typeName } from './name-typing.ts';

interface ChannelNameInputProps {
  id: string;
  kind: NamedKind;
  value: string;
  /** Gets the name as it is going to look. */
  onChange(name: string): void;
  placeholder?: string;
  autoFocus?: boolean;
}

/**
 * The counter shows up once this many characters or fewer are left.
 */
const COUNT_FROM = 8;
const SUGGESTIONS = 6;
/** More than 32 visible characters can have; what is too long is cut anyway. */
const RAW_LENGTH = 160;

/** Writes names by their rules while they are typed, and knows emoji by their shortcodes. */
export function ChannelNameInput({
  id,
  kind,
  value,
  onChange,
  placeholder,
  autoFocus,
}: ChannelNameInputProps) {
  const field = useRef<HTMLInputElement>(null);
  // State and not a ref: the suggestion list needs the element as its anchor during a render, and
  // setting it brings that render about.
  const [box, setBox] = useState<HTMLDivElement | null>(null);
  /** Where the caret goes once the changed name is shown. */
  const nextCaret = useRef<number>(undefined);
  /** Before that the caret stands where nobody has put it. */
  const isTouched = useRef(false);
  // A key or a click in the field counts as putting the caret there. Focus given by code doesn't.
  const touch = () => {
    isTouched.current = true;
  };
  // Null once the field is left, which also takes the suggestions away.
  const [caret, setCaret] = useState<number | null>(null);

  // Without dependencies this runs after each render and before the browser paints. It is needed
  // because a value that differs from what was typed makes the browser move the caret to the end.
  // The place is cleared when read, so a later render doesn't pull the caret back, and a field
  // without the focus is left alone.
  useLayoutEffect(() => {
    const input = field.current!;
    const place = nextCaret.current;
    nextCaret.current = undefined;
    if (place !== undefined && document.activeElement === input) input.setSelectionRange(place, place);
  });

  // In a text channel "Genel " with the caret at 6 becomes "genel-" with the caret at 6, while "
  // Genel" with the caret at 7 becomes "genel" with the caret at 5.
  const type = (typed: TypedText) => {
    const next = typeName(typed, kind);
    nextCaret.current = next.caret;
    setCaret(next.caret);
    onChange(next.text);
  };
  // The place is read right after `type`, before the layout effect clears it. That effect does
  // nothing while the focus is elsewhere, as it may be after a click in the picker, so the next
  // frame brings the focus back and sets the caret itself.
  const insert = (emoji: string, start: number, end: number) => {
    type(insertEmoji(value, emoji, start, end));
    const place = nextCaret.current!;
    requestAnimationFrame(() => {
      field.current?.focus();
      field.current?.setSelectionRange(place, place);
    });
  };
  const suggestions = useSuggestions(value, caret, insert);
  // Can drop below zero during a composition, as the raw text isn't cut until it ends.
  const left = NAME_MAX_GRAPHEMES - graphemeCount(value);

  return (
    <div ref={setBox} className="kit-input">
      {kind !== 'category' && <ChannelKindIcon kind={kind} size={16} />}
      <input
        ref={field}
        id={id}
        type="text"
        role="combobox"
        aria-autocomplete="list"
        aria-expanded={suggestions.items.length > 0}
        aria-controls={suggestions.listId}
        aria-activedescendant={suggestions.activeId}
        autoComplete="off"
        spellCheck={false}
        maxLength={RAW_LENGTH}
        placeholder={placeholder}
        autoFocus={autoFocus}
        value={value}
        onChange={({ target, nativeEvent }) => {
          // Read once, so that text and caret come from the same moment whichever way the change
          // goes on.
          const typed = typedText(target);
          if (!(nativeEvent as InputEvent).isComposing) return type(typed);
          // Phones compose every word, and write it again when it's changed under them.
          setCaret(typed.caret);
          onChange(typed.text);
        }}
        onCompositionEnd={({ currentTarget }) => type(typedText(currentTarget))}
        onSelect={({ currentTarget }) => setCaret(currentTarget.selectionStart)}
        onBlur={() => setCaret(null)}
        onKeyDown={suggestions.onKeyDown}
        onKeyUp={touch}
        onClick={touch}
      />
      {left <= COUNT_FROM && (
        <span
          role="status"
          aria-label={translate('{n} karakter kaldı', { n: left })}
          className={joinClassNames('text-meta tabular-nums', left > 0 ? 'text-muted' : 'text-warn')}
        >
          {left}
        </span>
      )}
      <EmojiButton field={field} isTouched={isTouched} value={value} onInsert={insert} />
      {suggestions.items.length > 0 && box && (
        <EmojiSuggestionList
          id={suggestions.listId}
          anchor={box}
          items={suggestions.items}
          active={suggestions.active}
          onHover={suggestions.setActive}
          onPick={suggestions.pick}
        />
      )}
    </div>
  );
}

/**
 * An input that reports no selection counts as having its caret at the end.
 */
const typedText = ({ value, selectionStart }: HTMLInputElement): TypedText => ({
  text: value,
  caret: selectionStart ?? value.length,
});

/**
 * `start` and `end` are string offsets into the current name, `end` excluded. Equal ones insert
 * without replacing anything.
 */
type Insert = (emoji: string, start: number, end: number) => void;

/** What the word at the caret offers while it's a shortcode, and the keys that go with it. */
function useSuggestions(value: string, caret: number | null, insert: Insert) {
  const listId = useId();
  // The offset of the colon whose suggestions were closed with Escape. More letters after the same
  // colon don't bring them back, but a shortcode that starts elsewhere does show its own.
  const [dismissed, setDismissed] = useState<number>();
  const query = caret === null ? undefined : findShortcode(value, caret);
  const typed = query && query.start !== dismissed ? query.typed : undefined;
  const items = useMemo(() => (typed ? searchEmojiByName(typed, SUGGESTIONS) : []), [typed]);

  // The choice belongs to the query it was made for.
  const key = `${query?.start}:${typed}`;
  // A choice made for "5:za" no longer counts when the query becomes "5:zar", and the first item
  // is active again. Comparing keys does this without an effect that resets the state.
  const [choice, setChoice] = useState({ key, place: 0 });
  const active = choice.key === key ? Math.min(choice.place, items.length - 1) : 0;
  const setActive = (place: number) => setChoice({ key, place });

  const pick = (place: number) => {
    // Replaces the colon and the letters up to the caret: ":zar" at offset 5 gives 5 to 5 + 1 + 3
    // = 9.
    if (query) insert(items[place]!.emoji, query.start, query.start + 1 + query.typed.length);
  };
  const onKeyDown = (event: KeyboardEvent) => {
    // During a composition Enter and the arrows belong to the input method, not to the list.
    if (!items.length || event.nativeEvent.isComposing) return;
    // Both directions wrap around. With six items, going up from 0 gives (0 + 5) % 6 = 5.
    if (event.key === 'ArrowDown') setActive((active + 1) % items.length);
    else if (event.key === 'ArrowUp') setActive((active + items.length - 1) % items.length);
    else if (event.key === 'Enter' || event.key === 'Tab') pick(active);
    else if (event.key === 'Escape') setDismissed(query?.start);
    else return;
    // Reached only for keys that the list has used. Otherwise Tab would also move the focus on,
    // Enter could submit a form around the field and Escape could close the dialog it stands in.
    event.preventDefault();
    event.stopPropagation();
  };
  // The focus never enters the list, so the field points at the active option by this id.
  const activeId = items.length ? suggestionId(listId, active) : undefined;
  return { listId, items, active, activeId, setActive, pick, onKeyDown };
}

interface EmojiButtonProps {
  field: { current: HTMLInputElement | null };
  isTouched: { current: boolean };
  value: string;
  onInsert: Insert;
}

/** A picked emoji leads the name, unless the caret was put somewhere inside it. */
function EmojiButton({ field, isTouched, value, onInsert }: EmojiButtonProps) {
  const { anchor, toggle, close } = useAnchor();
  // Fixed when the picker opens, so the emoji goes where the caret was then.
  const [place, setPlace] = useState({ start: 0, end: 0 });

  const open = (event: { currentTarget: HTMLElement }) => {
    const { selectionStart: start, selectionEnd: end } = field.current!;
    // A caret at the very end doesn't count as inside. For "🎮 oyun" with the caret there, or with
    // an untouched field, the range covers the leading emoji, 0 to 2 in UTF-16 units, so a pick
    // replaces it. With the caret put at 4 the emoji is inserted at 4, and a selection that starts
    // before the end is replaced.
    const isInside = isTouched.current && start !== null && end !== null && start < value.length;
    setPlace(isInside ? { start, end } : { start: 0, end: splitLeadingEmoji(value).emoji.length });
    toggle(event);
  };

  return (
    <>
      <Tooltip label={translate('Emoji ekle')}>
        <button
          type="button"
          aria-label={translate('Emoji ekle')}
          aria-expanded={anchor !== null}
          onClick={open}
        >
          <SmilePlus size={18} aria-hidden />
        </button>
      </Tooltip>
      {anchor && (
        <Slot
          name="emojiPicker"
          anchor={anchor}
          unicodeOnly
          onPick={(emoji) => onInsert(emoji, place.start, place.end)}
          onClose={close}
        />
      )}
    </>
  );
}
