/*
 * Draws the buttons for minimizing, maximizing and closing that a window without the system's
 * frame lacks. Clicks go to the host through the bridge, and whether the window is maximized comes
 * back the same way, to choose the label and the glyph of the middle button.
 */
import type { ReactNode } from 'react';
import type { KorvaBridge } from '../../../bridge/korva.ts';
import { translate } from '../../core/translate.ts';
import { useHostValue } from './use-host-value.ts';

/** What the system's own frame would have. */
export function WindowButtons({ korva }: { korva: KorvaBridge }) {
  // Taken from the host and not flipped at the click, since the window can also be maximized in
  // other ways, such as a double click on the title bar.
  const isMaximized = useHostValue(false, askMaximized, followMaximized);
  return (
    <>
      <WindowButton label={translate('Küçült')} onClick={korva.minimize}>
        <path d="M0 5.5h10" />
      </WindowButton>
      <WindowButton
        label={isMaximized ? translate('Önceki boyut') : translate('Büyüt')}
        onClick={korva.toggleMaximize}
      >
        <path d={isMaximized ? 'M.5 2.5h7v7h-7zM2.5 2.5v-2h7v7h-2' : 'M.5.5h9v9h-9z'} />
      </WindowButton>
      <WindowButton label={translate('Kapat')} danger onClick={korva.close}>
        <path d="M.5.5l9 9M9.5.5l-9 9" />
      </WindowButton>
    </>
  );
}

interface ButtonProps {
  /**
   * Serves as both the accessible name and the tooltip.
   */
  label: string;
  danger?: boolean;
  /**
   * Called without arguments, whatever the click event holds.
   */
  onClick(): void;
  /** Its glyph, drawn on 10 by 10. */
  children: ReactNode;
}

const WindowButton = ({ label, danger, onClick, children }: ButtonProps) => (
  <button
    type="button"
    className="system"
    data-danger={danger}
    aria-label={label}
    title={label}
    // Without the event, which can't cross to the host.
    onClick={() => onClick()}
  >
    <svg viewBox="0 0 10 10" aria-hidden>
      {children}
    </svg>
  </button>
);

/**
 * The question gives the state at the start, the subscription below its later changes; with the
 * latter alone, a window already maximized would show the wrong glyph until its next change.
 */
const askMaximized = (korva: KorvaBridge) => korva.isMaximized();
const followMaximized = (korva: KorvaBridge, listener: (maximized: boolean) => void) =>
  korva.onMaximized(listener);
