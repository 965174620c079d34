/*
 * Shows an unread count as a badge, with "99+" from 100 on; the text is the span's key, so a new
 * text remounts it and restarts the animation.
 */
import { useState } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';

/** How many messages wait. It pops whenever its text changes. */
export function UnreadCountPill({ count }: { count: number }) {
  const text = count > 99 ? '99+' : String(count);
  const [first] = useState(text);
  const [hasChanged, setChanged] = useState(false);
  // Set during render, and once, so the first text appears without a pop.
  if (text !== first && !hasChanged) setChanged(true);
  return (
    <span
      key={text}
      role="img"
      aria-label={translate('{n} okunmamış mesaj', { n: text })}
      className={joinClassNames('kit-badge unread-count', hasChanged && 'animate-pop')}
    >
      {text}
    </span>
  );
}
