import type { MouseEvent, PointerEvent, ReactNode } from 'react';
import type { Id } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';
import { Tooltip } from '../kit/index.ts';
import type { RailBox, RailDropHint } from './rail-drop-target.ts';

/** The mark at the left edge of the window: here, something new, or nothing. */
type RailPill = 'active' | 'unread' | 'none';

interface RailTileProps {
  label: string;
  active?: boolean;
  pill?: RailPill;
  /** What the tooltip shows instead of the label. */
  tip?: ReactNode;
  /** What is read after the label. */
  description?: string;
  expanded?: boolean;
  className?: string;
  /** Makes it a handle and a target of dragging. */
  tile?: { kind: RailBox['kind']; id: Id };
  dragging?: boolean;
  hint?: RailDropHint['mode'];
  onClick(event: MouseEvent<HTMLButtonElement>): void;
  onContextMenu?(event: MouseEvent): void;
  onPointerDown?(event: PointerEvent<HTMLElement>): void;
  children: ReactNode;
}

/** One button of the rail. */
export const RailTile = ({
  label,
  active = false,
  pill = active ? 'active' : 'none',
  tip = label,
  description,
  expanded,
  className,
  tile,
  dragging,
  hint,
  onClick,
  onContextMenu,
  onPointerDown,
  children,
}: RailTileProps) => (
  <Tooltip label={tip} side="right">
    <button
      type="button"
      aria-label={label}
      // oxlint-disable-next-line jsx-a11y/role-supports-aria-props -- every role has it since ARIA 1.3
      aria-description={description || undefined}
      aria-current={active ? 'page' : undefined}
      aria-expanded={expanded}
      className={joinClassNames('rail-tile', className)}
      data-rail-btn
      data-pill={pill}
      data-tile={tile?.kind}
      data-id={tile?.id}
      data-dragging={dragging || undefined}
      data-drop={hint}
      onClick={onClick}
      onContextMenu={onContextMenu}
      onPointerDown={onPointerDown}
    >
      {children}
    </button>
  </Tooltip>
);
