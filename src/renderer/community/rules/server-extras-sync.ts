import type { GatewayFrame, ServerFrames } from '../../../domain/frames.ts';
import { gateway } from '../../core/gateway/index.ts';
import { isLocallyMuted } from '../../core/people/index.ts';
import { playSoundboardSound } from '../../core/sounds/index.ts';
import { audioStore, serverExtrasStore } from '../../core/stores/index.ts';
import { isEffectivelyDeafened, voiceFacade, voiceSessionStore } from '../../core/voice/index.ts';

/** Keeps rules and channel statuses as the server has them, and plays the sounds that greet people in voice. */
export const setupServerExtrasSync = (): (() => void) =>
  gateway.on((frame) => {
    takeExtrasFrame(frame);
    if (frame.t === 'entry_sound') greet(frame.d);
  });

export function takeExtrasFrame(frame: GatewayFrame): void {
  switch (frame.t) {
    case 'voice_channel_status':
      return setStatus(frame.d.channel_id, frame.d.status);
    case 'channel_delete':
      return setStatus(frame.d.id, null);
    case 'server_rules_update': {
      const { server_id, rules } = frame.d;
      return serverExtrasStore.setState((state) => ({
        rules: { ...state.rules, [server_id]: rules },
        // Else the next rules would open by themselves.
        rulesOpen: !rules && state.rulesOpen === server_id ? null : state.rulesOpen,
      }));
    }
    case 'rules_accepted': {
      const { server_id, accepted_at } = frame.d;
      // On another device perhaps: here nothing is left to ask.
      return serverExtrasStore.setState(({ accepted, rulesOpen }) => ({
        accepted: { ...accepted, [server_id]: accepted_at },
        rulesOpen: rulesOpen === server_id ? null : rulesOpen,
      }));
    }
  }
}

function setStatus(channelId: string, status: ServerFrames['voice_channel_status']['status']): void {
  serverExtrasStore.setState((state) => {
    if (!status && !state.voiceStatus[channelId]) return state;
    const { [channelId]: _, ...voiceStatus } = state.voiceStatus;
    return { voiceStatus: status ? { ...voiceStatus, [channelId]: status } : voiceStatus };
  });
}

/** Only who sits in the same channel and can hear it is greeted. */
function greet({ sound_id, url, volume, user_id, channel_id }: ServerFrames['entry_sound']): void {
  const session = voiceSessionStore.getState();
  if (session.channelId !== channel_id || isEffectivelyDeafened(session)) return;
  const isUnwanted = isLocallyMuted(user_id) || voiceFacade.isQuiet(user_id);
  if (!audioStore.getState().soundEffects || isUnwanted) return;
  playSoundboardSound(sound_id, url, volume).catch(() => {});
}
