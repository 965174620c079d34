/*
 * Joins the theme cards and the accent picker under a short explanation, and connects the picker
 * to the preferences, which the cards reach by themselves.
 */
import { prefsStore } from '../../core/stores/prefs-store.ts';
import { translate } from '../../core/translate.ts';
import { AccentPicker } from './AccentPicker.tsx';
import { ThemeCards } from './ThemeCards.tsx';

/** Theme and accent in one, for the first run. */
export function ThemePicker() {
  // Follows the accent alone, so other preferences don't redraw this component.
  const accent = prefsStore((prefs) => prefs.accent);
  const { set } = prefsStore.getState();
  return (
    <div className="grid gap-4">
      <p>
        {translate(
          'Gece kullanımı için üç koyu ton var. Vurgu rengi seçili öğelerde, düğmelerde ve odak halkasında görünür.',
        )}
      </p>
      <ThemeCards />
      <h3 className="text-small leading-4 font-semibold text-fg-2">{translate('Vurgu rengi')}</h3>
      <AccentPicker value={accent} onChange={(next) => set({ accent: next })} />
    </div>
  );
}
