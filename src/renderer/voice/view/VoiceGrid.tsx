/*
 * Shows the occupants as equal tiles, with two extras the stage puts around them: an offer to
 * watch several streams at once, and an invitation for somebody who is alone. The grid works out
 * the column counts and passes them on as CSS variables; the banner and the invitation check for
 * themselves whether they have anything to offer.
 */
import type { CSSProperties } from 'react';
import { hasPermission, PERMISSIONS } from '../../../domain/permissions.ts';
import type { Id } from '../../../domain/records.ts';
import { ClientStore, useServerPermissions, type VoiceOccupant } from '../../core/store/index.ts';
import { openDialog } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { MAX_WATCHED_STREAMS, voiceFacade } from '../../core/voice/index.ts';
import { NO_VIEWERS, watchersOf } from '../../shell/channels/index.ts';
import { Button } from '../../shell/kit/index.ts';
import { VoiceTile } from './VoiceTile.tsx';

interface VoiceGridProps {
  occupants: readonly VoiceOccupant[];
  channelId: Id;
  compact: boolean;
}

/** Everybody in the channel, all of one size. */
export function VoiceGrid({ occupants, channelId, compact }: VoiceGridProps) {
  const n = occupants.length;
  // Up to 1, 4 and 9 people make 1, 2 and 3 columns, more make 4: five people get 3.
  const columns = n <= 1 ? 1 : n <= 4 ? 2 : n <= 9 ? 3 : 4;
  // The second count is capped at 2 when compact. Two people get 2 narrow columns then, but 1
  // otherwise; five get 2 either way.
  const narrow = compact ? Math.min(columns, 2) : n <= 2 ? 1 : 2;
  const shape = {
    '--people': Math.max(1, n),
    '--columns': columns,
    '--narrow-columns': narrow,
  } as CSSProperties;
  return (
    <div className="voice-grid" data-alone={n <= 1 || undefined} style={shape}>
      {occupants.map(({ user, state }) => (
        <VoiceTile
          key={user.id}
          user={user}
          state={state}
          big={n <= 2}
          viewers={state.streaming ? watchersOf(occupants, user.id) : NO_VIEWERS}
          channelId={channelId}
        />
      ))}
    </div>
  );
}

/** Offers to watch several streams side by side. */
export function WatchAllBanner({ occupants }: { occupants: readonly VoiceOccupant[] }) {
  const myId = ClientStore(({ me }) => me?.id);
  // My own stream is left out, so the banner needs two others on air.
  const streamers = occupants.filter(({ user, state }) => state.streaming && user.id !== myId);
  if (streamers.length < 2) return null;
  const watchAll = () => {
    // At least two streamers are left here, so first exists as long as the cap is 1 or more. It
    // goes through watch, and the rest are added after it in list order.
    const [first, ...others] = streamers.slice(0, MAX_WATCHED_STREAMS).map(({ user }) => user.id);
    voiceFacade.watch(first!);
    for (const id of others) voiceFacade.addWatch(id);
  };
  return (
    <div className="watch-all">
      <strong>{translate('{n} kişi yayında', { n: streamers.length })}</strong>
      <Button variant="secondary" size="sm" onClick={watchAll}>
        {translate('Yan yana izle')}
      </Button>
    </div>
  );
}

export function AloneInvitePrompt({ serverId }: { serverId: Id }) {
  const canInvite = hasPermission(useServerPermissions(serverId), PERMISSIONS.CREATE_INVITE);
  if (!canInvite) return null;
  return (
    <div className="alone">
      <span>{translate('Burada tek başınasın.')}</span>
      <Button variant="secondary" size="sm" onClick={() => openDialog({ kind: 'invite', serverId })}>
        {translate('Arkadaşlarını davet et')}
      </Button>
    </div>
  );
}
