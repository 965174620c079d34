/*
 * Draws a titled row of buttons, one for each preset, and marks the selected one as pressed. It
 * keeps no state: the caller says which id is selected and decides in onPick what a click means.
 */
import { useId } from 'react';
import { translate } from '../../core/translate.ts';
import type { Preset } from './presets.ts';

/**
 * Generic, so that onPick hands back the caller's own type: a channel preset still has its kind
 * and bitrate there.
 */
interface PresetPickerProps<Item extends Preset> {
  label: string;
  presets: readonly Item[];
  /**
   * With undefined, or an id that isn't in the list, no button is pressed.
   */
  selected: string | undefined;
  /**
   * Also called for the preset that is already selected, so a caller can use that to deselect it.
   */
  onPick(preset: Item): void;
}

/** Starting points that nobody has to take. */
export function PresetPicker<Item extends Preset>({
  label,
  presets,
  selected,
  onPick,
}: PresetPickerProps<Item>) {
  const id = useId();
  return (
    <div role="group" aria-labelledby={id} className="grid gap-2">
      <h3 id={id} className="text-small font-semibold text-fg-2">
        {label} <span className="font-normal text-muted">· {translate('isteğe bağlı')}</span>
      </h3>
      <div className="flex flex-wrap gap-2">
        {presets.map((preset) => (
          <button
            key={preset.id}
            type="button"
            aria-pressed={preset.id === selected}
            className="flex h-8 items-center gap-1.5 rounded-md bg-elev px-2.5 text-small font-semibold text-fg-2 inset-ring inset-ring-line hover:text-fg aria-pressed:bg-elev-2 aria-pressed:text-fg aria-pressed:inset-ring-ember max-md:h-10"
            onClick={() => onPick(preset)}
          >
            <span aria-hidden>{preset.emoji}</span>
            {preset.label}
          </button>
        ))}
      </div>
    </div>
  );
}
