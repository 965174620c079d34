/*
 * Lets the user pick a running program and save it as a game under a name of their choice. The
 * bridge delivers the list of programs, the search box narrows it, and choosing an entry fills in
 * the executable and a suggested name. Only then does the name field appear, and confirming writes
 * the pair to customGames in the preferences. Executables are the identity of a game throughout:
 * they mark the selected row and decide which saved entry is replaced.
 */
import { RefreshCw } from 'lucide-react';
import { useCallback, useEffect, useState } from 'react';
import { foldForSearch } from '../../../../domain/fold.ts';
import type { KorvaBridge, WindowedProcess } from '../../../../bridge/korva.ts';
import { prefsStore } from '../../../core/stores/index.ts';
import { translate } from '../../../core/translate.ts';
import { Field, FormDialog, IconButton, SearchInput, TextInput } from '../../../shell/kit/index.ts';

const NAME_MAX = 64;
/** A longer title tells of the document or the level, not of the game. */
const TITLE_AS_NAME_MAX = 40;

interface Props {
  /**
   * The bridge must offer windowedProcesses, which is called as soon as the dialog mounts.
   * MyGamesSection checks for it before it renders anything.
   */
  korva: KorvaBridge;
  open: boolean;
  onClose(): void;
}

/** The game is chosen among the programs that run. */
export function AddGameDialog({ korva, open, onClose }: Props) {
  // Null means that the list is still being read, an empty array that nothing was found; the
  // status text tells the two apart.
  const [programs, setPrograms] = useState<readonly WindowedProcess[] | null>(null);
  const [query, setQuery] = useState('');
  // Kept apart from the list, so a choice survives a refresh or a search that hides its row. While
  // it is undefined, the name field is missing and the form can't be sent.
  const [exe, setExe] = useState<string>();
  const [name, setName] = useState('');

  // A failed read counts as an empty list, so the user gets the hint to refresh instead of waiting
  // forever. useCallback matters: a new function on each render would start the effect below again
  // after every setPrograms, without end.
  const load = useCallback(() => korva.windowedProcesses().then(setPrograms, () => setPrograms([])), [korva]);
  useEffect(() => void load(), [load]);
  const refresh = () => {
    // Back to null first, so that the reading message replaces the old list until the new one
    // arrives.
    setPrograms(null);
    void load();
  };

  // The search matches the executable or the folded title; one of them is enough.
  const words = foldForSearch(query.trim());
  const found = programs?.filter(
    (program) => program.exe.includes(words) || foldForSearch(program.title).includes(words),
  );
  // A window title of up to 40 characters becomes the suggested name. An empty or longer one gives
  // way to the executable: 'my_game.exe' suggests 'My Game'. Choosing again overwrites a name that
  // was already edited.
  const choose = (program: WindowedProcess) => {
    const { title } = program;
    setExe(program.exe);
    setName(title && title.length <= TITLE_AS_NAME_MAX ? title : gameNameFromExe(program.exe));
  };
  const add = () => {
    // Read at the moment of adding, so the new list builds on the current preferences.
    const { customGames, set } = prefsStore.getState();
    // The input's maxLength limits typing only, not a name that choose() has set, so a long one
    // from an executable is cut here. The form is disabled while exe is undefined, which is what
    // the assertion relies on.
    const game = { exe: exe!, name: name.trim().slice(0, NAME_MAX) };
    // An entry with the same executable is removed before the new one is appended: adding a.exe to
    // [a.exe, b.exe] gives [b.exe, a.exe]. MyGamesSection uses exe as its list key and so needs it
    // to be unique.
    set({ customGames: [...customGames.filter((other) => other.exe !== exe), game] });
  };

  return (
    <FormDialog
      open={open}
      onClose={onClose}
      width={520}
      title={translate('Oyun ekle')}
      description={translate(
        'Oyunu aç, sonra listeden seç. KORVA bu programı gördüğünde verdiğin adla “oynuyor” gösterir.',
      )}
      action={translate('Ekle')}
      disabled={exe === undefined || !name.trim()}
      run={add}
    >
      <div className="grid gap-2">
        <div className="flex items-center gap-2">
          <SearchInput
            className="flex-1"
            label={translate('Programlarda ara')}
            value={query}
            onChange={setQuery}
          />
          <IconButton label={translate('Listeyi yenile')} onClick={refresh}>
            <RefreshCw size={18} aria-hidden />
          </IconButton>
        </div>
        {found?.length ? (
          <div
            role="listbox"
            aria-label={translate('Açık programlar')}
            className="max-h-65 overflow-y-auto rounded-md bg-well p-1"
          >
            {found.map((program) => (
              <button
                key={program.exe}
                type="button"
                role="option"
                aria-selected={program.exe === exe}
                className="block w-full rounded-sm px-3 py-2 text-left hover:bg-hover aria-selected:bg-elev-2"
                onClick={() => choose(program)}
              >
                <span className="block truncate font-medium">
                  {program.title || gameNameFromExe(program.exe)}
                </span>
                <code className="block truncate text-meta text-muted">{program.exe}</code>
              </button>
            ))}
          </div>
        ) : (
          <p role="status" className="py-6 text-center text-small text-muted">
            {found
              ? translate('Penceresi açık program bulunamadı. Oyunu açıp yenile.')
              : translate('Açık programlar okunuyor…')}
          </p>
        )}
      </div>
      {exe !== undefined && (
        <Field label={translate('Görünecek ad')}>
          {(id) => (
            <TextInput
              id={id}
              maxLength={NAME_MAX}
              value={name}
              onChange={(event) => setName(event.target.value)}
            />
          )}
        </Field>
      )}
    </FormDialog>
  );
}

/** "my_game-x.exe" reads "My Game X". */
const gameNameFromExe = (exe: string): string =>
  exe
    .replace(/\.exe$/i, '')
    .replace(/[-_]+/g, ' ')
    .replace(/\b\w/g, (letter) => letter.toUpperCase());
