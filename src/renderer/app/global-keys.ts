import { setupInWindowHotkeys } from '../core/hotkeys/index.ts';
import { ClientStore } from '../core/store/index.ts';
import { channelOrder } from '../shell/channels/channel-order.ts';

/**
 * The keys that work everywhere: the user's shortcuts, Ctrl+F for the search field, Alt+arrows for the neighbouring
 * channel. Returns what ends it.
 */
export function setupGlobalKeys(): () => void {
  const removeHotkeys = setupInWindowHotkeys();
  window.addEventListener('keydown', onKey);
  return () => {
    removeHotkeys();
    window.removeEventListener('keydown', onKey);
  };
}

function onKey(event: KeyboardEvent): void {
  const { key, ctrlKey, metaKey, altKey, shiftKey } = event;
  // Nothing happens unseen, behind a dialog or the settings.
  if (document.querySelector('[aria-modal="true"]')) return;
  if ((ctrlKey || metaKey) && !shiftKey && !altKey && key.toLowerCase() === 'f') {
    const field = document.getElementById('korva-search');
    if (!(field instanceof HTMLInputElement)) return;
    event.preventDefault();
    field.focus();
    field.select();
  } else if (altKey && !ctrlKey && !metaKey && (key === 'ArrowUp' || key === 'ArrowDown')) {
    event.preventDefault();
    selectAdjacentChannel(key === 'ArrowUp' ? -1 : 1);
  }
}

/** Moves among the current server's channels that can be read, in the order of the list and round at both ends. */
function selectAdjacentChannel(step: 1 | -1): void {
  const { currentServerId, details, lastChannel, selectChannel } = ClientStore.getState();
  const server = currentServerId ? details[currentServerId] : undefined;
  if (!currentServerId || !server) return;
  // Positions count anew in each category.
  const { lists } = channelOrder(server.channels, server.categories);
  const readable = [...lists.values()].flat().filter(({ kind }) => kind !== 'voice');
  if (!readable.length) return;
  const current = readable.findIndex((c) => c.id === lastChannel[currentServerId]);
  // From a place outside the list the first step goes to its near end.
  const next = current < 0 && step < 0 ? -1 : current + step;
  selectChannel(currentServerId, readable.at(next % readable.length)!.id);
}
