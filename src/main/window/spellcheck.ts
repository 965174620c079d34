/** Off until the page asks for it. macOS has a checker of its own that knows the user's languages. */
import { session } from 'electron';
import { onIpc } from '../guard.ts';
import { isMac } from '../machine.ts';

let spellLanguagesSet = false;

export function setupSpellcheck(): void {
  session.defaultSession.setSpellCheckerEnabled(false);
  onIpc('spellcheck:set', (on) => setSpellcheck(on === true));
}

function setSpellcheck(on: boolean): void {
  const { defaultSession } = session;
  if (on && !spellLanguagesSet && !isMac()) {
    spellLanguagesSet = true;
    const offered = defaultSession.availableSpellCheckerLanguages;
    const languages = ['tr', 'en-US'].filter((language) => offered.includes(language));
    if (languages.length) defaultSession.setSpellCheckerLanguages(languages);
  }
  defaultSession.setSpellCheckerEnabled(on);
}
