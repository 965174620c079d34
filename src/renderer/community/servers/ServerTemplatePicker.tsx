/*
 * Shows the templates for a new server as a group of radio buttons in the shape of cards. The
 * choice is held by the parent: a click only reports the id, and the marked card follows when
 * `value` comes back changed. The labels are translated when the module is loaded, so they keep
 * the language of that moment.
 */
import type { ServerTemplate } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import { radioGroupKeys } from '../../shell/kit/index.ts';

/** What a new server can begin with; the server program knows their channels and roles. */
export const SERVER_TEMPLATES: readonly { id: ServerTemplate; emoji: string; label: string; hint: string }[] =
  [
    {
      id: 'friends',
      emoji: '👋',
      label: translate('Arkadaş grubu'),
      hint: translate('Sohbet, medya; takılma, oyun ve müzik odaları'),
    },
    {
      id: 'gaming',
      emoji: '🎮',
      label: translate('Oyun ekibi'),
      hint: translate('Duyurular, klipler, takım odaları ve kaptan rolü'),
    },
    {
      id: 'community',
      emoji: '🌐',
      label: translate('Topluluk'),
      hint: translate('Hoş geldin, kurallar, yardım ve moderatör rolü'),
    },
    {
      id: 'blank',
      emoji: '✨',
      label: translate('Boş'),
      hint: translate('Bir metin ve bir ses kanalıyla başlar'),
    },
  ];

interface ServerTemplatePickerProps {
  /**
   * Has to be the id of a listed template; otherwise no card would be marked and none could be
   * reached with Tab.
   */
  value: ServerTemplate;
  onChange(template: ServerTemplate): void;
}

/**
 * Only the chosen card is in the tab order, so Tab enters and leaves the group in one step, and
 * radioGroupKeys takes the keys within it. The buttons have the type "button" because a plain one
 * would submit the form around them.
 */
export const ServerTemplatePicker = ({ value, onChange }: ServerTemplatePickerProps) => (
  <div
    role="radiogroup"
    aria-label={translate('Şablon')}
    className="grid grid-cols-[repeat(auto-fit,minmax(180px,1fr))] gap-2"
  >
    {SERVER_TEMPLATES.map(({ id, emoji, label, hint }) => (
      <button
        key={id}
        type="button"
        role="radio"
        aria-checked={id === value}
        tabIndex={id === value ? 0 : -1}
        className="flex items-start gap-3 rounded-lg bg-elev p-3 text-left inset-ring inset-ring-line hover:bg-elev-2 aria-checked:inset-ring-2 aria-checked:inset-ring-ember"
        onClick={() => onChange(id)}
        onKeyDown={radioGroupKeys}
      >
        <span aria-hidden className="text-title">
          {emoji}
        </span>
        <span className="min-w-0">
          <strong className="block font-semibold text-fg">{label}</strong>
          <span className="kit-hint">{hint}</span>
        </span>
      </button>
    ))}
  </div>
);
