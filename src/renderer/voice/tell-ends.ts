/** Says what of mine has ended in voice without my doing, and offers the way back into it. */
import type { Id } from '../../domain/records.ts';
import { emptyOnSignOut, uiStore } from '../core/stores/index.ts';
import { translate } from '../core/translate.ts';
import { voiceFacade, type VoiceSession, voiceSessionStore } from '../core/voice/index.ts';
import { toast } from '../shell/kit/index.ts';

/** Whoever plays, or talks with another device, may look at this page later. */
const SHOWN_MS = 30_000;
const VOICE_END = 'voice-end';
const SHARE_END = 'share-end';
const CAMERA_END = 'camera-end';

// They lead to where the next account has no business.
emptyOnSignOut(() => [VOICE_END, SHARE_END, CAMERA_END].forEach(toast.dismiss));

export const tellVoiceEnd = (title: string, serverId: Id | null, channelId: Id): void =>
  void toast(title, {
    id: VOICE_END,
    duration: SHOWN_MS,
    action: {
      label: translate('Tekrar katıl'),
      onClick: () => void voiceFacade.join(serverId, channelId).catch(() => {}),
    },
  });

/** Whoever has joined again needs no way back. */
export const forgetVoiceEnd = (): void => toast.dismiss(VOICE_END);

/** Share and camera don't go on by themselves in a call that was entered anew. */
export function tellPicturesEnd(was: { sharing: boolean; camera: boolean }, description: string): void {
  if (was.sharing) {
    toast(translate('Yayının durdu'), {
      id: SHARE_END,
      description,
      duration: SHOWN_MS,
      action: { label: translate('Yayınla'), onClick: () => uiStore.getState().openSharePicker() },
    });
  }
  if (was.camera) {
    toast(translate('Kameran kapandı'), {
      id: CAMERA_END,
      description,
      duration: SHOWN_MS,
      action: {
        label: translate('Kamerayı aç'),
        onClick: () => !voiceSessionStore.getState().camera && voiceFacade.toggleCamera(),
      },
    });
  }
}

export const picturesOf = ({ sharing, camera }: VoiceSession): { sharing: boolean; camera: boolean } => ({
  sharing: sharing !== null,
  camera,
});
