/*
 * Shows the permissions of a role as switches in groups, with a search and a button that clears
 * them. It keeps no state: the bits and the search text come in as props and go out through
 * callbacks, and nothing is saved here. Rights that the viewer lacks can be seen but not changed,
 * and clearing leaves them in place.
 */
import { Lock } from 'lucide-react';
import { foldForSearch } from '../../../domain/fold.ts';
import { hasPermission, type ServerPermissions } from '../../../domain/permissions.ts';
import type { Bits } from '../../../domain/records.ts';
import { SERVER_PERMISSION_GROUPS } from '../../core/permission-texts.ts';
import { translate, translateRich } from '../../core/translate.ts';
import { Button, SearchInput, Switch } from '../../shell/kit/index.ts';
import { SettingRow, SettingsGroup } from '../../shell/settings-frame/index.ts';

interface Props {
  permissions: Bits;
  /**
   * Gets the whole new mask, not the bit that changed. Clearing keeps what the viewer doesn't
   * hold: with 0b1101 in the role and 0b0101 held, 0b1000 is left.
   */
  onChange(permissions: Bits): void;
  isEveryone: boolean;
  /**
   * When false, the switches and the clearing button are locked; the search still works.
   */
  isEditable: boolean;
  /** What I hold myself: only that can I give and take. */
  access: ServerPermissions;
  search: string;
  onSearch(text: string): void;
}

/** What a role allows. */
export function RolePermissionsTab(props: Props) {
  const { permissions, onChange, isEveryone, isEditable, access, search, onSearch } = props;
  const groups = findPermissions(search);
  return (
    <>
      {isEveryone && (
        <p className="kit-hint mb-4">
          {translateRich(
            '{everyone} sunucudaki herkestir. Burada verdiğin izinler bütün üyeler için geçerli; diğer roller bunlara ekleme yapar.',
            { everyone: <b>@everyone</b> },
          )}
        </p>
      )}
      <div className="filter">
        <SearchInput size="sm" label={translate('İzinlerde ara')} value={search} onChange={onSearch} />
        <Button
          variant="secondary"
          size="sm"
          disabled={!isEditable || !(permissions & access.perms)}
          onClick={() => onChange(permissions & ~access.perms)}
        >
          {translate('İzinleri temizle')}
        </Button>
      </div>
      {groups.map(({ title, items }) => (
        <SettingsGroup key={title} title={title}>
          {items.map(({ bit, label, hint }) => {
            // The lock is explained only in a role that can be edited, since elsewhere this isn't
            // what closes the switch. A switch flips its own bit by XOR: 0b1000 with 0b0010 gives
            // 0b1010, and once more gives 0b1000 again.
            const isGrantable = hasPermission(access, bit);
            return (
              <SettingRow
                key={bit}
                title={label}
                hint={
                  <>
                    {hint}
                    {isEditable && !isGrantable && (
                      <span className="locked">
                        <Lock size={14} aria-hidden />
                        {translate('Sende olmayan bir izni veremezsin.')}
                      </span>
                    )}
                  </>
                }
                control={
                  <Switch
                    label={label}
                    checked={(permissions & bit) !== 0}
                    disabled={!isEditable || !isGrantable}
                    onChange={() => onChange(permissions ^ bit)}
                  />
                }
              />
            );
          })}
        </SettingsGroup>
      ))}
      {!groups.length && (
        <p className="mt-6 break-words text-muted">
          {translate('“{q}” ile eşleşen izin yok.', { q: search.trim() })}
        </p>
      )}
    </>
  );
}

/**
 * Label and hint are searched as one text, folded in the same way as the search. An empty search
 * keeps everything, as every text includes the empty one. Groups without a match are dropped, so
 * an empty result means that nothing was found.
 */
function findPermissions(search: string) {
  const wanted = foldForSearch(search.trim());
  return SERVER_PERMISSION_GROUPS.map(({ title, items }) => ({
    title,
    items: items.filter(({ label, hint }) => foldForSearch(`${label} ${hint}`).includes(wanted)),
  })).filter(({ items }) => items.length);
}
