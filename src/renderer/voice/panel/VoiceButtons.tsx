/*
 * Draws the microphone and headphone buttons, and before them an indicator while game mode is
 * active. The hooks of own-controls.ts turn the voice session into ready labels, flags and
 * handlers, so the buttons here choose nothing but their icon. The indicator reads game mode by
 * itself and can end it for the session, with an undo in the toast.
 */
import { Gamepad2, Headphones, HeadphoneOff, Mic, MicOff } from 'lucide-react';
import type { ReactNode } from 'react';
import { setGameModeSessionOff, useGameModeActive } from '../../core/notices/index.ts';
import { translate } from '../../core/translate.ts';
import { IconButton, toast } from '../../shell/kit/index.ts';
import { type OwnControl, useHearingControl, useMicControl } from './own-controls.ts';

/** Microphone and headphones, in the row with my name. */
export function VoiceButtons() {
  const mic = useMicControl();
  const hearing = useHearingControl();
  return (
    <>
      <GameModeIndicator />
      <ControlButton control={mic}>
        {mic.isCrossed ? <MicOff size={18} aria-hidden /> : <Mic size={18} aria-hidden />}
      </ControlButton>
      <ControlButton control={hearing}>
        {hearing.isCrossed ? <HeadphoneOff size={18} aria-hidden /> : <Headphones size={18} aria-hidden />}
      </ControlButton>
    </>
  );
}

/**
 * A disabled control still takes clicks, because aria-disabled only announces the state:
 * control.toggle is then a function that does nothing, and a right click can still choose a
 * device. Both active and danger follow isOff, so a missing right to speak looks off although the
 * icon isn't crossed.
 */
const ControlButton = ({ control, children }: { control: OwnControl; children: ReactNode }) => (
  <>
    <IconButton
      label={control.label}
      tip={control.tip}
      hint={control.hint}
      active={control.isOff}
      danger={control.isOff}
      aria-disabled={control.isDisabled}
      onClick={control.toggle}
      onContextMenu={control.onContextMenu}
    >
      {children}
    </IconButton>
    {control.menu}
  </>
);

/** Says that a game keeps notifications quiet, and ends that. */
function GameModeIndicator() {
  const gameMode = useGameModeActive();
  if (!gameMode) return null;
  const label =
    gameMode.mode === 'dnd'
      ? translate('Oyun modu: Rahatsız Etmeyin')
      : translate('Oyun modu: bildirim sesleri kısık');
  return (
    <IconButton
      label={label}
      aria-description={translate('Bu oturum için kapat')}
      hint={translate('{game} · Tıkla: bu oturum için kapat', { game: gameMode.game })}
      className="text-ember"
      onClick={turnOffGameMode}
    >
      <Gamepad2 size={18} aria-hidden />
    </IconButton>
  );
}

/**
 * The undo clears the same flag that was set, so nothing about the game has to be remembered.
 */
function turnOffGameMode(): void {
  setGameModeSessionOff(true);
  toast(translate('Oyun modu bu oturum için kapandı'), {
    description: translate('Uygulamayı yeniden açınca ya da ayarlardan geri gelir.'),
    action: { label: translate('Geri al'), onClick: () => setGameModeSessionOff(false) },
  });
}
