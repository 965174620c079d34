/*
 * Shows the voice switch for blocked people above the list of who is blocked. The list comes from
 * a hook and the switch from audioStore, and the page keeps no copy of either, so both follow
 * their sources. The two halves are independent: the switch is there even when nobody is blocked.
 */
import { useBlockedList } from '../../core/people/index.ts';
import { audioStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { BlockedEmpty, BlockedUserRow } from '../../messaging/friends/BlockedUserRow.tsx';
import { SettingsGroup, SettingsHeader, SwitchRow } from '../../shell/settings-frame/index.ts';

/** Whom I blocked, and whether I hear them in voice. */
export function PrivacyBlockedPage() {
  // The length decides the lower group. With three entries the heading ends in “— 3” and a row
  // follows for each; with none the heading carries no number and BlockedEmpty takes the place of
  // the rows.
  const blocked = useBlockedList('');
  // Selects the one flag, so other audio settings don't redraw the page. The switch writes the
  // same flag back through the store's set, and the new position arrives here by this
  // subscription.
  const isMuted = audioStore(({ muteBlocked }) => muteBlocked);
  return (
    <>
      <SettingsHeader
        hint={translate(
          'Engellediğin kişi sana özel mesaj ve arkadaşlık isteği gönderemez; sunucudaki mesajları katlanır, bahsetmeleri bildirim göndermez. Engellendiği kendisine söylenmez.',
        )}
      >
        {translate('Engellenenler')}
      </SettingsHeader>
      <SettingsGroup title={translate('Ses')}>
        <SwitchRow
          title={translate('Engellediklerimi seste sustur')}
          hint={translate(
            'Aynı ses kanalındaysanız sesi ve ses efektleri yalnızca sende kapalı olur. Kişi kanalda görünmeye devam eder.',
          )}
          checked={isMuted}
          onChange={(muteBlocked) => audioStore.getState().set({ muteBlocked })}
        />
      </SettingsGroup>
      {blocked.length ? (
        <SettingsGroup title={translate('Engellenen kişiler — {n}', { n: blocked.length })}>
          {/* The pictures stand below the heading's first letter. */}
          <div className="-mr-2 -ml-2.5">
            {blocked.map((entry) => (
              <BlockedUserRow key={entry.user.id} entry={entry} />
            ))}
          </div>
        </SettingsGroup>
      ) : (
        <SettingsGroup title={translate('Engellenen kişiler')}>
          <BlockedEmpty />
        </SettingsGroup>
      )}
    </>
  );
}
