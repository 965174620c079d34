/*
 * Offers to start a share, or, once one runs, a menu to switch its window, change its settings or
 * stop it. Which of the two appears depends on the preset in the voice session, so the button
 * changes by itself when a share starts or ends elsewhere. Choosing what to share is left to the
 * share picker.
 */
import { AppWindow, MonitorOff, MonitorUp, Settings2 } from 'lucide-react';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { canShareScreen, noShareReason, voiceFacade, voiceSessionStore } from '../../core/voice/index.ts';
import { Menu, useAnchor } from '../../shell/kit/index.ts';
import { STREAM_PRESETS } from '../share-settings.ts';
import { PANEL_MENU_WIDTH } from './constants.ts';
import { PanelToggleButton } from './PanelToggleButton.tsx';

/** Shares my screen, or changes the share that runs. */
export function ShareToggle() {
  // Undefined as long as nothing is shared.
  const preset = voiceSessionStore((session) => session.sharing?.preset);
  const refusal = voiceSessionStore(noShareReason);
  const { anchor, toggle, close } = useAnchor();
  const { openSharePicker } = uiStore.getState();
  // Has to stay below the hooks, which React needs in the same order on each render.
  if (!canShareScreen()) return null;
  // A refusal counts only before a share: one that already runs can be changed and stopped
  // regardless.
  if (!preset) {
    return (
      <PanelToggleButton
        label={refusal ?? translate('Ekranını yayınla')}
        disabled={refusal !== null}
        onClick={() => openSharePicker()}
      >
        <MonitorUp size={16} aria-hidden />
        {translate('Yayınla')}
      </PanelToggleButton>
    );
  }
  return (
    <>
      <PanelToggleButton
        label={translate('Yayın: pencere değiştir, ayarlar veya durdur')}
        on
        expanded={anchor !== null}
        onClick={toggle}
      >
        <MonitorUp size={16} aria-hidden />
        {translate('Yayında')}
      </PanelToggleButton>
      {anchor && (
        <Menu
          anchor={anchor}
          width={PANEL_MENU_WIDTH}
          onClose={close}
          items={[
            {
              label: translate('Pencere değiştir'),
              description: translate('Yayın kesilmeden'),
              icon: <AppWindow size={16} />,
              // 'switch' asks the picker for another window for the running share; without it, as
              // below, it opens for the settings.
              onSelect: () => openSharePicker('switch'),
            },
            {
              label: translate('Yayın ayarları'),
              description: STREAM_PRESETS[preset].label,
              icon: <Settings2 size={16} />,
              onSelect: () => openSharePicker(),
            },
            { kind: 'separator' },
            {
              label: translate('Yayını durdur'),
              icon: <MonitorOff size={16} />,
              danger: true,
              // Nothing waits for the end of the share here; the button follows the session.
              onSelect: () => void voiceFacade.stopShare(),
            },
          ]}
        />
      )}
    </>
  );
}
