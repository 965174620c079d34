/** My microphone and headphones as buttons show them: beside my name, and under the stage. */
import type { MouseEvent, ReactNode } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { translate } from '../../core/translate.ts';
import { voiceFacade, voiceSessionStore } from '../../core/voice/index.ts';
import { useDeviceMenu } from '../menus/use-device-menu.tsx';

/**
 * Everything that a button needs, already worked out from the session; the button adds its icon.
 */
export interface OwnControl {
  label: string;
  tip: string | false;
  hint: string;
  /** Nothing goes through, for whatever reason. */
  isOff: boolean;
  /** Not mine to change now. */
  isDisabled: boolean;
  /**
   * Whether the icon is the crossed one. It differs from isOff for a microphone that merely lacks
   * the right to speak.
   */
  isCrossed: boolean;
  toggle(): void;
  /** For a right click: chooses the device. */
  onContextMenu(event: MouseEvent<HTMLElement>): void;
  /** Drawn beside the button. */
  menu: ReactNode;
}

/**
 * The label names the first reason that applies: AFK, then the server's mute, then the missing
 * right. Being muted by a game crosses the icon but disables nothing, so the toggle still works.
 */
export function useMicControl(): OwnControl {
  const { muted, gameMuted, canSpeak, afk, serverMuted } = useOwnFlags();
  // Supplies onContextMenu and menu through the spread below. It doesn't depend on isDisabled, so
  // the device can be chosen even while the server mutes me.
  const devices = useDeviceMenu('input');
  const isDisabled = afk || !canSpeak || serverMuted;
  const isCrossed = muted || gameMuted || afk || serverMuted;
  return {
    label: afk
      ? translate('AFK kanalında konuşamazsın')
      : serverMuted
        ? translate('Sunucuda susturuldun')
        : !canSpeak
          ? translate('Bu kanalda konuşma iznin yok')
          : translate('Sustur'),
    tip: muted && !isDisabled && translate('Mikrofonu aç'),
    hint: gameMuted ? translate('Oyun sırasında mikrofon kapalı') : translate('Sağ tık: giriş cihazı'),
    isOff: isCrossed || !canSpeak,
    isDisabled,
    isCrossed,
    toggle: isDisabled ? ignore : voiceFacade.toggleMute,
    ...devices,
  };
}

export function useHearingControl(): OwnControl {
  const { deafened, afk, serverDeafened } = useOwnFlags();
  const devices = useDeviceMenu('output');
  const isDisabled = afk || serverDeafened;
  const isOff = deafened || isDisabled;
  return {
    label: afk
      ? translate('AFK kanalında ses kapalı')
      : serverDeafened
        ? translate('Sunucuda sağırlaştırıldın')
        : translate('Sağırlaştır'),
    tip: deafened && !isDisabled && translate('Sağırlığı kaldır'),
    hint: translate('Sağ tık: çıkış cihazı'),
    isOff,
    isDisabled,
    isCrossed: isOff,
    toggle: isDisabled ? ignore : voiceFacade.toggleDeafen,
    ...devices,
  };
}

/**
 * Gives a disabled control a toggle that can be called all the same.
 */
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
