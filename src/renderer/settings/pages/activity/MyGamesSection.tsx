/*
 * Manages the games added by hand and the names that are not to be shared. The current game can be
 * hidden with one button, added games can be removed, and hidden names can be shared again. All
 * these changes go through `set` from usePrefsFields as new lists, while AddGameDialog writes to
 * the preferences by itself. The section renders only where the bridge can list running programs.
 */
import { Trash2, X } from 'lucide-react';
import { useState } from 'react';
import { ClientStore, useActivity } from '../../../core/store/index.ts';
import { translate, translateRich } from '../../../core/translate.ts';
import { Button, IconButton, Requested, Tooltip } from '../../../shell/kit/index.ts';
import { SettingRow, SettingsGroup } from '../../../shell/settings-frame/index.ts';
import { usePrefsFields } from '../../use-prefs-fields.ts';
import { AddGameDialog } from './AddGameDialog.tsx';

/** Games that aren't known by themselves, and those that nobody shall hear of. Of this computer only. */
export function MyGamesSection() {
  const { shareActivity, customGames, hiddenGames, set } = usePrefsFields(
    'shareActivity',
    'customGames',
    'hiddenGames',
  );
  // Undefined when no activity is known; the row that offers to hide the current game is then left
  // out. It is also left out while sharing is off, since nothing is being shared.
  const playing = useActivity(ClientStore(({ me }) => me?.id))?.name;
  // Passed on as `isAdding || null`, because Requested expects null, not false, when nothing is
  // asked for. Its render function passes `open` on to the dialog.
  const [isAdding, setAdding] = useState(false);
  const korva = window.korva;
  // Comes after the hooks, which must run on every render. Past this line the bridge is known to
  // have windowedProcesses, and AddGameDialog depends on that.
  if (!korva?.windowedProcesses) return null;

  // Names are compared without regard to case: with 'VALORANT' in the list, hiding 'Valorant'
  // changes nothing. Otherwise the name is stored with the spelling it was detected under. Sharing
  // again can compare exactly, since the name then comes from the list itself.
  const hide = (game: string) => {
    const isHidden = hiddenGames.some((name) => name.toLowerCase() === game.toLowerCase());
    // Builds a new array instead of pushing to the old one, which belongs to the preferences and
    // must not be changed in place.
    if (!isHidden) set({ hiddenGames: [...hiddenGames, game] });
  };
  return (
    <SettingsGroup
      title={translate('Oyunlarım')}
      hint={translate(
        'Listede olmayan bir oyunu ekleyebilir, algılanan bir oyunu paylaşmamayı seçebilirsin. Bu ayarlar yalnızca bu bilgisayarda.',
      )}
    >
      {playing && shareActivity && (
        <SettingRow
          title={translateRich('Şu an {game} paylaşılıyor', { game: <b>{playing}</b> })}
          control={
            <Button variant="secondary" size="sm" onClick={() => hide(playing)}>
              {translate('Bu oyunu paylaşma')}
            </Button>
          }
        />
      )}
      {customGames.length > 0 && (
        <ul aria-label={translate('Eklenen oyunlar')}>
          {customGames.map(({ exe, name }) => (
            <li key={exe} className="flex min-h-14 items-center gap-3 border-b border-line py-2">
              <span className="min-w-0 flex-1">
                <span className="block truncate font-medium">{name}</span>
                <code className="block truncate text-meta text-muted">{exe}</code>
              </span>
              <IconButton
                label={translate('{name} oyununu kaldır', { name })}
                onClick={() => set({ customGames: customGames.filter((game) => game.exe !== exe) })}
              >
                <Trash2 size={18} aria-hidden />
              </IconButton>
            </li>
          ))}
        </ul>
      )}
      {hiddenGames.length > 0 && (
        <div className="py-3">
          <p className="mb-2 text-small font-semibold text-fg-2">{translate('Paylaşılmayan oyunlar')}</p>
          <ul className="flex flex-wrap gap-2">
            {hiddenGames.map((name) => (
              <li key={name} className="kit-chip">
                <span className="truncate pl-2">{name}</span>
                <Tooltip label={translate('Yeniden paylaş')}>
                  <button
                    type="button"
                    aria-label={translate('{name} yeniden paylaşılsın', { name })}
                    onClick={() => set({ hiddenGames: hiddenGames.filter((other) => other !== name) })}
                  >
                    <X size={14} aria-hidden />
                  </button>
                </Tooltip>
              </li>
            ))}
          </ul>
        </div>
      )}
      <Button variant="secondary" size="sm" className="mt-3" onClick={() => setAdding(true)}>
        {translate('Oyun ekle')}
      </Button>
      <Requested request={isAdding || null}>
        {(_, open) => <AddGameDialog korva={korva} open={open} onClose={() => setAdding(false)} />}
      </Requested>
    </SettingsGroup>
  );
}
