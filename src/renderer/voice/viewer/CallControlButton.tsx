import type { MouseEventHandler, ReactNode, Ref } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { LabelWithHint, Tooltip } from '../../shell/kit/index.ts';

interface CallControlButtonProps {
  label: string;
  /** The tooltip where it says what a click would do: the name of what is on or off stays the same. */
  tip?: string | false;
  hint?: string;
  /** Something is switched off, or can't be used. */
  danger?: boolean;
  /** Something is on air. */
  active?: boolean;
  hangup?: boolean;
  stop?: boolean;
  disabled?: boolean;
  /** For a button with a popup: whether it is open. It lies where the tooltip would. */
  expanded?: boolean;
  onClick(): void;
  /** Asks for its menu; of a disabled one too. */
  onContextMenu?: MouseEventHandler<HTMLButtonElement>;
  buttonRef?: Ref<HTMLButtonElement>;
  /** A 20 px glyph. */
  children: ReactNode;
}

export function CallControlButton(props: CallControlButtonProps) {
  const { label, tip, hint, danger, active, hangup, stop, disabled, expanded } = props;
  const { onClick, onContextMenu, buttonRef, children } = props;
  const look = hangup ? 'hang-up' : stop ? 'stop' : active ? 'on' : danger && 'off';
  const shown = tip || label;
  return (
    <Tooltip label={!expanded && (hint ? <LabelWithHint label={shown} hint={hint} /> : shown)}>
      <button
        ref={buttonRef}
        type="button"
        aria-label={label}
        aria-pressed={expanded === undefined ? (active ?? danger) : undefined}
        aria-disabled={disabled}
        aria-haspopup={expanded === undefined ? undefined : 'dialog'}
        aria-expanded={expanded}
        className={joinClassNames('call-button', look)}
        onClick={disabled ? undefined : onClick}
        onContextMenu={onContextMenu}
      >
        {children}
      </button>
    </Tooltip>
  );
}
