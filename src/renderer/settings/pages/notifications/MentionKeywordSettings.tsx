/*
 * Edits the list of words that notify like the person's own name. Typed text is split at commas,
 * normalized, joined to the stored words, freed of repeats and cut to `MAX_KEYWORDS` before it
 * goes to `notifyStore`. The draft text is the only local state; the chips are drawn straight from
 * the store, and removing one writes a filtered list back.
 */
import { X } from 'lucide-react';
import { useState } from 'react';
import { foldForSearch } from '../../../../domain/fold.ts';
import { MAX_KEYWORDS, normalizeKeyword, notifyStore } from '../../../core/notices/index.ts';
import { translate } from '../../../core/translate.ts';
import { Button, TextInput, toast } from '../../../shell/kit/index.ts';
import { SettingsGroup } from '../../../shell/settings-frame/index.ts';

/** Words that call me as my name does. */
export function MentionKeywordSettings() {
  const { keywords, set } = notifyStore();
  const [text, setText] = useState('');

  // Called by the button and by Enter. The button is disabled for a full list or blank text, but
  // Enter isn't, so both cases must be handled here.
  const add = () => {
    // A piece for which `normalizeKeyword` gives null or undefined becomes an empty array, which
    // `flatMap` drops; the other pieces are still added.
    const found = text.split(',').flatMap((piece) => normalizeKeyword(piece) ?? []);
    // Leaves the text in the field, so it can be corrected.
    if (!found.length) return;
    // Stored words go first, so their spelling wins over a newly typed repeat and they are the
    // last to be cut.
    const all = withoutRepeats([...keywords, ...found]);
    // Counted after repeats are gone, so typing a known word again into a full list gives no
    // error.
    if (all.length > MAX_KEYWORDS) {
      toast.error(translate('En çok {n} kelime eklenebilir.', { n: MAX_KEYWORDS }));
    }
    // Adds what fits even after the error: with two places left and three new words, the first two
    // go in and the third is dropped.
    set({ keywords: all.slice(0, MAX_KEYWORDS) });
    setText('');
  };

  return (
    <SettingsGroup
      title={translate('Anahtar kelimeler')}
      hint={translate(
        'Bu kelimeler geçince adın geçmiş gibi bildirilir ve mesaj vurgulanır. Büyük/küçük harf ve Türkçe karakter fark etmez; yalnızca tam kelime eşleşir. Sessizdeki ya da bildirimi “Hiçbiri” olan sunucu ve kanallarda bildirmez.',
      )}
    >
      <div className="flex gap-2">
        <TextInput
          aria-label={translate('Anahtar kelime ekle')}
          placeholder={translate('ör. ranked, turnuva')}
          maxLength={200}
          value={text}
          onChange={(event) => setText(event.target.value)}
          // Also when the list is full: then it says so.
          onKeyDown={({ key, nativeEvent }) => key === 'Enter' && !nativeEvent.isComposing && add()}
        />
        <Button variant="secondary" disabled={!text.trim() || keywords.length >= MAX_KEYWORDS} onClick={add}>
          {translate('Ekle')}
        </Button>
      </div>
      {keywords.length ? (
        <ul className="mt-3 flex flex-wrap gap-2">
          {keywords.map((word) => (
            <li key={word} className="kit-chip">
              <span className="truncate pl-2">{word}</span>
              <button
                type="button"
                aria-label={translate('{word} kelimesini kaldır', { word })}
                onClick={() => set({ keywords: keywords.filter((other) => other !== word) })}
              >
                <X size={14} aria-hidden />
              </button>
            </li>
          ))}
        </ul>
      ) : (
        <p className="mt-3 text-small text-muted">
          {translate('Henüz kelime yok. Adın, takma adın ya da takip ettiğin bir şey olabilir.')}
        </p>
      )}
    </SettingsGroup>
  );
}

/** The first of those that differ only by their case stays. */
const withoutRepeats = (words: readonly string[]): string[] => {
  // A `Map` keeps the order of insertion, so the words come out in the order they went in.
  const byLetters = new Map<string, string>();
  for (const word of words) {
    const letters = foldForSearch(word);
    // Setting the key again would keep the place but replace the spelling, hence the check. The
    // result also gives each chip a key of its own.
    if (!byLetters.has(letters)) byLetters.set(letters, word);
  }
  return [...byLetters.values()];
};
