/*
 * Shows the rights of one target as groups of three-way switches and works out new masks when one
 * is moved. A right is set in allow, set in deny, or in neither, which means that it is inherited.
 * Nothing is stored here: each change goes to onChange as a complete pair of masks, and the caller
 * passes the result back as props. Rights that the user may not change are still shown, but
 * disabled.
 */
import { TriangleAlert } from 'lucide-react';
import { useRef } from 'react';
import { hasPermission, OVERWRITE_BITS, type ServerPermissions } from '../../../domain/permissions.ts';
import type { Bits, ChannelKind } from '../../../domain/records.ts';
import { channelPermissionGroups } from '../../core/permission-texts.ts';
import { translate, translateRich } from '../../core/translate.ts';
import { BotTag, Button, type PermissionChoice, PermissionToggle } from '../../shell/kit/index.ts';
import { SettingRow } from '../../shell/settings-frame/index.ts';
import { type OverwriteTarget, OverwriteTargetMarker, overwriteTargetName } from './overwrite-targets.tsx';

interface Rights {
  allow: Bits;
  deny: Bits;
}

interface Props extends Rights {
  target: OverwriteTarget;
  isEveryone: boolean;
  /** It doesn't stand above me. */
  isEditable: boolean;
  /** What I hold myself: only that can I give and take. */
  access: ServerPermissions;
  place: ChannelKind | 'category';
  /**
   * Gets both masks in full, with the unchanged bits in them, so the caller can replace the old
   * pair.
   */
  onChange(rights: Rights): void;
}

/** What one role or member may do in a place. */
export function TargetRights(props: Props) {
  const { target, isEveryone, isEditable, access, place, allow, deny, onChange } = props;
  // Takes the focus when the button for clearing goes. For that the section has a tabIndex of -1.
  const section = useRef<HTMLElement>(null);
  // The bits that the user holds and that an overwrite can carry.
  const mine = access.perms & OVERWRITE_BITS;
  const name = overwriteTargetName(target);

  const clear = () => {
    // The button goes.
    section.current?.focus();
    // Bits outside mine are kept, as the user can't give or take them. With allow 110, deny 001
    // and mine 011, allow becomes 100 and deny 000.
    onChange({ allow: allow & ~mine, deny: deny & ~mine });
  };
  // Leaves the bit in at most one mask. Going from allowed to denied with bit 4 turns allow 4,
  // deny 0 into allow 0, deny 4; inheriting clears it in both.
  const choose = (bit: Bits, choice: PermissionChoice) =>
    onChange({
      allow: choice === 'allow' ? allow | bit : allow & ~bit,
      deny: choice === 'deny' ? deny | bit : deny & ~bit,
    });

  return (
    <section ref={section} tabIndex={-1} aria-label={name}>
      <header>
        <OverwriteTargetMarker target={target} />
        <h3>{name}</h3>
        {target.kind === 'member' && target.member.user.bot && <BotTag />}
        {isEditable && !isEveryone && ((allow | deny) & mine) !== 0 && (
          <Button variant="ghost" size="sm" className="-mr-3 ml-auto" onClick={clear}>
            {translate('Kaldır')}
          </Button>
        )}
      </header>
      {!isEditable && (
        <p className="mb-2 flex gap-2 rounded-md bg-warn-soft px-3 py-2 text-small text-fg-2">
          <TriangleAlert size={16} aria-hidden className="mt-px flex-none text-warn" />
          {translate('Bu rol senin en üst rolünle aynı ya da daha üstte; kanal izinlerini değiştiremezsin.')}
        </p>
      )}
      {channelPermissionGroups(place).map(({ title, items }) => (
        <section key={title}>
          <h4>{title}</h4>
          {items.map(({ bit, label, hint }) => (
            <SettingRow
              key={bit}
              title={label}
              hint={hint}
              control={
                <PermissionToggle
                  label={label}
                  value={allow & bit ? 'allow' : deny & bit ? 'deny' : 'inherit'}
                  disabled={!isEditable || !hasPermission(access, bit)}
                  onChange={(choice) => choose(bit, choice)}
                />
              }
            />
          ))}
        </section>
      ))}
      <p className="kit-hint mt-4">
        {translateRich('{def} (/) seçiliyse izin, sunucudaki rol izinlerinden gelir.', {
          def: <b>{translate('Varsayılan')}</b>,
        })}
      </p>
    </section>
  );
}
