/*
 * Runs the search field of a chat header. Typing goes through change, which also brings back
 * dismissed hints; while the field has the focus, the text yields hints, and Enter takes the
 * marked one or else parses the text and hands a request to search. The open search feeds its
 * words back into the field. The hint code arrives late, and until then the list is empty and the
 * field simply searches.
 */
import { Search, X } from 'lucide-react';
import { type KeyboardEvent, type MouseEvent, useId, useMemo, useRef, useState } from 'react';
import type { Id } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';
import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { useLatePieces } from '../late.ts';
import { parseSearchQuery } from './parse-query.ts';
import { peopleIn, search, type SearchScope, useOpenSearch } from './requests.ts';
import './search-box.css';
import type { SearchHint } from './search-hints.ts';

interface SearchBoxProps {
  scope: SearchScope;
  /** The accessible name. */
  label: string;
}

/** In the header of a chat: searches its server or conversation, and helps with the filters. */
export function SearchBox({ scope, label }: SearchBoxProps) {
  const listId = useId();
  const box = useRef<HTMLDivElement>(null);
  const open = useOpenSearch(scope);
  const [text, setText] = useTextOf(open?.q ?? '');
  const [hasFocus, setFocus] = useState(false);
  const [isDismissed, setDismissed] = useState(false);
  // Place of the marked hint, -1 for none. Every change of the text resets it, because the place
  // may mean another hint in the new list.
  const [active, setActive] = useState(-1);

  const isHelping = hasFocus && !isDismissed;
  const pieces = useLatePieces(isHelping);
  const { kind, id } = scope;
  // Depends on kind and id rather than on scope, since ServerSearchBox builds a new scope object
  // on each render and the hints would be worked out every time.
  const hints = useMemo(
    () => (isHelping && pieces ? pieces.searchHints(text, peopleIn({ kind, id })) : []),
    [isHelping, pieces, text, kind, id],
  );

  const change = (next: string) => {
    setText(next);
    setDismissed(false);
    setActive(-1);
  };
  // Replaces the word at the end of the text: "abc de" with the insert "xyz:" becomes "abc xyz:",
  // and after a trailing space the insert is appended. It is passed as a function so that a "$" in
  // it isn't read as a replacement pattern.
  const pick = ({ insert = '' }: SearchHint) => change(text.replace(/\S*$/, () => insert));
  const run = () => {
    // Filters that were set beside the results stay.
    const request = { ...open, ...parseSearchQuery(text, peopleIn(scope)), scope };
    change(request.q);
    // Has to follow change, which sets the same state to false; the last update wins.
    setDismissed(true);
    search(request);
  };
  const clear = () => {
    change('');
    if (open) uiStore.getState().closeSearch();
  };

  // The order of the branches is the rule. Enter takes a marked hint before it searches, and a
  // hint without an insert lets it search. Escape undoes one layer per press: hints, text, open
  // search, focus. Keys that nothing here handles return early and keep their usual effect.
  const handleKey = (event: KeyboardEvent<HTMLInputElement>) => {
    const { key, shiftKey, nativeEvent, currentTarget } = event;
    // While an input method is composing, Enter and the arrows belong to its own list of
    // candidates.
    if (nativeEvent.isComposing) return;
    // With no word typed Tab goes on to the next button.
    const hint = hints[active] ?? (key === 'Tab' && /\S$/.test(text) ? hints[0] : undefined);
    const isPicking = key === 'Enter' || (key === 'Tab' && !shiftKey);
    // Wraps at both ends: with three hints, down goes from -1 to 0 and from 2 to 0, and up goes
    // from 0 or -1 to 2.
    if (hints.length && key === 'ArrowDown') setActive((active + 1) % hints.length);
    else if (hints.length && key === 'ArrowUp') setActive(active > 0 ? active - 1 : hints.length - 1);
    else if (hint?.insert && isPicking) pick(hint);
    else if (key === 'Enter') run();
    else if (key !== 'Escape') return;
    else if (hints.length) setDismissed(true);
    else if (text) change('');
    else if (open) uiStore.getState().closeSearch();
    else currentTarget.blur();
    event.preventDefault();
    event.stopPropagation();
  };

  return (
    <div
      ref={box}
      className={joinClassNames('kit-input small search-box', open && 'open')}
      onFocus={() => setFocus(true)}
      onBlur={() => {
        setFocus(false);
        // Leaving the field forgets the dismissal, so the hints are back at the next focus.
        setDismissed(false);
        setActive(-1);
      }}
    >
      <input
        id="korva-search"
        role="combobox"
        aria-label={label}
        aria-expanded={hints.length > 0}
        aria-autocomplete="list"
        aria-controls={hints.length ? listId : undefined}
        aria-activedescendant={active >= 0 && hints.length ? `${listId}-${active}` : undefined}
        placeholder={translate('Ara')}
        spellCheck={false}
        autoComplete="off"
        enterKeyHint="search"
        value={text}
        onChange={({ currentTarget }) => change(currentTarget.value)}
        onKeyDown={handleKey}
      />
      {text || open ? (
        <button type="button" aria-label={translate('Aramayı kapat')} onMouseDown={keepFocus} onClick={clear}>
          <X size={16} aria-hidden />
        </button>
      ) : (
        <Search size={16} aria-hidden />
      )}
      {pieces && hints.length > 0 && (
        <pieces.SearchHintList
          id={listId}
          box={box}
          hints={hints}
          active={active}
          onHover={setActive}
          onPick={pick}
        />
      )}
    </div>
  );
}

export function ServerSearchBox({ serverId }: { serverId: Id }) {
  const name = ClientStore(({ servers }) => servers.find(({ id }) => id === serverId)?.name);
  return (
    <SearchBox
      scope={{ kind: 'server', id: serverId }}
      label={translate('{name} içinde ara', { name: name ?? translate('Sunucu') })}
    />
  );
}

/**
 * Pressing the mouse would otherwise move the focus to the button and blur the field before the
 * click.
 */
const keepFocus = (event: MouseEvent) => event.preventDefault();

/** What is typed; begins anew with the words of another search. */
function useTextOf(words: string) {
  const [text, setText] = useState(words);
  const [last, setLast] = useState(words);
  // Setting state while rendering makes React start over with the new text before anything is
  // shown. Comparing with the last words keeps what is being typed: with a search for "a" open, a
  // typed "ab" survives renders until the search's words become something else.
  if (words !== last) {
    setLast(words);
    setText(words);
  }
  return [text, setText] as const;
}
