/*
 * Shows who is in a voice channel and who is streaming, with a button to join or a note that the
 * permission is missing. Everything comes from the props and the channel's permissions; no state
 * is kept here. Joining goes to voiceFacade, and the progress comes back through the connecting
 * prop, which VoiceChannelView reads from the session status.
 */
import { Lock, Volume2 } from 'lucide-react';
import { PERMISSIONS } from '../../../domain/permissions.ts';
import type { Channel } from '../../../domain/records.ts';
import { useChannelPermissions, type VoiceOccupant } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceFacade } from '../../core/voice/index.ts';
import { LiveTag } from '../../shell/channels/index.ts';
import { Avatar, Button, NameWithEmoji } from '../../shell/kit/index.ts';

/**
 * Faces beyond this are left out without a count; the sentence below them still accounts for
 * everybody.
 */
const MAX_FACES = 6;
const MAX_NAMES = 3;

interface VoicePreviewProps {
  channel: Channel;
  occupants: readonly VoiceOccupant[];
  connecting: boolean;
}

/** A voice channel before I join it. */
export function VoicePreview({ channel, occupants, connecting }: VoicePreviewProps) {
  const canConnect = (useChannelPermissions(channel) & PERMISSIONS.CONNECT) !== 0;
  const streamers = occupants.filter(({ state }) => state.streaming);
  // A failed join ends in the empty catch, so it raises no unhandled rejection.
  const join = () => void voiceFacade.join(channel.server_id, channel.id).catch(() => {});
  return (
    <div className="voice-preview">
      {occupants.length ? (
        <div className="faces">
          {occupants.slice(0, MAX_FACES).map(({ user }) => (
            <Avatar key={user.id} user={user} size={56} server={channel.server_id} />
          ))}
        </div>
      ) : (
        <Volume2 size={32} className="mb-2 text-faint" aria-hidden />
      )}
      <h2>
        <NameWithEmoji name={channel.name} />
      </h2>
      <p>{presentText(occupants)}</p>
      {streamers.length > 0 && (
        <p className="on-air">
          <LiveTag />
          {translate('{names} yayında', { names: namesOf(streamers) })}
        </p>
      )}
      {canConnect ? (
        <Button className="mt-3" disabled={connecting} onClick={join}>
          {connecting ? translate('Bağlanıyor…') : translate('Sese katıl')}
        </Button>
      ) : (
        <p className="mt-3 flex items-center gap-2">
          <Lock size={16} aria-hidden />
          {translate('Bu ses kanalına bağlanma iznin yok.')}
        </p>
      )}
    </div>
  );
}

/**
 * Streamers are passed in whole, so their line names everyone on air; presentText cuts its list
 * first.
 */
const namesOf = (occupants: readonly VoiceOccupant[]): string =>
  occupants.map(({ user }) => user.display_name).join(', ');

function presentText(occupants: readonly VoiceOccupant[]): string {
  if (!occupants.length) return translate('Şu an kimse yok. Katıl, arkadaşların seni görsün.');
  const names = namesOf(occupants.slice(0, MAX_NAMES));
  // Five people give three names and 2 more; three or fewer give 0 or less and the plain sentence.
  const more = occupants.length - MAX_NAMES;
  return more > 0
    ? translate('{names} ve {n} kişi daha burada.', { names, n: more })
    : translate('{names} burada.', { names });
}
