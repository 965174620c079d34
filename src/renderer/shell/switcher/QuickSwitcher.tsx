/*
 * Shows a dialog over the window in which a typed name, or a recent place, leads to a server,
 * channel or person. Items are built from the client store, the rail's order and channels fetched
 * on opening; `findPlaces` then narrows and ranks them by the typed text. The focus stays in the
 * input throughout, so one key handler moves the selection, goes or closes, and the rows are only
 * pointed at by id. Choosing a row closes the switcher and then runs the item.
 */
import { Search } from 'lucide-react';
import {
  type KeyboardEvent,
  type MouseEvent,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { createPortal } from 'react-dom';
import { useShallow } from 'zustand/react/shallow';
import type { Channel, Id } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { readRecentPlaces } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { KeyCap, useBorrowedFocus, useChosenRow, useLeaveFullScreen } from '../kit/index.ts';
import { railLayoutStore, serversInRailOrder } from '../rail/index.ts';
import { findPlaces, SWITCHER_PREFIXES, type SwitcherItem } from './ranking.ts';
import { buildSwitcherItems } from './switcher-items.tsx';
import { PlaceRow } from './PlaceRow.tsx';
import './switcher.css';

/**
 * Ties three things together: the row's id, the input's `aria-activedescendant` and the lookup for
 * scrolling.
 */
const rowId = (place: number) => `sw-${place}`;

/** Type a part of a name, press Enter, and be there. */
export function QuickSwitcher({ onClose }: { onClose(): void }) {
  const box = useRef<HTMLDivElement>(null);
  const [typed, setTyped] = useState('');
  const items = useSwitcherItems();
  // The recent places are read again only when the items or the text change; they aren't
  // subscribed to.
  const found = useMemo(() => findPlaces(items, typed, readRecentPlaces()), [items, typed]);
  const [selected, select] = useChosenRow(
    found.map(({ key }) => key),
    typed,
  );
  useBorrowedFocus(box);
  useLeaveFullScreen(box);

  useLayoutEffect(() => {
    // `found` is a dependency too, since another row can stand at the same index after typing.
    // With no results there is no such element, and nothing scrolls.
    document.getElementById(rowId(selected))?.scrollIntoView({ block: 'nearest' });
  }, [selected, found]);

  const go = (item: SwitcherItem | undefined) => {
    // Enter in an empty list arrives here with undefined and leaves the switcher open.
    if (!item) return;
    onClose();
    item.run();
  };

  const handleKey = (event: KeyboardEvent) => {
    // While an input method composes, Enter and the arrows belong to it and must not choose a
    // place.
    if (event.nativeEvent.isComposing) return;
    const step = stepOf(event);
    // Goes round at both ends: with 5 rows, up from the first gives (0 - 1 + 5) % 5 = 4, and down
    // from the last (4 + 1 + 5) % 5 = 0. `Math.max` keeps an empty list from a remainder by 0,
    // which would be NaN.
    if (step) select((selected + step + found.length) % Math.max(1, found.length));
    else if (event.key === 'Enter') go(found[selected]);
    else if (event.key === 'Escape') onClose();
    else return;
    // Reached only by keys handled above: Tab must not move the focus, nor the arrows the caret.
    // Other keys have returned and type as usual.
    event.preventDefault();
    // A dialog beneath would close too.
    event.stopPropagation();
  };

  const isBlank = !typed.trim();
  return createPortal(
    <div className="switcher-layer">
      {/* Not when it is pressed: the rest of the press would go to what lies beneath. */}
      <div aria-hidden className="backdrop" onMouseDown={keepFocus} onClick={onClose} />
      {/* All keys go to the field, also after a press beside it. */}
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions */}
      <div
        ref={box}
        role="dialog"
        aria-modal="true"
        aria-label={translate('Hızlı geçiş')}
        className="switcher"
        onMouseDown={keepFocus}
      >
        <div className="query">
          <Search size={20} aria-hidden />
          <input
            autoFocus
            role="combobox"
            aria-expanded
            aria-autocomplete="list"
            aria-controls="switcher-list"
            aria-activedescendant={found.length ? rowId(selected) : undefined}
            aria-label={translate('Nereye gitmek istiyorsun?')}
            placeholder={translate('Nereye gitmek istiyorsun?')}
            spellCheck={false}
            autoComplete="off"
            value={typed}
            onChange={(event) => setTyped(event.currentTarget.value)}
            onKeyDown={handleKey}
          />
        </div>
        {isBlank && found.length > 0 && (
          <h2 className="heading">{translate('Son gidilenler ve okunmamışlar')}</h2>
        )}
        <div role="listbox" id="switcher-list" aria-label={translate('Sonuçlar')} className="places">
          {found.map((item, place) => (
            <PlaceRow
              key={item.key}
              id={rowId(place)}
              item={item}
              isSelected={place === selected}
              onSelect={() => select(place)}
              onGo={() => go(item)}
            />
          ))}
        </div>
        {!found.length && (
          <p role="status" className="nothing">
            {isBlank
              ? translate('Yazmaya başla: kanal, sunucu ya da kişi adı.')
              : translate('Eşleşen bir yer yok.')}
          </p>
        )}
        <Hints />
      </div>
    </div>,
    // The last in the page: of several dialogs the last one has the keys.
    document.body,
  );
}

