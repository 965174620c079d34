/*
 * Shows the emoji picker's contents: a row of quick reactions, a search field with a skin tone
 * button, tabs of sections and one grid. The custom groups and the saved skin tone feed both the
 * search and the sections, and the grid shows search results while there are words, otherwise the
 * chosen section. A click on an emoji, or Enter in the field, ends in onPick, while arrow keys
 * bubble to the root and move the focus through moveAmongEmoji. The tone is kept in prefsStore, so
 * a change there rebuilds results and sections.
 */
import { Tabs } from '@base-ui/react/tabs';
import { Clock } from 'lucide-react';
import { type KeyboardEvent, type ReactNode, useMemo, useRef, useState } from 'react';
import { hasScreenKeyboard, isUsingKeyboard } from '../../core/hands.ts';
import { ClientStore } from '../../core/store/index.ts';
import { prefsStore } from '../../core/stores/index.ts';
import { parseEmojiToken } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, Button, EmptyState, SearchInput, Tooltip } from '../../shell/kit/index.ts';
import { ServerPicture } from '../../shell/rail/index.ts';
import { EmojiGlyph, emojiLabel } from '../markdown/emoji.tsx';
import { useQuickReactions } from '../reactions/quick-reactions.ts';
import { recentEmojiStore } from '../reactions/recent-emoji.ts';
import { applySkinTone, SKIN_TONE_LABELS } from '../reactions/skin-tone.ts';
import { SkinTones } from '../reactions/SkinTones.tsx';
import { type CustomEmojiGroup, useCustomEmojiGroups } from './custom-emoji-groups.ts';
import { EMOJI_CATEGORIES } from './emoji-categories.ts';
import { moveAmongEmoji } from './emoji-keys.ts';
import { EmojiGrid } from './EmojiGrid.tsx';
import { emojiOf, type PickableEmoji, searchEmoji, usableEmoji } from './pickable-emoji.ts';

interface EmojiTabProps {
  /**
   * Leaves custom emoji out of the sections, the search and the quick row.
   */
  unicodeOnly: boolean;
  /**
   * Gets a standard emoji, already toned where it comes from a section or the search, or the token
   * of a custom one.
   */
  onPick(emoji: string): void;
  /** Leads to where I add emoji of my own. */
  onManage?(): void;
}

/**
 * One shared array, since a new [] on each render would make the memos below compute again every
 * time.
 */
const NO_GROUPS: readonly CustomEmojiGroup[] = [];

