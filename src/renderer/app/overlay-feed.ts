/** Tells the host who is in my voice channel while I play, for the list that it draws over the game. */
import type { OverlayMember, OverlayState } from '../../bridge/korva.ts';
import type { User, VoiceState } from '../../domain/records.ts';
import { artUrl } from '../core/api/index.ts';
import { ClientStore, findUser, valuesOf } from '../core/store/index.ts';
import { prefsStore } from '../core/stores/index.ts';
import { initials } from '../core/text.ts';
import { isEffectivelyDeafened, isEffectivelyMuted, voiceSessionStore } from '../core/voice/index.ts';
import { voiceStateLabels } from '../shell/channels/index.ts';

/**
 * Without `window.korva` nothing is subscribed and nothing is ever sent. With it, a change in any
 * of the three stores builds the whole state anew instead of tracking what changed.
 */
export function setupOverlayFeed(): void {
  const { korva } = window;
  if (!korva) return;
  let sent = '';
  const send = () => {
    const state = overlayState();
    const text = JSON.stringify(state);
    // The stores change for many reasons that the list doesn't show, so equal states are compared
    // as text and dropped. The first state gets through because no JSON text equals ''.
    if (text === sent) return;
    sent = text;
    korva.setOverlay(state);
  };
  for (const store of [voiceSessionStore, ClientStore, prefsStore]) store.subscribe(send);
}

function overlayState(): OverlayState {
  const prefs = prefsStore.getState();
  const { me, activities, voiceStates } = ClientStore.getState();
  const { status, channelId } = voiceSessionStore.getState();
  const isPlaying = me !== null && Boolean(activities[me.id]);
  const visible = isPlaying && prefs.overlay && status !== 'idle' && channelId !== null;
  // A hidden list carries no members. While it is hidden, people who join or speak therefore leave
  // the text as it was, and the host isn't called for them.
  const present = visible ? valuesOf(voiceStates).filter((state) => state.channel_id === channelId) : [];
  return {
    visible,
    corner: prefs.overlayCorner,
    onlySpeaking: prefs.overlayOnlySpeaking,
    look: { opacity: prefs.overlayOpacity, size: prefs.overlaySize, avatars: prefs.overlayAvatars },
    display: prefs.overlayDisplay,
    members: present.flatMap((state) => {
      // Someone whose user record isn't found is left out; the empty array lets `flatMap` drop the
      // entry.
      const user = findUser(state.user_id);
      return user ? [overlayMember(user, state, user.id === me?.id)] : [];
    }),
  };
}

/**
 * My own mute and deafen marks come from the local voice session, those of the others from their
 * voice state. Speaking is read from the session for both.
 */
function overlayMember(user: User, state: VoiceState, isMe: boolean): OverlayMember {
  const session = voiceSessionStore.getState();
  const { muted, deafened } = voiceStateLabels(state);
  return {
    id: user.id,
    name: user.display_name,
    avatar: user.avatar && artUrl(user.avatar),
    color: user.avatar_color,
    initials: initials(user.display_name),
    speaking: isMe ? session.selfSpeaking : Boolean(session.speaking[user.id]),
    muted: isMe ? isEffectivelyMuted(session) : Boolean(muted),
    deafened: isMe ? isEffectivelyDeafened(session) : Boolean(deafened),
  };
}
