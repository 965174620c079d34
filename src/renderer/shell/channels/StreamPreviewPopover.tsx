/*
 * Renders the preview card of one person's stream in a portal, and places it beside the row it is
 * anchored to. The voice session and the open channel decide whether its button offers to preview,
 * stop watching, watch, or join and watch. A click closes the card first, then either ends the
 * watching or calls joinAndWatch.
 */
import { useLayoutEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import type { Id, User } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { joinAndWatch } from '../../core/stream-previews/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceFacade, voiceSessionStore, watchedStreams } from '../../core/voice/index.ts';
import { portalRoot } from '../kit/index.ts';
import { joinedChannel } from './channel-filter.ts';
import { StreamThumbnail, WatchOverlay } from './StreamThumbnail.tsx';
import type { StreamPreviewCard } from './use-stream-preview-card.ts';

const GAP = 12;
const EDGE = 8;

interface StreamPreviewPopoverProps {
  anchor: HTMLElement;
  user: User;
  place: { serverId: Id; channelId: Id };
  name: string;
  viewers: number;
  card: StreamPreviewCard;
}

/** The card beside a person who streams: what it shows now, and the way to watch it. */
export function StreamPreviewPopover({
  anchor,
  user,
  place,
  name,
  viewers,
  card,
}: StreamPreviewPopoverProps) {
  const { serverId, channelId } = place;
  const isMine = ClientStore(({ me }) => me?.id === user.id);
  const isViewed = ClientStore(
    ({ currentServerId, lastChannel }) => currentServerId === serverId && lastChannel[serverId] === channelId,
  );
  const isHere = voiceSessionStore((session) => joinedChannel(session) === channelId);
  // Watching counts here only while the stream's channel is the open one. From elsewhere the click
  // therefore goes to joinAndWatch, not to unwatch.
  const isWatched = voiceSessionStore((session) => watchedStreams(session).includes(user.id)) && isViewed;
  const box = useRef<HTMLDivElement>(null);

  // Runs before the browser paints, so the card isn't seen at an unplaced position. It measures
  // again when the anchor changes, not on scrolling.
  useLayoutEffect(() => {
    const row = anchor.getBoundingClientRect();
    const { offsetWidth: width, offsetHeight: height } = box.current!;
    // Centres the card on the row: for a row from 300 to 332 and a card 200 high, the top is (300
    // + 332 - 200) / 2 = 216. Math.max is applied last below, so a card too big for the window
    // keeps its left and top edges in view.
    const top = (row.top + row.bottom - height) / 2;
    Object.assign(box.current!.style, {
      left: `${Math.max(EDGE, Math.min(row.right + GAP, window.innerWidth - width - EDGE))}px`,
      top: `${Math.max(EDGE, Math.min(top, window.innerHeight - height - EDGE))}px`,
    });
  }, [anchor]);

  const label = isMine
    ? translate('Önizle')
    : isWatched
      ? translate('İzlemeyi bırak')
      : isHere
        ? translate('İzle')
        : translate('Katıl ve izle');
  const hint = [
    viewers > 0 && translate('{n} izliyor', { n: viewers }),
    isWatched && !isMine && translate('İzliyorsun'),
  ];
  const act = () => {
    card.close();
    if (isWatched) voiceFacade.unwatch(user.id);
    else void joinAndWatch(serverId, channelId, user.id);
  };

  // React events bubble out of a portal to the component's React ancestors, so a right click on
  // the card is stopped here.
  return createPortal(
    <div ref={box} className="stream-preview" onContextMenu={(event) => event.stopPropagation()}>
      <button type="button" aria-label={`${name}: ${label}`} onClick={act}>
        <StreamThumbnail user={user}>
          <WatchOverlay label={label} />
        </StreamThumbnail>
      </button>
      <strong className="truncate">{name}</strong>
      <small>{hint.filter(Boolean).join(' · ')}</small>
    </div>,
    portalRoot(),
  );
}
