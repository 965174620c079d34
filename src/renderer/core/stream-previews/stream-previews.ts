/** Small still pictures of shared screens: sending those of my share, and showing those of others. */
import { useEffect } from 'react';
import type { Id } from '../../../domain/records.ts';
import { apiConfig, authorization } from '../api/index.ts';
import { createStore } from '../create-store.ts';
import { gateway } from '../gateway/index.ts';
import { inThisSession } from '../api/account-session.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';
import { type VoiceSession, voiceSessionStore } from '../voice/voice-session-store.ts';

/** Pixels. */
export const PREVIEW_WIDTH = 384;
export const PREVIEW_HEIGHT = 216;
/** From the end of one upload to the next. */
const PREVIEW_UPLOAD_MS = 15_000;
const FIRST_UPLOAD_MS = 1500;
const ASK_AGAIN_MS = 10_000;
/** Views may still show the picture that was replaced. */
const RELEASE_AFTER_MS = 1000;

/** Takes a picture of my share as a small JPEG, if there is one to take. */
type Capture = () => Promise<Blob | null>;

interface Shot {
  /** Its version: higher is newer. */
  v: number;
  url: string;
}

const streamPreviewStore = createStore<{ shots: Record<Id, Shot> }>(() => ({ shots: {} }));

const previewFetches = new Set<Id>();

emptyOnSignOut(() => {
  previewFetches.clear();
  for (const { url } of Object.values(streamPreviewStore.getState().shots)) URL.revokeObjectURL(url);
  streamPreviewStore.setState({ shots: {} });
});

/** Never fails: the next picture comes soon. */
async function uploadStreamPreview(capture: Capture): Promise<void> {
  try {
    const picture = await capture();
    if (!picture || !apiConfig.token) return;
    await fetch(`${apiConfig.baseUrl}/api/voice/preview`, {
      method: 'POST',
      headers: { ...authorization(), 'Content-Type': 'image/jpeg' },
      body: picture,
    });
  } catch {
    // Said above.
  }
}

/** Gets a streamer's picture; with a version only if it is newer than the one held. */
async function fetchStreamPreview(streamerId: Id, version?: number): Promise<void> {
  const heldShot = () => streamPreviewStore.getState().shots[streamerId];
  if (!apiConfig.token || previewFetches.has(streamerId)) return;
  if (version !== undefined && (heldShot()?.v ?? -1) >= version) return;
  previewFetches.add(streamerId);
  try {
    const picture = await inThisSession(askForPreview(streamerId));
    if (!picture) return;
    const held = heldShot();
    const shot = { v: version ?? (held?.v ?? 0) + 1, url: URL.createObjectURL(picture) };
    streamPreviewStore.setState(({ shots }) => ({ shots: { ...shots, [streamerId]: shot } }));
    if (held) setTimeout(() => URL.revokeObjectURL(held.url), RELEASE_AFTER_MS);
  } catch {
    // The picture held stays.
  } finally {
    previewFetches.delete(streamerId);
  }
}

async function askForPreview(streamerId: Id): Promise<Blob | null> {
  const address = `${apiConfig.baseUrl}/api/voice/preview/${encodeURIComponent(streamerId)}`;
  const response = await fetch(address, { headers: authorization() });
  return response.ok ? response.blob() : null;
}

/** The address of a streamer's picture. Asks for it until there is one; newer ones come by themselves. */
export function useStreamPreview(streamerId: Id, enabled: boolean): string | undefined {
  const url = streamPreviewStore(({ shots }) => (enabled ? shots[streamerId]?.url : undefined));
  const isMissing = enabled && !url;
  useEffect(() => {
    if (!isMissing) return;
    void fetchStreamPreview(streamerId);
    const timer = setInterval(() => void fetchStreamPreview(streamerId), ASK_AGAIN_MS);
    return () => clearInterval(timer);
  }, [streamerId, isMissing]);
  return url;
}

/**
 * Keeps pictures going out while I share my screen in a server (never in a private call), and coming in. Returns
 * what ends it.
 */
export function setupStreamPreviews(capture: Capture): () => void {
  const isSharing = ({ sharing, status, serverId }: VoiceSession = voiceSessionStore.getState()) =>
    sharing !== null && status === 'connected' && serverId !== null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const uploadIn = (ms: number) => {
    clearTimeout(timer);
    timer = setTimeout(async () => {
      const mine = timer;
      await uploadStreamPreview(capture);
      // Sharing may have ended and begun again meanwhile, with a timer of its own.
      if (mine === timer && isSharing()) uploadIn(PREVIEW_UPLOAD_MS);
    }, ms);
  };
  const stop = () => {
    clearTimeout(timer);
    timer = undefined;
  };
  const ends = [
    stop,
    voiceSessionStore.subscribe((now, before) => {
      if (isSharing(now) === isSharing(before)) return;
      if (isSharing(now)) uploadIn(FIRST_UPLOAD_MS);
      else stop();
    }),
    gateway.onFrame('stream_preview', ({ user_id, v }) => void fetchStreamPreview(user_id, v)),
  ];
  return () => ends.forEach((end) => end());
}