const keepFocus = (event: MouseEvent): void => {
  // Preventing the default of a press keeps the focus in the field, while the click still fires.
  // The input itself is left out, so that the caret can be placed with the mouse.
  if (!(event.target instanceof HTMLInputElement)) event.preventDefault();
};

/** Down for Tab too, which would otherwise leave the only field. */
function stepOf({ key, shiftKey }: KeyboardEvent): -1 | 0 | 1 {
  if (key === 'ArrowDown' || (key === 'Tab' && !shiftKey)) return 1;
  // Tab without Shift has returned already, so a Tab that gets here goes up.
  return key === 'ArrowUp' || key === 'Tab' ? -1 : 0;
}

function useSwitcherItems(): SwitcherItem[] {
  const fetched = useMissingChannels();
  const layout = railLayoutStore((state) => state.items);
  // The selector makes a new object each time; `useShallow` hands back the earlier one while its
  // six fields are the same, without which the memo below would never hold.
  const places = ClientStore(
    useShallow(({ servers, details, dms, friends, unread, mentions }) => ({
      servers,
      details,
      dms,
      friends,
      unread,
      mentions,
    })),
  );
  return useMemo(() => {
    const servers = serversInRailOrder(places.servers, layout);
    return buildSwitcherItems({ ...places, servers }, fetched);
  }, [places, layout, fetched]);
}

/** The channels of servers that the user hasn't opened yet, asked for anew each time. */
function useMissingChannels(): Record<Id, Channel[]> {
  const [fetched, setFetched] = useState<Record<Id, Channel[]>>({});
  useEffect(() => {
    let isShown = true;
    // A snapshot from when the switcher opens: servers that join the store later aren't asked for.
    const { servers, details } = ClientStore.getState();
    for (const { id } of servers.filter((server) => !details[server.id])) {
      // The requests run side by side and each answer is merged into the latest state, so none
      // overwrites another and results grow as they arrive.
      restApi.server(id).then(
        ({ channels }) => isShown && setFetched((before) => ({ ...before, [id]: channels })),
        // The server itself can still be chosen.
        () => {},
      );
    }
    return () => {
      // Answers that come after closing are dropped.
      isShown = false;
    };
  }, []);
  return fetched;
}

/**
 * Built from the same `SWITCHER_PREFIXES` table that `ranking.ts` exports, so a new entry there
 * gets its hint here without a change.
 */
function Hints() {
  return (
    <footer className="hints">
      {Object.entries(SWITCHER_PREFIXES).map(([character, prefix]) => (
        <span key={character}>
          <KeyCap>{character}</KeyCap> {prefix?.hint}
        </span>
      ))}
      <span className="keys">
        <KeyCap>↑</KeyCap> <KeyCap>↓</KeyCap> {translate('gez')}
      </span>
    </footer>
  );
}
