/*
 * Shows the stored status of a voice channel, as a button that calls onEdit for those who may
 * change it and as a plain paragraph for others.
 */
import type { Channel } from '../../../domain/records.ts';
import { serverExtrasStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';

interface VoiceStatusLineProps {
  channel: Pick<Channel, 'id'>;
  canEdit: boolean;
  onEdit(): void;
}

/** What the people in a voice channel are doing, under its name. */
export function VoiceStatusLine({ channel, canEdit, onEdit }: VoiceStatusLineProps) {
  const entry = serverExtrasStore((state) => state.voiceStatus[channel.id]);
  // No entry, no line: a first status has to be set from somewhere else.
  if (!entry) return null;
  const status = `${entry.emoji ?? ''} ${entry.text}`;
  return canEdit ? (
    <button
      type="button"
      className="voice-status"
      aria-label={translate('Kanal durumu: {status}. Düzenle', { status })}
      onClick={onEdit}
    >
      {status}
    </button>
  ) : (
    <p className="voice-status" aria-label={translate('Kanal durumu: {status}', { status })}>
      {status}
    </p>
  );
}
