/*
 * Turns the ids of those typing in a channel into names and the names into one sentence; ids the
 * store can't name become 'Biri'.
 */
import { useShallow } from 'zustand/react/shallow';
import type { Id } from '../../../domain/records.ts';
import { ClientStore, findUser } from '../../core/store/index.ts';
import { useTyping } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';

/** Who is writing here now, in the order in which they began. */
export function TypingIndicator({ channelId }: { channelId: Id }) {
  const userIds = useTyping(channelId);
  // The map builds a new array on every run; useShallow compares the names in it, so equal names
  // don't count as a change.
  const names = ClientStore(
    useShallow(() => userIds.map((id) => findUser(id)?.display_name ?? translate('Biri'))),
  );
  return (
    <p aria-live="polite" className="typing">
      {names.length > 0 && (
        <>
          <span aria-hidden className="dots">
            <i />
            <i />
            <i />
          </span>
          <b>{typingText(names)}…</b>
        </>
      )}
    </p>
  );
}

/**
 * Expects at least one name. Three give 'Ali, Biri ve Can yazıyor', four or more name nobody.
 */
function typingText(names: readonly string[]): string {
  if (names.length > 3) return translate('Birkaç kişi yazıyor');
  const last = names.at(-1);
  if (names.length === 1) return translate('{name} yazıyor', { name: last });
  return translate('{names} ve {last} yazıyor', { names: names.slice(0, -1).join(', '), last });
}
