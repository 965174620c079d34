import { ChevronRight, Volume2 } from 'lucide-react';
import { memo } from 'react';
import { useShallow } from 'zustand/react/shallow';
import type { FriendEntry, FriendVoice, Listening, User } from '../../../domain/records.ts';
import { ClientStore, findUser, goToPlace, valuesOf } from '../../core/store/index.ts';
import { joinAndWatch } from '../../core/stream-previews/index.ts';
import { formatElapsed, listeningLabel } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { useIsInVoice, voiceFacade } from '../../core/voice/index.ts';
import { LiveTag, StreamThumbnail, WatchOverlay } from '../../shell/channels/index.ts';
import { Avatar, Button } from '../../shell/kit/index.ts';
import { MediaImage } from '../../shell/members/index.ts';
import { ServerPicture } from '../../shell/rail/index.ts';

const MOST_FACES = 6;

interface Props {
  friend: FriendEntry;
  now: number;
}

export const ActiveNowCard = memo(function ActiveNowCard({ friend, now }: Props) {
  const { user, activity, listening, voice } = friend;
  return (
    <article>
      <div className="row">
        <Avatar user={user} size={36} status="online" statusRing="var(--color-main)" />
        <div className="words">
          <b>{user.display_name}</b>
          <ActivityLine friend={friend} now={now} />
        </div>
      </div>
      {listening && <ListeningCard listening={listening} labeled={activity !== null} />}
      {voice && <VoiceActivityCard voice={voice} user={user} />}
    </article>
  );
});

function ActivityLine({ friend: { activity, listening, voice }, now }: Props) {
  if (activity) {
    return (
      <small>
        <MediaImage bare kind="icon" size={14} id={activity.icon} />
        <span className="truncate">{activity.name}</span>
        <span className="flex-none">· {formatElapsed(activity.started_at, now)}</span>
      </small>
    );
  }
  if (listening) {
    return (
      <small>
        <MediaImage bare kind="cover" size={14} id={listening.art} />
        <span className="truncate">{listeningLabel(listening.app)}</span>
      </small>
    );
  }
  if (!voice) return <small>{translate('Çevrimiçi')}</small>;
  return <small>{voice.streaming ? translate('Ekranını paylaşıyor') : translate('Sesli sohbette')}</small>;
}

/** `labeled` says what plays it: the line above tells of a game. */
function ListeningCard({ listening, labeled }: { listening: Listening; labeled: boolean }) {
  const { app, title, artist, album, art } = listening;
  const by = [artist, album].filter(Boolean).join(' · ');
  return (
    <div className="row">
      <MediaImage kind="cover" size={48} id={art} />
      <div className="words">
        {labeled && <small>{listeningLabel(app)}</small>}
        <b title={title}>{title}</b>
        {by && (
          <small title={by}>
            <span className="truncate">{by}</span>
          </small>
        )}
      </div>
    </div>
  );
}

function VoiceActivityCard({ voice, user }: { voice: FriendVoice; user: User }) {
  const { server_id: serverId, channel_id: channelId, streaming } = voice;
  const isMember = ClientStore(({ servers }) => servers.some(({ id }) => id === serverId));
  const isHere = useIsInVoice(channelId);
  const name = user.display_name;
  const join = () => {
    goToPlace(serverId, channelId);
    // Why it failed has been said.
    voiceFacade.join(serverId, channelId).catch(() => {});
  };

  return (
    <>
      <div className="place">
        <ServerPicture
          server={{ name: voice.server_name, icon: null, icon_color: voice.server_icon_color }}
        />
        <span className="truncate">{voice.server_name}</span>
        <ChevronRight size={14} aria-hidden />
        <Volume2 size={14} aria-hidden />
        <span className="truncate">{voice.channel_name}</span>
        {streaming && !isMember && <LiveTag />}
      </div>
      {streaming && isMember && (
        <button
          type="button"
          aria-label={translate('{name} yayınını izle', { name })}
          className="glance"
          onClick={() => void joinAndWatch(serverId, channelId, user.id)}
        >
          <StreamThumbnail user={user}>
            <WatchOverlay label={isHere ? translate('Yayını izle') : translate('Katıl ve izle')} />
          </StreamThumbnail>
        </button>
      )}
      <div className="row">
        <Faces voice={voice} user={user} />
        {isMember && (
          <Button variant="secondary" size="sm" disabled={isHere} onClick={join}>
            {isHere ? translate('Bu kanaldasın') : translate('Kanala katıl')}
          </Button>
        )}
      </div>
      {!isMember && <small>{translate('Bu sunucuda değilsin.')}</small>}
    </>
  );
}

/** Who is in the channel, as far as I know them. */
function Faces({ voice, user }: { voice: FriendVoice; user: User }) {
  const people = ClientStore(
    useShallow(({ voiceStates }) => {
      const ids = valuesOf(voiceStates)
        .filter(({ channel_id }) => channel_id === voice.channel_id)
        .map(({ user_id }) => user_id);
      return (ids.includes(user.id) ? ids : [user.id, ...ids]).flatMap((id) => findUser(id) ?? []);
    }),
  );
  const others = people.length - MOST_FACES;
  return (
    <span className="faces">
      {people.slice(0, MOST_FACES).map((person) => (
        <Avatar key={person.id} user={person} size={24} animate="never" />
      ))}
      {others > 0 && <span>+{others}</span>}
    </span>
  );
}
