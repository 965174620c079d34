import { type KeyboardEvent, type ReactNode, type SyntheticEvent, useState } from 'react';
import { translate } from '../../core/translate.ts';

/** Hidden text: takes its room, and shows on a click or a key. It stays open while it is on the screen. */
export function Spoiler({ children }: { children: ReactNode }) {
  const [isOpen, setOpen] = useState(false);
  if (isOpen) {
    // Keeps the focus that it had as a button.
    return (
      <span tabIndex={-1} className="spoiler open">
        {children}
      </span>
    );
  }
  const reveal = (event: SyntheticEvent) => {
    event.preventDefault();
    event.stopPropagation();
    setOpen(true);
  };
  return (
    <span
      role="button"
      tabIndex={0}
      aria-label={translate('Sürpriz içerik, göstermek için tıkla')}
      className="spoiler"
      onClick={reveal}
      onKeyDown={(event: KeyboardEvent) => (event.key === 'Enter' || event.key === ' ') && reveal(event)}
    >
      <span className="invisible">{children}</span>
    </span>
  );
}
