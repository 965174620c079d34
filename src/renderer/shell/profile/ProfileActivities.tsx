/*
 * Draws cards for the voice channel, the game and the music of a person. Voice comes from the
 * store alone; game and music may fall back on the loaded profile. A blocked person yields none of
 * them, so `empty` is shown in their place. The three cards share ActivityCardButton, which
 * chooses between a button and a plain box, and ActivityCard, which lays out the content.
 */
import { Volume2 } from 'lucide-react';
import type { ReactNode } from 'react';
import type { Activity, Id, Listening, UserProfile } from '../../../domain/records.ts';
import { useNow } from '../../core/now.ts';
import { useIsBlocked } from '../../core/people/index.ts';
import {
  ClientStore,
  goToPlace,
  useActivity,
  useListening,
  usePresence,
  valuesOf,
} from '../../core/store/index.ts';
import { formatElapsed, listeningLabel } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { useIsInVoice, voiceFacade } from '../../core/voice/index.ts';
import { MediaImage } from '../members/MediaImage.tsx';
import './profile.css';

/**
 * Null and undefined are allowed, so a card can be drawn before there is a profile; then only the
 * store counts.
 */
type MaybeProfile = Pick<UserProfile, 'activity' | 'listening'> | null | undefined;

interface ProfileActivitiesProps {
  userId: Id;
  profile: MaybeProfile;
  /**
   * Draws art of 40 instead of 72, moves the heading in beside the art and leaves out the album.
   */
  compact?: boolean;
  /** Shown when there is nothing to tell. */
  empty?: ReactNode;
}

/** Where somebody is in voice, what they play and what they listen to. */
export function ProfileActivities({
  userId,
  profile,
  compact = false,
  empty = null,
}: ProfileActivitiesProps) {
  const isBlocked = useIsBlocked(userId);
  // A blocked person is passed as null, which matches no voice state. Skipping the call instead
  // would change the order of hooks.
  const place = useVoiceLocation(isBlocked ? null : userId);
  const { activity, listening } = useUserActivity(userId, profile);
  if (!place && !activity && !listening) return empty;
  return (
    <div className="profile-activities">
      {place && <VoiceCard place={place} compact={compact} />}
      {activity && <GameCard activity={activity} compact={compact} />}
      {listening && <MusicCard listening={listening} compact={compact} />}
    </div>
  );
}

interface VoicePlace {
  server: string;
  channel: string;
  serverId: Id;
  channelId: Id;
}

/** The voice channel of a server that somebody is in, where I know both. */
function useVoiceLocation(userId: Id | null): VoicePlace | undefined {
  // A voice state without a server_id is passed over, as there would be no server to name or to go
  // to.
  const state = ClientStore(({ voiceStates }) =>
    valuesOf(voiceStates).find(({ user_id, server_id }) => user_id === userId && server_id),
  );
  const server = ClientStore(({ servers }) => servers.find(({ id }) => id === state?.server_id));
  const channel = ClientStore(({ details }) =>
    details[state?.server_id ?? '']?.channels.find(({ id }) => id === state?.channel_id),
  );
  // Both must be found. If the server's details aren't loaded, or the channel isn't among them,
  // there is no place and so no voice card.
  return (
    server &&
    channel && { server: server.name, channel: channel.name, serverId: server.id, channelId: channel.id }
  );
}

/** What the profile said counts only for people of whom the server tells nothing new. */
function useUserActivity(
  userId: Id,
  profile: MaybeProfile,
): { activity: Activity | null; listening: Listening | null } {
  const isBlocked = useIsBlocked(userId);
  const isFollowed = usePresence(userId) !== undefined;
  const activity = useActivity(userId);
  const listening = useListening(userId);
  // Comes after the hooks, which have to run for a blocked person too.
  if (isBlocked) return { activity: null, listening: null };
  // With a known presence the profile is ignored even where the store has no activity. Otherwise a
  // game that has ended would go on showing: profile says a game, store says none, result null.
  const told = isFollowed ? null : profile;
  return { activity: activity ?? told?.activity ?? null, listening: listening ?? told?.listening ?? null };
}

const artSize = (compact: boolean): number => (compact ? 40 : 72);

function VoiceCard({ place, compact }: { place: VoicePlace; compact: boolean }) {
  const { server, channel, serverId, channelId } = place;
  const isHere = useIsInVoice(channelId);
  const open = () => {
    goToPlace(serverId, channelId);
    // Why it failed has been said.
    if (!isHere) voiceFacade.join(serverId, channelId).catch(() => {});
  };
  return (
    <ActivityCardButton
      art={
        <span className="profile-voice" style={{ width: artSize(compact), height: artSize(compact) }}>
          <Volume2 size={compact ? 18 : 28} aria-hidden />
        </span>
      }
      label={translate('Seste')}
      title={channel}
      sub={server}
      detail={isHere ? translate('Buradasın') : translate('Katıl')}
      compact={compact}
      onClick={open}
      name={
        isHere
          ? translate('{channel} kanalına git', { channel })
          : translate('{channel} kanalına katıl', { channel })
      }
    />
  );
}

function GameCard({ activity, compact }: { activity: Activity; compact: boolean }) {
  // Supplies the current time to the card, against which the time since `started_at` is told.
  const now = useNow();
  return (
    <ActivityCardButton
      art={<MediaImage id={activity.icon} size={artSize(compact)} kind="icon" />}
      label={translate('Oynuyor')}
      title={activity.name}
      detail={formatElapsed(activity.started_at, now)}
      compact={compact}
    />
  );
}

function MusicCard({ listening, compact }: { listening: Listening; compact: boolean }) {
  const { art, app, title, artist, album, started_at } = listening;
  const now = useNow();
  // The second line keeps only the parts that exist: artist and album give 'artist · album',
  // compact gives the artist alone. With neither it is an empty string, and ActivityCard then
  // draws no such line.
  return (
    <ActivityCardButton
      art={<MediaImage id={art} size={artSize(compact)} kind="cover" />}
      label={listeningLabel(app)}
      title={title}
      sub={[artist, !compact && album].filter(Boolean).join(' · ')}
      detail={formatElapsed(started_at, now)}
      compact={compact}
    />
  );
}

interface ActivityCardProps {
  art: ReactNode;
  label: string;
  title: string;
  sub?: string;
  detail?: ReactNode;
  compact: boolean;
}

/**
 * The heading is built once and placed by `compact`: before the art in the large card, inside the
 * words in the small one. The fragment has no box of its own, so the styling rests on the button
 * or div around it.
 */
function ActivityCard({ art, label, title, sub, detail, compact }: ActivityCardProps) {
  const heading = (
    <small className="heading">
      <span>{label}</span>
      <span>{detail}</span>
    </small>
  );
  return (
    <>
      {!compact && heading}
      {art}
      <span className="words">
        {compact && heading}
        <b title={title}>{title}</b>
        {sub && <small>{sub}</small>}
      </span>
    </>
  );
}

/** A card that leads somewhere is a button. */
function ActivityCardButton({
  onClick,
  name,
  ...card
}: ActivityCardProps & { onClick?(): void; name?: string }) {
  // The class depends on the size alone, so a card looks up the same styles whether or not it can
  // be clicked.
  const className = card.compact ? 'profile-row filled' : 'profile-activity';
  // Of the three cards only the voice card passes `onClick`. `name` is used only on the button,
  // where as aria-label it takes the place of the content for screen readers.
  return onClick ? (
    <button type="button" aria-label={name} className={className} onClick={onClick}>
      <ActivityCard {...card} />
    </button>
  ) : (
    <div className={className}>
      <ActivityCard {...card} />
    </div>
  );
}
