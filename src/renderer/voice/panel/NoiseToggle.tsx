/*
 * Opens a menu of noise suppression modes and shows by the colour of its icon whether one is at
 * work. The choice lives in audioStore, while what really runs is read from the voice session, and
 * the two may differ. Hi-Fi overrides both in label and icon.
 */
import { AudioWaveform } from 'lucide-react';
import { audioStore, type NoiseSuppression } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import { Menu, useAnchor } from '../../shell/kit/index.ts';
import { isNoiseOffered, NOISE_MODE_LABELS } from '../constants.ts';
import { PANEL_MENU_WIDTH } from './constants.ts';
import { PanelToggleButton } from './PanelToggleButton.tsx';

/**
 * The menu lists the modes in the order of the keys in NOISE_MODE_LABELS.
 */
const MODES = Object.keys(NOISE_MODE_LABELS) as NoiseSuppression[];

/** Chooses what takes the noise out of my microphone. */
export function NoiseToggle() {
  const { noise, hifi, set } = audioStore();
  // Lit only if all three agree: with a mode chosen but noiseInUse at 'off', as without a running
  // filter, the icon stays plain.
  const isWorking = voiceSessionStore((session) => session.noiseInUse !== 'off') && noise !== 'off' && !hifi;
  const { anchor, toggle, close } = useAnchor();
  return (
    <>
      <PanelToggleButton
        label={
          hifi
            ? translate('Hi-Fi modunda kapalı')
            : translate('Gürültü bastırma: {mode}', { mode: NOISE_MODE_LABELS[noise] })
        }
        expanded={anchor !== null}
        onClick={toggle}
      >
        <AudioWaveform size={16} className={isWorking ? 'text-ember' : undefined} aria-hidden />
        {hifi ? 'Hi-Fi' : translate('Gürültü')}
      </PanelToggleButton>
      {anchor && (
        <Menu
          anchor={anchor}
          align="end"
          width={PANEL_MENU_WIDTH}
          onClose={close}
          items={[
            {
              kind: 'label',
              label: hifi
                ? translate('Gürültü bastırma (Hi-Fi modunda kapalı)')
                : translate('Gürültü bastırma'),
            },
            ...MODES.filter((mode) => isNoiseOffered(mode, noise)).map((mode) => ({
              label: NOISE_MODE_LABELS[mode],
              selected: mode === noise,
              // Can be chosen under Hi-Fi too; the icon then stays unlit until Hi-Fi is off.
              onSelect: () => set({ noise: mode }),
            })),
          ]}
        />
      )}
    </>
  );
}
