/*
 * Draws two desktop preference controls purely from props: each switch hands a one-field patch to
 * `update` and shows whatever `prefs` holds on the next render, so nothing here keeps state. The
 * hardware acceleration group also compares the wished value with the one the program runs with
 * now, and while they differ it offers a restart through the bridge on `window.korva`.
 */
import type { PrefsPatch, PrefsView } from '../../../../bridge/korva.ts';
import { keepVoicePlaceForRestart } from '../../../core/reload.ts';
import { translate } from '../../../core/translate.ts';
import { Button, toast } from '../../../shell/kit/index.ts';
import { SettingsGroup, SwitchRow } from '../../../shell/settings-frame/index.ts';

interface DesktopPrefsProps {
  /** Null until the host has told them. */
  prefs: PrefsView | null;
  update(patch: PrefsPatch): void;
}

/** Hardware acceleration, which only a new start of the program changes. */
export function PerformanceSection({ prefs, update }: DesktopPrefsProps) {
  // A null `prefs` reads as on, so the switch doesn't jump for those who never turned it off.
  const wish = prefs?.hardwareAcceleration ?? true;
  // Falls back to the wish, so a missing answer compares equal and no restart notice appears. With
  // active true and the wish switched to false, the notice shows; switching back to true hides it
  // without a restart.
  const running = prefs?.hardwareAccelerationActive ?? wish;
  return (
    <SettingsGroup title={translate('Performans')}>
      <SwitchRow
        title={translate('Donanım hızlandırma')}
        hint={translate(
          'Çizimi ekran kartı yapar; arayüz akıcı, işlemci rahat olur. Siyah ekran ya da titreme görürsen kapat. Değişiklik yeniden başlatınca geçerli.',
        )}
        checked={wish}
        onChange={(hardwareAcceleration) => update({ hardwareAcceleration })}
      />
      {running !== wish && (
        <div
          role="status"
          className="flex flex-wrap items-center gap-3 rounded-md bg-warn-soft p-3 text-small"
        >
          <span className="min-w-0 flex-1 basis-50">
            {translate(
              'Değişiklik KORVA yeniden başlayınca geçerli olur. Sesteysen bağlantın kısa süre kopar.',
            )}
          </span>
          <Button variant="secondary" size="sm" onClick={restart}>
            {translate('Yeniden başlat')}
          </Button>
        </div>
      )}
    </SettingsGroup>
  );
}

/** An older host can't. */
function restart(): void {
  // Without `relaunch` on the bridge, the person is asked to restart by hand and the voice place
  // isn't kept.
  if (!window.korva?.relaunch) return void toast(translate('KORVA’yı kapatıp yeniden aç'));
  // Has to run before `relaunch`, as nothing after that call can count on still running.
  keepVoicePlaceForRestart();
  window.korva.relaunch();
}

/**
 * Exported on its own because the page shows it beside the close button's setting, not in the
 * group above. It reads as off until the host answers.
 */
export const MinimizeToTrayRow = ({ prefs, update }: DesktopPrefsProps) => (
  <SwitchRow
    title={translate('Küçültünce tepsiye gizle')}
    hint={translate('Simge durumuna küçültünce KORVA görev çubuğundan kalkar, sistem tepsisinden açılır.')}
    checked={prefs?.minimizeToTray ?? false}
    onChange={(minimizeToTray) => update({ minimizeToTray })}
  />
);
