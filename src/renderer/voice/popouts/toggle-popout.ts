/** Shows a watched stream outside the page: in a window of its own, or picture in picture. */
import type { Id } from '../../../domain/records.ts';
import { diagEvent } from '../../core/diagnostics.ts';
import { translate } from '../../core/translate.ts';
import {
  attachPopoutTrack,
  closePopout,
  detachPopoutVideo,
  focusPopout,
  onPopoutClosed,
  pictureInPictureApi,
  POPOUT_HEIGHT,
  POPOUT_WIDTH,
  popoutStore,
  popoutVideos,
  type PopMode,
  voiceFacade,
  voiceSessionStore,
} from '../../core/voice/index.ts';
import { toast } from '../../shell/kit/index.ts';
import { copyStylesToPopout } from './popout-styles.ts';

/** The host knows the window by it. */
const NAME_PREFIX = 'korva-popout-';
/**
 * Part of the available screen width that a new window takes: 1920 pixels give 1152, unless
 * POPOUT_WIDTH is larger.
 */
const SCREEN_SHARE = 0.6;
const METADATA_MS = 4000;
const PIP_SIZE = { width: 1280, height: 720 };
const OUT_OF_SIGHT = '-20000px';

const modeOf = (streamerId: Id): PopMode | undefined => voiceSessionStore.getState().popped[streamerId];

export async function toggleStreamPopout(streamerId: Id, mode: PopMode): Promise<void> {
  const before = modeOf(streamerId);
  // Asking for the mode that is already on opens nothing new. With the other mode on, that one is
  // cleared first, so a failed attempt leaves the stream recorded with no popout at all.
  if (before === mode) return focusPopout(streamerId);
  if (before) voiceFacade.setPopped(streamerId, null);
  await (mode === 'pip' ? popIntoPicture(streamerId) : popIntoWindow(streamerId));
}

async function popIntoPicture(streamerId: Id): Promise<void> {
  // Opened before it is recorded, the reverse of popIntoWindow: a failure here has no record to
  // take back, but a refused record means closing what was just opened.
  const ok = await openStreamPip(streamerId);
  diagEvent('popout.open', { mode: 'pip', ok });
  if (!ok) {
    toast.error(translate('Görüntü içinde görüntü açılamadı'), {
      description: translate('Yayın henüz yüklenmedi; birazdan tekrar dene.'),
    });
    return;
  }
  // setPopped can leave the state as it was, so the result is read back from the store.
  voiceFacade.setPopped(streamerId, 'pip');
  // Too many are watched already.
  if (modeOf(streamerId) !== 'pip') closePopout(streamerId);
}

async function popIntoWindow(streamerId: Id): Promise<void> {
  // Claims the place first, so that a refusal costs no window. If the window then fails to open,
  // the claim is withdrawn below.
  voiceFacade.setPopped(streamerId, 'window');
  if (modeOf(streamerId) !== 'window') return;
  const ok = await openStreamWindow(streamerId);
  diagEvent('popout.open', { mode: 'window', ok });
  if (ok) return;
  voiceFacade.setPopped(streamerId, null);
  toast.error(translate('Ayrı pencere açılamadı'), {
    description: translate('Açılır pencereler engellenmiş olabilir.'),
  });
}

/** Opens it empty; `StreamPopoutHost` fills it. */
async function openStreamWindow(streamerId: Id): Promise<boolean> {
  const width = Math.max(POPOUT_WIDTH, Math.round(screen.availWidth * SCREEN_SHARE));
  // Keeps the proportions of POPOUT_WIDTH to POPOUT_HEIGHT, however wide the screen made it.
  const height = Math.round((width * POPOUT_HEIGHT) / POPOUT_WIDTH);
  // A blocked popup comes back as null, which is what lets the picture window have its turn. The
  // streamer's id in the name keeps the windows of two streams apart.
  const opened =
    window.open('about:blank', NAME_PREFIX + streamerId, `popup,width=${width},height=${height}`) ??
    (await openBrowserPictureWindow());
  if (!opened) return false;
  copyStylesToPopout(opened.document);
  opened.addEventListener('pagehide', () => onPopoutClosed(streamerId, opened), { once: true });
  // Builds a new object instead of changing the old one, and keeps the windows of other streams.
  popoutStore.setState(({ windows }) => ({ windows: { ...windows, [streamerId]: opened } }));
  return true;
}

/** For browsers that block other windows. */
const openBrowserPictureWindow = async (): Promise<Window | null> =>
  (!window.korva &&
    (await pictureInPictureApi
      ?.requestWindow({ width: POPOUT_WIDTH, height: POPOUT_HEIGHT })
      .catch(() => null))) ||
  null;

async function openStreamPip(streamerId: Id): Promise<boolean> {
  const track = voiceSessionStore.getState().videoTracks[streamerId];
  // Leaves before any element exists, so there is nothing to clean up on this path.
  if (!track || !document.pictureInPictureEnabled) return false;
  const video = document.createElement('video');
  Object.assign(video, { muted: true, playsInline: true, autoplay: true });
  // Laid out at full size but far to the left of the page, where it is neither seen nor clicked.
  Object.assign(video.style, {
    position: 'fixed',
    left: OUT_OF_SIGHT,
    width: `${PIP_SIZE.width}px`,
    height: `${PIP_SIZE.height}px`,
    pointerEvents: 'none',
  });
  document.body.append(video);
  // attachPopoutTrack gets the id and the track but not the element, so the element is entered
  // here first.
  popoutVideos.set(streamerId, video);
  attachPopoutTrack(streamerId, track);
  video.addEventListener('leavepictureinpicture', () => onPopoutClosed(streamerId, video), { once: true });
  try {
    // Browsers reject requestPictureInPicture while a video has no metadata yet.
    await hasMetadata(video);
    await video.requestPictureInPicture();
    return true;
  } catch (error) {
    diagEvent('popout.pip-failed', { error });
    // During the wait another attempt may have entered its own video under this id; that one must
    // stay. The element made here is removed either way.
    if (popoutVideos.get(streamerId) === video) detachPopoutVideo(streamerId);
    video.remove();
    return false;
  }
}

const hasMetadata = (video: HTMLVideoElement): Promise<void> =>
  new Promise((resolve, reject) => {
    // An event that has already fired won't come again, so the state is checked before listening.
    if (video.readyState >= HTMLMediaElement.HAVE_METADATA) return resolve();
    // Without a limit, a track that delivers nothing would leave the caller waiting for good.
    // After 4 seconds the rejection ends in openStreamPip's catch, which returns false.
    const timer = setTimeout(() => reject(new Error('timeout')), METADATA_MS);
    const arrive = () => {
      clearTimeout(timer);
      resolve();
    };
    video.addEventListener('loadedmetadata', arrive, { once: true });
  });
