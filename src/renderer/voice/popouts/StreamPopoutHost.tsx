/*
 * Draws a stream into each window listed in popoutStore, through portals, so the views share this
 * page's stores and React tree. A view takes its track from the voice session and shows a
 * connecting state until there is one. Effects keep the window's styles, title and held keys in
 * step, and the picture is attached and released together with its video element. The global
 * window and document are still the main page's here, so whatever concerns the popout has to go
 * through win.
 */
import { AppWindow, ArrowLeftRight, EyeOff, Pin, SlidersHorizontal } from 'lucide-react';
import { useCallback, useEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import type { Id } from '../../../domain/records.ts';
import { globalHotkeyStore, setupHoldKeys } from '../../core/hotkeys/index.ts';
import { useBlockedMuted } from '../../core/people/index.ts';
import { ClientStore, findUser, useDisplayName } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import {
  closePopoutOrUnwatch,
  popoutStore,
  type VideoTrack,
  voiceFacade,
  voiceSessionStore,
  type WatchQuality,
} from '../../core/voice/index.ts';
import { LiveTag } from '../../shell/channels/index.ts';
import { Tooltip } from '../../shell/kit/index.ts';
import { WATCH_QUALITY_LABELS } from '../constants.ts';
import { Connecting, FullScreenButton } from '../viewer/StreamViewer.tsx';
import { StreamVolumeBar } from '../viewer/StreamVolumeBar.tsx';
import { useStreamFrame } from '../viewer/use-stream-frame.ts';
import { ViewerChromeButton } from '../viewer/ViewerChromeButton.tsx';
import { popoutElementInfo } from './popout-element-info.ts';
import { keepPopoutStyled, namePopout } from './popout-styles.ts';
import './popouts.css';

/** Fills the windows that show a stream. They have no page of their own: everything in them belongs to this one. */
export function StreamPopoutHost() {
  const windows = popoutStore((state) => state.windows);
  // The streamer's id is the key, so opening or closing one window doesn't rebuild the pictures in
  // the others.
  return Object.entries(windows).map(([id, popout]) =>
    createPortal(<PopoutStreamView identity={id} win={popout} />, popout.document.body, id),
  );
}

interface PopoutStreamViewProps {
  identity: Id;
  win: Window;
}

function PopoutStreamView({ identity, win }: PopoutStreamViewProps) {
  const track = voiceSessionStore(({ videoTracks }) => videoTracks[identity]);
  const serverId = voiceSessionStore((session) => session.serverId);
  const isMe = ClientStore(({ me }) => me?.id === identity);
  // The hook can't be skipped for a user that isn't known, so it gets a bare record with the id.
  const displayName = useDisplayName(serverId, findUser(identity) ?? { id: identity, display_name: '' });
  const isBlocked = useBlockedMuted(identity);
  const name = isMe ? translate('Senin yayının') : displayName;
  const frame = useStreamFrame({ streamerId: identity, isMe, hasKeys: true });

  // keepPopoutStyled returns the function that ends its observers, and React calls it when the
  // view goes; otherwise they would go on writing to a closed window.
  useEffect(() => keepPopoutStyled(win.document), [win]);
  // Where the host follows held keys it does so here too: this window isn't the program's main one.
  const isHeardByHost = globalHotkeyStore(({ supported }) => supported);
  useEffect(() => (isHeardByHost ? undefined : setupHoldKeys(win)), [win, isHeardByHost]);
  // The title needs some text even while the name is still blank, hence the general word for a
  // stream.
  useEffect(() => namePopout(win.document, `${name || translate('Yayın')} · KORVA`), [win, name]);

  return (
    <section {...frame.props} className="stream-viewer in-window" aria-label={name}>
      {track ? <PopoutPicture track={track} win={win} /> : <Connecting />}
      <div data-controls className="top">
        <LiveTag />
        <strong className="truncate">{name}</strong>
        <span className="tools">
          {window.korva && <PopoutPinButton identity={identity} />}
          <ViewerChromeButton
            label={translate('Ana pencerede izle')}
            onClick={() => closePopoutOrUnwatch(identity, false)}
          >
            <AppWindow size={18} aria-hidden />
          </ViewerChromeButton>
          <ViewerChromeButton
            label={translate('İzlemeyi bırak')}
            onClick={() => closePopoutOrUnwatch(identity, true)}
          >
            <EyeOff size={18} aria-hidden />
          </ViewerChromeButton>
        </span>
      </div>
      {!isMe && !isBlocked && (
        <div className="bottom">
          <StreamVolumeBar identity={identity} />
        </div>
      )}
      <div data-controls className="bottom end">
        {isMe ? <ChangeSourceButton /> : <PopoutQualityButton />}
        {win.document.fullscreenEnabled && (
          <FullScreenButton side="top" isOn={frame.isFullScreen} onClick={frame.toggleFullScreen} />
        )}
      </div>
    </section>
  );
}

/** It plays on while the page is minimised. */
function PopoutPicture({ track, win }: { track: VideoTrack; win: Window }) {
  // The same function has to be kept between renders: React runs the cleanup and calls the ref
  // again whenever it gets another one, so a fresh function would detach and attach the picture at
  // each render.
  const show = useCallback(
    (element: HTMLVideoElement) => {
      // Tells the library to go by this window's size and visibility. The cleanup must hand back
      // this very object, as a new one would not be the one that is observed.
      const place = popoutElementInfo(element, win);
      // First: the library makes one of its own for elements that it doesn't know.
      track.observeElementInfo?.(place);
      track.attach(element);
      // Read after attach, which has put the stream there, and held on to because the cleanup
      // needs it after detach.
      const stream = element.srcObject as MediaStream;
      return () => {
        track.stopObservingElementInfo?.(place);
        track.detach(element);
        // The library may not know it again, which would keep the closed window in memory.
        stream.removeTrack(track.mediaStreamTrack);
        element.srcObject = null;
      };
    },
    [track, win],
  );
  // Browsers let a muted video start without a click. The sound doesn't come from this element.
  return <video ref={show} muted playsInline autoPlay className="picture size-full object-contain" />;
}

function PopoutPinButton({ identity }: { identity: Id }) {
  const [isPinned, setPinned] = useState(false);
  useEffect(() => {
    // The host knows whether the window is pinned. If it can't say, the button stays unpinned.
    window.korva?.popoutPinned(identity).then(setPinned, () => {});
  }, [identity]);
  const toggle = () => {
    // The button changes at once and doesn't wait for the host's answer.
    window.korva?.popoutPin(identity, !isPinned);
    setPinned(!isPinned);
  };
  return (
    <ViewerChromeButton
      label={translate('Her zaman üstte tut')}
      tip={isPinned && translate('Üstte sabitlemeyi bırak')}
      pressed={isPinned}
      onClick={toggle}
    >
      <Pin size={18} aria-hidden />
    </ViewerChromeButton>
  );
}

const ChangeSourceButton = () => (
  <ViewerChromeButton
    label={translate('Pencere değiştir')}
    side="top"
    onClick={() => {
      // The picker opens in the main page, not in the popout where the button is, so the main
      // window is shown and focused first.
      window.korva?.showWindow();
      window.focus();
      uiStore.getState().openSharePicker('switch');
    }}
  >
    <ArrowLeftRight size={18} aria-hidden />
  </ViewerChromeButton>
);

/**
 * A click goes round in a circle: from 'auto' to 'high', then 'low', then back to 'auto'.
 */
const NEXT_QUALITY: Readonly<Record<WatchQuality, WatchQuality>> = { auto: 'high', high: 'low', low: 'auto' };

/** There is less room here than over the page's streams. */
const labelOf = (quality: WatchQuality): string =>
  quality === 'low' ? translate('Tasarruf') : WATCH_QUALITY_LABELS[quality];

function PopoutQualityButton() {
  const quality = voiceSessionStore((session) => session.watchQuality);
  // Without layers there is nothing to choose from. The button then stays reachable, so that its
  // tooltip can say why, but a click does nothing.
  const hasLayers = voiceSessionStore((session) => session.watchLayers);
  const next = NEXT_QUALITY[quality];
  const hint = hasLayers
    ? translate('Kalite: {q} (tıkla: {next})', { q: labelOf(quality), next: labelOf(next) })
    : translate('Bu yayında tek kalite var.');
  return (
    <Tooltip label={hint}>
      <button
        type="button"
        aria-label={translate('Yayın kalitesi: {q}', { q: labelOf(quality) })}
        aria-disabled={!hasLayers}
        className="veil quality"
        onClick={() => hasLayers && voiceFacade.setWatchQuality(next)}
      >
        <SlidersHorizontal size={18} aria-hidden />
        {labelOf(quality)}
      </button>
    </Tooltip>
  );
}
