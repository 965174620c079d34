/*
 * Shows a role's icon as a button that opens the emoji picker, with a second button that removes
 * the icon. The component keeps no icon itself: the value comes from the parent, and a pick or a
 * removal goes back through `onChange`. The picker is reached through a named slot, so it isn't
 * imported here.
 */
import { SmilePlus } from 'lucide-react';
import { emojiTokensToShortcodes } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, Tooltip, useAnchor } from '../../shell/kit/index.ts';
import { EmojiGlyph } from '../../shell/members/index.ts';
import { Slot } from '../../shell/slots.tsx';

interface Props {
  value: string | null;
  /**
   * Gets the icon that was picked, or `null` when it is removed.
   */
  onChange(icon: string | null): void;
  disabled: boolean;
}

export function RoleIconPicker({ value, onChange, disabled }: Props) {
  // The anchor is the open state too: `aria-expanded` and the slot both follow from whether it is
  // null.
  const { anchor, toggle, close } = useAnchor();
  return (
    <div className="flex items-center gap-1">
      <Tooltip label={value ? translate('Simgeyi değiştir') : translate('Simge seç')}>
        <button
          type="button"
          aria-label={
            value
              ? translate('Rol simgesi: {icon}', { icon: emojiTokensToShortcodes(value) })
              : translate('Rol simgesi seç')
          }
          aria-expanded={anchor !== null}
          className="kit-input size-12 justify-center p-0 text-[24px]"
          onClick={toggle}
        >
          {value ? <EmojiGlyph value={value} size={26} /> : <SmilePlus size={20} aria-hidden />}
        </button>
      </Tooltip>
      {value && !disabled && (
        <Button variant="ghost" size="sm" onClick={() => onChange(null)}>
          {translate('Kaldır')}
        </Button>
      )}
      {anchor && <Slot name="emojiPicker" anchor={anchor} onPick={onChange} onClose={close} />}
    </div>
  );
}
