/*
 * Shows the quick reactions as buttons and lets the user replace one through the emoji picker. In
 * automatic mode the buttons show the list from useQuickReactions and are disabled; otherwise they
 * show the chosen list in the current skin tone. A pick closes the picker and hands a whole new
 * list to onChange, so the list itself lives with the parent.
 */
import { RotateCcw } from 'lucide-react';
import { useState } from 'react';
import { DEFAULT_PREFS, prefsStore } from '../../../core/stores/prefs-store.ts';
import { translate } from '../../../core/translate.ts';
import { EmojiGlyph, emojiLabel } from '../../../messaging/markdown/emoji.tsx';
import { useQuickReactions } from '../../../messaging/reactions/quick-reactions.ts';
import { applySkinTone, stripSkinTone } from '../../../messaging/reactions/skin-tone.ts';
import { Button, Tooltip } from '../../../shell/kit/index.ts';
import { Slot } from '../../../shell/slots.tsx';

interface Props {
  /** They follow the emoji used last, and can't be changed here. */
  auto: boolean;
  chosen: readonly string[];
  onChange(list: string[]): void;
}

/** The quick reactions, each in a slot of its own. */
export function QuickReactionSlots({ auto, chosen, onChange }: Props) {
  const tone = prefsStore((prefs) => prefs.skinTone);
  const latest = useQuickReactions();
  // The tone is put on for display only. The chosen list is passed on without it, so a later
  // change of tone recolours the slots at once.
  const shown = auto ? latest : chosen.map((emoji) => applySkinTone(emoji, tone));
  // The slot being edited and the button that the picker is anchored to; null means closed.
  // Clicking the same slot again closes it.
  const [open, setOpen] = useState<{ place: number; anchor: HTMLElement } | null>(null);
  // The order counts too: the default emoji in other places still bring up the reset button.
  const isDefault = chosen.join() === DEFAULT_PREFS.quickReactions.join();

  return (
    <div className="flex flex-wrap items-center gap-2">
      {shown.map((value, place) => {
        const names = { i: place + 1, emoji: emojiLabel(value) };
        return (
          <Tooltip key={place} label={auto ? translate('Son kullandıklarından') : translate('Değiştir')}>
            <button
              type="button"
              disabled={auto}
              aria-label={
                auto
                  ? translate('Hızlı tepki {i}: {emoji}', names)
                  : translate('Hızlı tepki {i}: {emoji}, değiştir', names)
              }
              aria-expanded={place === open?.place}
              className="grid size-12 place-items-center rounded-md bg-elev aria-expanded:ring-2 aria-expanded:ring-ember enabled:hover:bg-elev-2 data-auto:opacity-50"
              data-auto={auto || undefined}
              onClick={({ currentTarget: anchor }) =>
                setOpen(place === open?.place ? null : { place, anchor })
              }
            >
              <EmojiGlyph value={value} size={24} />
            </button>
          </Tooltip>
        );
      })}
      {!auto && !isDefault && (
        <Button variant="ghost" size="sm" onClick={() => onChange([...DEFAULT_PREFS.quickReactions])}>
          <RotateCcw size={14} aria-hidden />
          {translate('Varsayılana dön')}
        </Button>
      )}
      {open && !auto && (
        <Slot
          name="emojiPicker"
          anchor={open.anchor}
          onPick={(emoji) => {
            setOpen(null);
            onChange(withEmojiAt(chosen, open.place, emoji));
          }}
          onClose={() => setOpen(null)}
        />
      )}
    </div>
  );
}

/** The list with another emoji in one place. If it stood elsewhere, the two change places: they stay six. */
export function withEmojiAt(list: readonly string[], place: number, picked: string): string[] {
  // The list is compared and filled without skin tones, so a toned pick still matches its plain
  // form elsewhere.
  const emoji = stripSkinTone(picked);
  // place must be a valid index, as the ! only silences the type check.
  const before = list[place]!;
  return list.map((value, at) => {
    // Tested first, so picking the emoji already there changes nothing. Picking c for place 0 of
    // [a, b, c] gives [c, b, a].
    if (at === place) return emoji;
    return stripSkinTone(value) === emoji ? before : value;
  });
}
