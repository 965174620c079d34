/*
 * Draws the bar with the signed-in user's avatar, name and status, and buttons for the status menu
 * and the settings. The voice parts come in through two named slots, so this component doesn't
 * import them. User and custom status are read from ClientStore, and the speaking mark from the
 * voice session.
 */
import { Settings } from 'lucide-react';
import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import { Avatar, IconButton, useAnchor } from '../kit/index.ts';
import { EmojiGlyph } from '../members/EmojiGlyph.tsx';
import { StatusMenu } from '../menus/index.ts';
import { Slot } from '../slots.tsx';

/** Who I am, at the foot of the sidebar; above it the voice connection while there is one. */
export function UserPanel() {
  const me = ClientStore((state) => state.me);
  // May hold an emoji, a text or both; with neither, the line under the name falls back to the
  // username.
  const custom = ClientStore((state) => state.myPresence.custom_status);
  const speaking = voiceSessionStore((session) => session.selfSpeaking);
  // The anchor is both the menu's position and its open state: null means closed, which
  // aria-expanded reports too.
  const { anchor, toggle, close } = useAnchor();
  // Stands after the hooks, because React needs the same hooks in each render, with or without a
  // user.
  if (!me) return null;

  return (
    <div className="user-panel">
      <Slot name="voicePanel" />
      <div className="bar">
        <button
          type="button"
          aria-label={translate('Durumunu değiştir')}
          aria-expanded={anchor !== null}
          className="who"
          onClick={toggle}
        >
          <Avatar user={me} speaking={speaking} status="online" statusRing="var(--color-main)" />
          <span className="min-w-0">
            <strong className="block truncate leading-[18px] font-semibold">{me.display_name}</strong>
            <span className="block truncate text-meta text-muted">
              {custom?.emoji && <EmojiGlyph value={custom.emoji} size={14} />} {custom?.text}
              {!custom?.emoji && !custom?.text && `@${me.username}`}
            </span>
          </span>
        </button>
        {anchor && <StatusMenu anchor={anchor} onClose={close} />}
        <Slot name="voiceButtons" />
        <IconButton label={translate('Kullanıcı ayarları')} onClick={() => uiStore.getState().openSettings()}>
          <Settings size={18} aria-hidden />
        </IconButton>
      </div>
    </div>
  );
}
