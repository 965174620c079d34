import type { MouseEventHandler, ReactNode, Ref } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { LabelWithHint, Tooltip } from '../../shell/kit/index.ts';

export interface CallControlButtonProps {
  label: string;
  hint?: string;
  /** Something is switched off, or can't be used. */
  danger?: boolean;
  /** Something is on air. */
  active?: boolean;
  hangup?: boolean;
  stop?: boolean;
  disabled?: boolean;
  onClick(): void;
  /** Asks for its menu; of a disabled one too. */
  onContextMenu?: MouseEventHandler<HTMLButtonElement>;
  buttonRef?: Ref<HTMLButtonElement>;
  /** A 20 px glyph. */
  children: ReactNode;
}

export function CallControlButton(props: CallControlButtonProps) {
  const { label, hint, danger, active, hangup, stop, disabled, onClick, onContextMenu, buttonRef, children } =
    props;
  const look = hangup ? 'hang-up' : stop ? 'stop' : active ? 'on' : danger && 'off';
  return (
    <Tooltip label={hint ? <LabelWithHint label={label} hint={hint} /> : label}>
      <button
        ref={buttonRef}
        type="button"
        aria-label={label}
        aria-pressed={hangup || stop ? undefined : Boolean(active || danger)}
        aria-disabled={disabled}
        className={joinClassNames('call-button', look)}
        onClick={disabled ? undefined : onClick}
        onContextMenu={onContextMenu}
      >
        {children}
      </button>
    </Tooltip>
  );
}
