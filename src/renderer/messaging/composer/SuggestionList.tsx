/*
 * Shows suggestions as a listbox and reports which one is picked. The marked row is a plain index,
 * active, kept by the caller: moving the pointer asks for another one through setActive, a click
 * hands the item itself to onPick, and a change of active scrolls that row into view. Row ids come
 * from optionId with the list's id and the index.
 */
import { Hash, Volume2 } from 'lucide-react';
import { useEffect, useRef } from 'react';
import { emojiUrl } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar } from '../../shell/kit/index.ts';
import { roleDisplayColor } from '../../shell/members/name-style.ts';
import { EmojiGlyph } from '../markdown/emoji.tsx';
import type { SuggestionItem, SuggestionMark } from './suggestions.ts';
import { optionId, type Suggestions } from './use-suggestions.ts';

interface SuggestionListProps extends Pick<
  Suggestions,
  'listId' | 'title' | 'items' | 'active' | 'setActive'
> {
  onPick(item: SuggestionItem): void;
}

/** Above the text field, which keeps the focus and has the keys. */
export function SuggestionList({ listId, title, items, active, setActive, onPick }: SuggestionListProps) {
  const list = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // With 'nearest' a row that is already in sight doesn't move, so the list scrolls no further
    // than the arrow keys need.
    list.current?.querySelector('[aria-selected="true"]')?.scrollIntoView({ block: 'nearest' });
  }, [active]);

  return (
    <div className="suggestions">
      <h3 aria-hidden>{title}</h3>
      <div
        ref={list}
        id={listId}
        role="listbox"
        aria-label={translate('{title} önerileri', { title })}
        tabIndex={-1}
      >
        {items.map((item, place) => (
          <button
            key={item.key}
            type="button"
            id={optionId(listId, place)}
            role="option"
            tabIndex={-1}
            aria-selected={place === active}
            onPointerMove={() => {
              // Moves within the marked row would otherwise set the same index again and again.
              if (place !== active) setActive(place);
            }}
            onMouseDown={keepFocus}
            onClick={() => onPick(item)}
          >
            <Mark mark={item.mark} />
            <span className="truncate">{item.label}</span>
            <small className="truncate">{item.sub}</small>
          </button>
        ))}
      </div>
    </div>
  );
}

/**
 * Cancelling mousedown stops the browser from moving the focus to the row; the click that follows
 * still arrives.
 */
const keepFocus = (event: { preventDefault(): void }) => event.preventDefault();

function Mark({ mark }: { mark: SuggestionMark }) {
  switch (mark.kind) {
    case 'user':
      return <Avatar user={mark.user} size={20} />;
    case 'role':
      // A role whose colour is 0 or missing gets no inline background, which leaves the swatch to
      // its class.
      return (
        <span
          className="swatch"
          style={{ backgroundColor: mark.role.color ? roleDisplayColor(mark.role.color) : undefined }}
        >
          {mark.role.icon && <EmojiGlyph value={mark.role.icon} size={14} />}
        </span>
      );
    case 'channel':
      return mark.voice ? <Volume2 size={16} aria-hidden /> : <Hash size={16} aria-hidden />;
    case 'custom':
      return <img src={emojiUrl(mark.emoji.id)} alt="" width={20} height={20} />;
    case 'emoji':
      return <span className="emoji">{mark.emoji}</span>;
  }
}