export function EmojiTab({ unicodeOnly, onPick, onManage }: EmojiTabProps) {
  const customGroups = useCustomEmojiGroups();
  const groups = unicodeOnly ? NO_GROUPS : customGroups;
  const skinTone = prefsStore((prefs) => prefs.skinTone);
  const [typed, setTyped] = useState('');
  // Drops one colon at either end, so ":thumbs" and ":thumbs:" both search for "thumbs", and a
  // lone ":" counts as no search.
  const words = typed.trim().replace(/^:|:$/g, '');
  // Undefined means that nothing is searched for, an empty list that nothing was found; the tabs,
  // the grid and its empty state depend on the difference.
  const found = useMemo(
    () => (words ? searchEmoji(words, groups, skinTone) : undefined),
    [words, groups, skinTone],
  );
  const sections = useSections(groups, skinTone);
  const [sectionId, setSectionId] = useState('recent');
  // The chosen id may have no section: "recent" is missing when nothing used last is usable, and a
  // server's group can go. "faces" is a fixed category, which is what makes the assertion hold.
  const section = sections.find(({ id }) => id === sectionId) ?? sections.find(({ id }) => id === 'faces')!;
  const [isToning, setIsToning] = useState(false);
  const toneButton = useRef<HTMLButtonElement>(null);

  const chooseTone = (tone: number) => {
    // skinTone below is still the value of this render, so comparing after the store is set tells
    // whether the tone changed. With the keyboard, a new tone leaves the row open and choosing the
    // current one again closes it.
    prefsStore.getState().set({ skinTone: tone });
    // The arrows choose each tone that they pass.
    if (isUsingKeyboard() && tone !== skinTone) return;
    setIsToning(false);
    toneButton.current?.focus();
  };
  const handleKey = (event: KeyboardEvent<HTMLElement>) => {
    // While an input method composes, Enter and the arrows belong to it and must neither pick nor
    // move.
    if (event.nativeEvent.isComposing) return;
    const isTyping = event.target instanceof HTMLInputElement;
    // Enter on a button goes on to moveAmongEmoji, which ignores it, so the button's own click
    // still happens.
    if (event.key !== 'Enter' || !isTyping) return moveAmongEmoji(event);
    event.preventDefault();
    if (found?.[0]) onPick(found[0].value);
  };

  // The grid's key makes it mount anew for another section or other words. The colon keeps the two
  // apart: a search for "faces" has the key ":faces", the section "faces".
  return (
    <Tabs.Root value={section.id} onValueChange={setSectionId} className="choices" onKeyDown={handleKey}>
      <QuickRow unicodeOnly={unicodeOnly} onPick={onPick} />
      <div className="find">
        <SearchInput size="sm" label={translate('Emoji ara')} value={typed} onChange={setTyped} />
        <Tooltip label={translate('Ten rengi')}>
          <button
            ref={toneButton}
            type="button"
            aria-label={translate('Ten rengi: {tone}', { tone: SKIN_TONE_LABELS[skinTone]! })}
            aria-expanded={isToning}
            className="kit-icon-button tone"
            onClick={() => setIsToning(!isToning)}
          >
            {applySkinTone('✋', skinTone)}
          </button>
        </Tooltip>
      </div>
      {isToning && <SkinTones value={skinTone} onChange={chooseTone} />}
      {!isToning && !found && (
        <Tabs.List activateOnFocus aria-label={translate('Emoji kategorileri')} className="sections">
          {sections.map(({ id, label, icon }) => (
            <Tooltip key={id} label={label}>
              <Tabs.Tab value={id} aria-label={label}>
                {icon}
              </Tabs.Tab>
            </Tooltip>
          ))}
        </Tabs.List>
      )}
      <Tabs.Panel value={section.id} tabIndex={-1}>
        <EmojiGrid
          key={found ? `:${words}` : section.id}
          emoji={found ?? section.emoji}
          onPick={onPick}
          hint={
            (!found && section.hint) || (hasScreenKeyboard() ? '' : translate('Bir emojinin üzerine gel'))
          }
          empty={
            found ? (
              <EmptyState title={translate('Bu adda emoji yok.')} />
            ) : (
              <EmptyState
                title={translate('Kendi emojilerini yükle; her sunucuda ve özel mesajlarda kullan.')}
                action={
                  onManage && (
                    <Button variant="secondary" size="sm" onClick={onManage}>
                      {translate('Emoji ekle')}
                    </Button>
                  )
                }
              />
            )
          }
        />
      </Tabs.Panel>
    </Tabs.Root>
  );
}

interface Section {
  /**
   * Serves as the tab's value and the grid's key, so it must be unique among categories, groups
   * and "recent".
   */
  id: string;
  label: string;
  icon: ReactNode;
  emoji: readonly PickableEmoji[];
  hint?: string;
}

/** What was used last, where there is anything, my and the servers' emoji, and the standard ones. */
function useSections(groups: readonly CustomEmojiGroup[], skinTone: number): Section[] {
  // They keep their places as long as the picker is open.
  const [latest] = useState(() => recentEmojiStore.getState().list);
  const me = ClientStore((state) => state.me);
  return useMemo(() => {
    const recent = {
      id: 'recent',
      label: translate('Son kullanılanlar'),
      icon: <Clock size={18} aria-hidden />,
      emoji: usableEmoji(latest, groups),
    };
    // The order here is the order of the tabs. My own group stays even when it is empty, which is
    // where the grid's offer to add emoji shows.
    return [
      ...(recent.emoji.length ? [recent] : []),
      ...groups.map((group) => ({
        id: group.id,
        label: group.label,
        icon: group.server ? <ServerPicture server={group.server} /> : me && <Avatar user={me} size={18} />,
        emoji: emojiOf(group),
        hint: group.label,
      })),
      ...EMOJI_CATEGORIES.map(({ id, label, Icon, emoji }) => ({
        id,
        label,
        icon: <Icon size={18} aria-hidden />,
        emoji: emoji.map((each) => ({ value: applySkinTone(each, skinTone) })),
      })),
    ];
  }, [latest, groups, skinTone, me]);
}

function QuickRow({ unicodeOnly, onPick }: Pick<EmojiTabProps, 'unicodeOnly' | 'onPick'>) {
  // What parses as a token is a custom emoji, and goes when only standard ones are allowed.
  const quick = useQuickReactions().filter((emoji) => !unicodeOnly || !parseEmojiToken(emoji));
  return (
    <div className="quick">
      {quick.map((emoji) => (
        <button
          key={emoji}
          type="button"
          aria-label={translate('{emoji} ile tepki', { emoji: emojiLabel(emoji) })}
          onClick={() => onPick(emoji)}
        >
          <EmojiGlyph value={emoji} size={24} />
        </button>
      ))}
    </div>
  );
}
