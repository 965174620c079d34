/*
 * Offers the inbox from two places, the title bar and the rail, through one shared toggle. The
 * toggle counts the reminders that are due, shows the number as a bubble, and opens the popover at
 * the button that was clicked. The title bar's version counts them as well, for its tooltip.
 */
import { Inbox } from 'lucide-react';
import { translate } from '../../core/translate.ts';
import { Tooltip, useAnchor } from '../kit/index.ts';
import { dueReminders, InboxPopover, savedStore } from '../inbox/index.ts';
import './titlebar.css';

/** In the title bar. */
export function InboxButton() {
  // The selector gives a number, which compares by value; a list built anew would look changed
  // each time.
  const count = savedStore(({ saved }) => dueReminders(saved).length);
  const tip = count
    ? translate('Gelen kutusu · {n} hatırlatıcının zamanı geldi', { n: count })
    : translate('Gelen kutusu');
  return <InboxToggle className="tool" tip={tip} glyphSize={16} />;
}

/** At the foot of the rail, in a narrow window. */
export const RailInboxButton = () => <InboxToggle className="rail-tile plain" glyphSize={20} big />;

interface ToggleProps {
  className: string;
  /**
   * Left out by the rail's button, which therefore has no tooltip text.
   */
  tip?: string;
  glyphSize: number;
  /**
   * Undefined leaves the data attributes off the elements altogether.
   */
  big?: boolean;
}

function InboxToggle({ className, tip, glyphSize, big }: ToggleProps) {
  const count = savedStore(({ saved }) => dueReminders(saved).length);
  // The anchor is both the place of the popover and the sign that it is open: while it is set, the
  // tooltip is silenced and aria-expanded is true.
  const { anchor, toggle, close } = useAnchor();
  return (
    <>
      <Tooltip label={anchor ? null : tip} side="bottom">
        <button
          type="button"
          className={className}
          data-rail-btn={big}
          aria-label={
            count
              ? translate('Gelen kutusu, {n} hatırlatıcının zamanı geldi', { n: count })
              : translate('Gelen kutusu')
          }
          aria-haspopup="dialog"
          aria-expanded={anchor !== null}
          onClick={toggle}
        >
          <Inbox size={glyphSize} aria-hidden />
          {count > 0 && <CountBubble n={count} big={big} />}
        </button>
      </Tooltip>
      {anchor && <InboxPopover anchor={anchor} onClose={close} />}
    </>
  );
}

/**
 * Hidden from screen readers because the button's label already tells the exact number. The bubble
 * has room for one digit: 9 stays 9, 10 becomes 9+. It is rendered just for counts above 0, so no
 * 0 appears.
 */
const CountBubble = ({ n, big }: { n: number; big?: boolean }) => (
  <span aria-hidden className="count-bubble" data-big={big}>
    {n > 9 ? '9+' : n}
  </span>
);
