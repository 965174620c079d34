import { HeadphoneOff, MicOff, VolumeX } from 'lucide-react';
import type { VoiceState } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';

interface VoiceStateIconsProps {
  state: Pick<VoiceState, 'muted' | 'deafened' | 'server_muted' | 'server_deafened' | 'can_speak' | 'afk'>;
  /** I have muted this person for myself. */
  localMuted: boolean;
  size?: number;
}

/** Why somebody can't be heard, or doesn't hear. */
export function VoiceStateIcons({ state, localMuted, size = 14 }: VoiceStateIconsProps) {
  const labels = voiceStateLabels(state);
  if (!localMuted && !labels.muted && !labels.deafened) return null;
  return (
    <span className="flex gap-1 text-danger">
      {localMuted && <Glyph icon={VolumeX} size={size} label={translate('Senin için susturuldu')} />}
      {labels.muted && <Glyph icon={MicOff} size={size} label={labels.muted} />}
      {labels.deafened && <Glyph icon={HeadphoneOff} size={size} label={labels.deafened} />}
    </span>
  );
}

/** Why somebody can't be heard, and why they don't hear; the strongest reason gives the text. */
export function voiceStateLabels(state: VoiceStateIconsProps['state']): {
  muted?: string;
  deafened?: string;
} {
  if (state.afk)
    return {
      muted: translate('AFK kanalında: konuşamaz'),
      deafened: translate('AFK kanalında: ses kapalı'),
    };
  const deafened = state.deafened || state.server_deafened;
  // Whom a moderator has deafened is still heard.
  const muted = state.muted || state.server_muted || state.deafened;
  return {
    ...((muted || !state.can_speak) && {
      muted: state.server_muted
        ? translate('Sunucuda susturuldu')
        : state.can_speak || state.muted
          ? translate('Mikrofonu kapalı')
          : translate('Bu kanalda konuşma izni yok'),
    }),
    ...(deafened && {
      deafened: state.server_deafened ? translate('Sunucuda sağırlaştırıldı') : translate('Sağırlaştırılmış'),
    }),
  };
}

const Glyph = ({ icon: Icon, size, label }: { icon: typeof MicOff; size: number; label: string }) => (
  <Icon size={size} role="img" aria-label={label} aria-hidden={false} />
);
