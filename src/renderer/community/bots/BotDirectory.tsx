/*
 * Shows the bot directory as a dialog over the whole window. BotDirectory watches a flag in
 * uiStore and renders Screen through a portal while it is set; closing clears the flag, which
 * unmounts Screen and everything it holds. Screen takes care of focus, keys and layout and leaves
 * the bots themselves to BotDirectoryList.
 */
import { X } from 'lucide-react';
import { type CSSProperties, useLayoutEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import { joinClassNames } from '../../core/classes.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import {
  IconButton,
  KeyCap,
  useBorrowedFocus,
  useLeaveFullScreen,
  useNarrowLayout,
  ZLayer,
} from '../../shell/kit/index.ts';
import { SettingsHeader, useScreenKeys } from '../../shell/settings-frame/index.ts';
import { BotDirectoryList } from './BotDirectoryList.tsx';

/** The bots that anybody may add, over the whole window. Each opening begins anew. */
export function BotDirectory() {
  const isOpen = uiStore(({ botDirectory }) => botDirectory);
  if (!isOpen) return null;
  // Rendered into the body, so that no ancestor in the page can clip it or trap it in its own
  // stacking order.
  return createPortal(
    <ZLayer z={40}>
      <Screen onClose={() => uiStore.getState().openBotDirectory(false)} />
    </ZLayer>,
    document.body,
  );
}

function Screen({ onClose }: { onClose(): void }) {
  // Decides where the close button goes: in the header when narrow, beside the column otherwise.
  // There is one of them in either case.
  const isNarrow = useNarrowLayout();
  const screen = useRef<HTMLDivElement>(null);
  useBorrowedFocus(screen);
  useScreenKeys(screen, onClose);
  useLeaveFullScreen(screen);
  // Moves focus into the dialog before the first paint. The element can take it only because of
  // its tabIndex of -1.
  useLayoutEffect(() => screen.current?.focus({ preventScroll: true }), []);

  // Used three times: as the dialog's accessible name, as the heading and within the close label.
  const title = translate('Botları keşfet');
  const closeLabel = translate('{label}: kapat (Esc)', { label: title });
  return (
    <div
      ref={screen}
      role="dialog"
      aria-modal
      aria-label={title}
      data-screen
      tabIndex={-1}
      className={joinClassNames('settings-frame', (!isNarrow || window.korva) && 'below-title-bar')}
    >
      <div className="settings-page md:ml-2" style={{ '--page-width': '1080px' } as CSSProperties}>
        <div className="column">
          <SettingsHeader
            hint={translate(
              'Topluluğuna müzik, karşılama, hatırlatma ve oyun botları ekle. Eklemek için o sunucuda “Sunucuyu yönet” iznin olmalı.',
            )}
            action={
              isNarrow && (
                <IconButton label={closeLabel} onClick={onClose}>
                  <X size={20} aria-hidden />
                </IconButton>
              )
            }
          >
            {title}
          </SettingsHeader>
          <BotDirectoryList />
        </div>
        {!isNarrow && (
          <button type="button" aria-label={closeLabel} className="close" onClick={onClose}>
            <X size={16} aria-hidden />
            {translate('Kapat')}
            <KeyCap>Esc</KeyCap>
          </button>
        )}
      </div>
    </div>
  );
}
