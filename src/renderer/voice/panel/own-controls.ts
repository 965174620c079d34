/** My microphone and headphones as buttons show them: beside my name, and under the stage. */
import { useShallow } from 'zustand/react/shallow';
import { translate } from '../../core/translate.ts';
import { voiceFacade, voiceSessionStore } from '../../core/voice/index.ts';

export interface OwnControl {
  label: string;
  hint?: string;
  /** Nothing goes through, for whatever reason. */
  isOff: boolean;
  /** Not mine to change now. */
  isDisabled: boolean;
  isCrossed: boolean;
  toggle(): void;
}

export function useMicControl(): OwnControl {
  const { muted, gameMuted, canSpeak, afk, serverMuted } = useOwnFlags();
  const isDisabled = afk || !canSpeak || serverMuted;
  const isCrossed = muted || gameMuted || afk || serverMuted;
  return {
    label: afk
      ? translate('AFK kanalında konuşamazsın')
      : serverMuted
        ? translate('Sunucuda susturuldun')
        : !canSpeak
          ? translate('Bu kanalda konuşma iznin yok')
          : muted
            ? translate('Mikrofonu aç')
            : translate('Sustur'),
    hint: gameMuted ? translate('Oyun sırasında mikrofon kapalı') : undefined,
    isOff: isCrossed || !canSpeak,
    isDisabled,
    isCrossed,
    toggle: isDisabled ? ignore : voiceFacade.toggleMute,
  };
}

export function useHearingControl(): OwnControl {
  const { deafened, afk, serverDeafened } = useOwnFlags();
  const isDisabled = afk || serverDeafened;
  const isOff = deafened || isDisabled;
  return {
    label: afk
      ? translate('AFK kanalında ses kapalı')
      : serverDeafened
        ? translate('Sunucuda sağırlaştırıldın')
        : deafened
          ? translate('Sağırlığı kaldır')
          : translate('Sağırlaştır'),
    isOff,
    isDisabled,
    isCrossed: isOff,
    toggle: isDisabled ? ignore : voiceFacade.toggleDeafen,
  };
}

const ignore = () => {};

/** What a server or its channel decides counts only while I'm there. */
const useOwnFlags = () =>
  voiceSessionStore(
    useShallow(({ status, muted, gameMuted, deafened, canSpeak, afk, serverMuted, serverDeafened }) => {
      const isIn = status !== 'idle';
      return {
        muted,
        gameMuted,
        deafened,
        canSpeak,
        afk: isIn && afk,
        serverMuted: isIn && serverMuted,
        serverDeafened: isIn && serverDeafened,
      };
    }),
  );
