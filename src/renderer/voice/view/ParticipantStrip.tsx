/*
 * Renders the row of small tiles, one for each occupant, and the button that folds it away. The
 * parent hands down the occupants, the streams on the stage and perhaps a handler for picks, while
 * each tile reads speech, camera and streaming from the stores itself. So a tile can skip the
 * parent's renders and still follow its own person. A click on a face goes to `onPick` where there
 * is one, otherwise straight to `voiceFacade.watch`.
 */
import { ChevronDown, ChevronUp, Columns2 } from 'lucide-react';
import { type CSSProperties, memo } from 'react';
import type { Id } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';
import { useDisplayName, type VoiceOccupant } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import {
  MAX_WATCHED_STREAMS,
  voiceFacade,
  voiceSessionStore,
  watchedStreams,
} from '../../core/voice/index.ts';
import { LiveTag } from '../../shell/channels/index.ts';
import { Avatar, Tooltip } from '../../shell/kit/index.ts';
import { useTileState } from '../use-tile-state.ts';
import { VideoTrackView } from '../VideoTrackView.tsx';
import { usePersonMenu } from './use-person-menu.tsx';
import { TileNameplate } from './VoiceTile.tsx';

export type PickPerson = (person: VoiceOccupant) => void;

interface StripProps {
  /** The streams on the stage. */
  stage: readonly Id[];
  /** Without it only streams can be chosen. */
  onPick?: PickPerson;
}

/** Everybody in a row under the stage. */
export const ParticipantStrip = ({
  occupants,
  ...strip
}: StripProps & { occupants: readonly VoiceOccupant[] }) => (
  <div className="participant-strip">
    {occupants.map(({ user, state }) => (
      <StripTile key={user.id} user={user} state={state} {...strip} />
    ))}
  </div>
);

interface StripToggleProps {
  hidden: boolean;
  /**
   * Shown only while the row is hidden; the label for hiding leaves it out.
   */
  count: number;
  onToggle(): void;
}

/**
 * Keeps no state of its own: `hidden` picks icon and label, and the owner has to change it in
 * `onToggle`.
 */
export const StripToggle = ({ hidden, count, onToggle }: StripToggleProps) => (
  <button type="button" aria-expanded={!hidden} className="strip-toggle" onClick={onToggle}>
    {hidden ? <ChevronUp size={14} aria-hidden /> : <ChevronDown size={14} aria-hidden />}
    {hidden ? translate('Katılımcıları göster · {count}', { count }) : translate('Katılımcıları gizle')}
  </button>
);

/**
 * Props are compared by identity, so the parent should keep the same `stage` array while nothing
 * changes, or the whole row is drawn again. A tile may go on calling an older `onPick`, which
 * therefore must not rely on values of a single render.
 */
const StripTile = memo(
  function StripTile({ user, state, stage, onPick }: StripProps & VoiceOccupant) {
    const { isMe, speaking, streaming, localMuted, camera } = useTileState(user.id);
    // Selects a boolean, so a change in which other streams are watched doesn't redraw this tile.
    const isWatched = voiceSessionStore((session) => watchedStreams(session).includes(user.id));
    const name = useDisplayName(state.server_id, user);
    const { menu, onContextMenu } = usePersonMenu(user);
    // Adding needs a stage with at least one stream and room for another. On an empty stage a
    // click on the face is enough.
    const canAdd = streaming && stage.length > 0 && stage.length < MAX_WATCHED_STREAMS && !isWatched;
    // The bare name is left for somebody who doesn't stream and can't be picked; the button is
    // disabled in just that case.
    const label = streaming
      ? translate('{name} yayınını izle', { name })
      : onPick
        ? translate('{name}: büyük göster', { name })
        : name;

    // The face and the add button are siblings because buttons can't be nested. The cast is needed
    // since `CSSProperties` knows no custom properties such as `--user`.
    return (
      <div
        className={joinClassNames('strip-tile speech-ring', stage.includes(user.id) && 'on-stage')}
        data-speaking={speaking}
        style={{ '--user': user.avatar_color } as CSSProperties}
        onContextMenu={onContextMenu}
      >
        <button
          type="button"
          aria-label={label}
          disabled={!streaming && !onPick}
          className="face"
          onClick={() => (onPick ? onPick({ user, state }) : voiceFacade.watch(user.id))}
        >
          <Avatar user={user} size={40} server={state.server_id} />
          {camera && <VideoTrackView track={camera} mirror={isMe} />}
        </button>
        {streaming && <LiveTag />}
        <TileNameplate user={user} state={state} localMuted={localMuted}>
          {isMe ? translate('Sen') : name}
        </TileNameplate>
        {canAdd && (
          <Tooltip label={translate('Yan yana izle')}>
            <button
              type="button"
              aria-label={translate('{name} yayınını yan yana izle', { name })}
              className="veil add"
              onClick={() => voiceFacade.addWatch(user.id)}
            >
              <Columns2 size={14} aria-hidden />
            </button>
          </Tooltip>
        )}
        {menu}
      </div>
    );
  },
  // A new way to pick does the same.
  (before, now) =>
    before.user === now.user &&
    before.state === now.state &&
    before.stage === now.stage &&
    Boolean(before.onPick) === Boolean(now.onPick),
);
