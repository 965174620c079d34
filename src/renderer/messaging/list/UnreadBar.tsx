import { ArrowUp, CheckCheck } from 'lucide-react';
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { translate, translateRich } from '../../core/translate.ts';
import { Tooltip } from '../../shell/kit/index.ts';

interface UnreadBarProps {
  /** A number, with "+" when there may be more. */
  count: string;
  onJump(): void;
  onRead(): void;
}

/** From these widths on both actions, or only the main one, have room for their words. */
const UNREAD_BAR_WIDE = 448;
const UNREAD_BAR_MEDIUM = 344;
const DIGIT_PX = 8;

/** Over the top of the list while new messages begin above it. */
export function UnreadBar({ count, onJump, onRead }: UnreadBarProps) {
  const bar = useRef<HTMLDivElement>(null);
  const [width, setWidth] = useState(UNREAD_BAR_WIDE);
  useLayoutEffect(() => {
    const element = bar.current!;
    const sizes = new ResizeObserver(() => setWidth(element.offsetWidth));
    sizes.observe(element);
    return () => sizes.disconnect();
  }, []);

  const room = width - DIGIT_PX * Math.max(0, count.length - 3);
  return (
    <div ref={bar} className="list-bar at-top" data-calls>
      <i aria-hidden />
      <span className="truncate">
        {translateRich('{count}\u00a0yeni mesaj', {
          count: <strong>{count}</strong>,
          n: Number.parseInt(count),
        })}
      </span>
      <BarAction label={translate('Okundu işaretle')} isShort={room < UNREAD_BAR_WIDE} onClick={onRead}>
        <CheckCheck size={14} aria-hidden />
      </BarAction>
      <BarAction label={translate('Okunmamışlara atla')} isShort={room < UNREAD_BAR_MEDIUM} onClick={onJump}>
        <ArrowUp size={14} aria-hidden />
      </BarAction>
    </div>
  );
}

interface BarActionProps {
  label: string;
  /** Only the glyph fits. */
  isShort: boolean;
  onClick(): void;
  children: ReactNode;
}

const BarAction = ({ label, isShort, onClick, children }: BarActionProps) =>
  isShort ? (
    <Tooltip label={label} side="bottom">
      <button type="button" aria-label={label} onClick={onClick}>
        {children}
      </button>
    </Tooltip>
  ) : (
    <button type="button" onClick={onClick}>
      {label}
      {children}
    </button>
  );
