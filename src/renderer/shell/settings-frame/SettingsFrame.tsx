import { ArrowLeft, X } from 'lucide-react';
import { type CSSProperties, type ReactNode, type RefObject, useLayoutEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';
import {
  IconButton,
  KeyCap,
  returnFocus,
  useLeaveFullScreen,
  useNarrowLayout,
  ZLayer,
} from '../kit/index.ts';
import { useScreenKeys } from './screen-keys.ts';
import type { SettingsNavGroup } from './sections.ts';
import './settings-frame.css';
import { SettingsNav } from './SettingsNav.tsx';
import { SettingsDirtyContext, useUnsaved } from './unsaved.ts';

interface SettingsFrameProps {
  open: boolean;
  /** What the screen is called. */
  label: string;
  onClose(): void;
  groups: readonly SettingsNavGroup[];
  /** The id of the page that is shown. */
  current: string;
  onSelect(id: string): void;
  /** Over the sections. A function gets the way to another page. */
  header?: ReactNode | ((select: (id: string) => void) => ReactNode);
  searchable?: boolean;
  footer?: ReactNode;
  /** Of the page, in pixels. */
  width?: number;
  /** The page. */
  children: ReactNode;
}

/**
 * A screen of settings: its sections at the left, the page of one at the right. In a narrow window the sections come
 * first and lead to their pages. Whoever uses it keeps it mounted, so that the search text stays.
 */
export function SettingsFrame({ open, ...props }: SettingsFrameProps) {
  const [query, setQuery] = useState('');
  const [isPageShown, showPage] = useState(false);
  // In a wide window it is beside the list, and stays when that gets narrow.
  const isNarrow = useNarrowLayout();
  if (!open && isPageShown) showPage(false);
  if (open && !isNarrow && !isPageShown) showPage(true);
  if (!open) return null;
  return createPortal(
    <ZLayer z={40}>
      <OpenFrame
        {...props}
        query={query}
        onSearch={setQuery}
        isPageShown={isPageShown}
        onShowPage={showPage}
      />
    </ZLayer>,
    document.body,
  );
}

interface OpenFrameProps extends Omit<SettingsFrameProps, 'open'> {
  query: string;
  onSearch(text: string): void;
  isPageShown: boolean;
  onShowPage(shown: boolean): void;
}

function OpenFrame({
  label,
  onClose,
  groups,
  current,
  onSelect,
  header,
  searchable,
  footer,
  width = 740,
  children,
  query,
  onSearch,
  isPageShown,
  onShowPage,
}: OpenFrameProps) {
  const isNarrow = useNarrowLayout();
  const unsaved = useUnsaved();
  const frame = useRef<HTMLDivElement>(null);
  const page = useRef<HTMLDivElement>(null);
  const close = () => unsaved.guard(onClose);
  const select = (id: string) => {
    if (id === current) return onShowPage(true);
    unsaved.guard(() => {
      onSelect(id);
      onShowPage(true);
    });
  };
  useScreenKeys(frame, close);
  useFocusInside(frame);
  useLeaveFullScreen(frame);
  useLayoutEffect(() => void page.current?.scrollTo(0, 0), [current]);

  return (
    <div
      ref={frame}
      role="dialog"
      aria-modal
      aria-label={label}
      data-screen
      tabIndex={-1}
      // In the desktop program the window is moved and closed by its title bar, however narrow it is.
      className={joinClassNames('settings-frame', (!isNarrow || window.korva) && 'below-title-bar')}
    >
      {isNarrow && (
        <header className="narrow-head">
          {isPageShown ? (
            <IconButton
              label={translate('Bölümlere dön')}
              onClick={() => unsaved.guard(() => onShowPage(false))}
            >
              <ArrowLeft size={20} aria-hidden />
            </IconButton>
          ) : (
            <span className="w-10" />
          )}
          <h1>{(isPageShown && labelOf(current, groups)) || label}</h1>
          <IconButton label={translate('{label}: kapat', { label })} onClick={close}>
            <X size={20} aria-hidden />
          </IconButton>
        </header>
      )}
      <SettingsNav
        hidden={isNarrow && isPageShown}
        label={translate('{label}: bölümler', { label })}
        groups={groups}
        current={current}
        onChoose={(item) => (item.onSelect ? unsaved.guard(item.onSelect) : select(item.id))}
        header={typeof header === 'function' ? header(select) : header}
        footer={footer}
        search={searchable ? { query, onSearch } : undefined}
      />
      <div
        ref={page}
        className="settings-page"
        hidden={isNarrow && !isPageShown}
        style={{ '--page-width': `${width + 80}px` } as CSSProperties}
      >
        <div className="column" tabIndex={-1} data-focus-home>
          <SettingsDirtyContext value={unsaved}>{children}</SettingsDirtyContext>
        </div>
        {!isNarrow && (
          <button
            type="button"
            aria-label={translate('{label}: kapat (Esc)', { label })}
            className="close"
            onClick={close}
          >
            <X size={16} aria-hidden />
            {translate('Kapat')}
            <KeyCap>Esc</KeyCap>
          </button>
        )}
      </div>
    </div>
  );
}

const labelOf = (id: string, groups: readonly SettingsNavGroup[]): string | undefined =>
  groups.flatMap(({ items }) => items).find((item) => item.id === id)?.label;

/** The keys go on inside the frame, and afterwards where they were. */
function useFocusInside(frame: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const element = frame.current;
    const before = document.activeElement;
    // Screen readers read the whole screen when the focus is on its frame.
    const first =
      element?.querySelector<HTMLElement>('nav:not([hidden]) [aria-current]') ??
      element?.querySelector<HTMLElement>('.narrow-head button');
    (first ?? element)?.focus({ preventScroll: true });
    return () => {
      // Behind it the channel may have changed.
      const next = document.querySelector<HTMLElement>('[data-message-field]');
      if (element) returnFocus(element, before, next);
    };
  }, [frame]);
}
