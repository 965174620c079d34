/** Tells the server which game I play, which music I hear, and whether I'm there, as far as I share it. */
import type { ActivityRecord, KorvaBridge, ListeningRecord } from '../../../bridge/korva.ts';
import type { Activity, Listening } from '../../../domain/records.ts';
import { gateway } from '../gateway/index.ts';
import { setDetectedGame } from '../notices/focus-store.ts';
import { notifyStore } from '../notices/notify-store.ts';
import { ClientStore } from '../store/index.ts';
import { uploadArtCached } from '../stores/art.ts';
import { prefsStore } from '../stores/prefs-store.ts';

const ICON_SIZE = 64;
/** The host needs a moment for its first look. */
const FIRST_LOOK_MS = 3000;

/** Undefined until the host has been asked: the server may know it from this page before it was loaded again. */
let activity: Activity | null | undefined;
let listening: Listening | null | undefined;

const isInvisible = (): boolean => ClientStore.getState().myPresence.status === 'invisible';

function sendActivity(): void {
  const shown = isInvisible() ? null : activity;
  gateway.send('activity', shown ?? { name: null, started_at: null, icon: null });
}

const sendListening = (): void => gateway.send('listening', isInvisible() ? null : (listening ?? null));

function setOwnActivity(found: ActivityRecord | null): void {
  const icon = found && activity?.name === found.name ? activity.icon : null;
  const own = found && !found.hidden ? { name: found.name, started_at: found.started_at, icon } : null;
  tellActivity(own);
  if (!own || own.icon || !found?.icon_data) return;
  void uploadArtCached(found.icon_data, 'image/png', ICON_SIZE).then((id) => {
    if (id && activity === own) tellActivity({ ...own, icon: id });
  });
}

function setOwnListening(found: ListeningRecord | null): void {
  const isSame = found && listening?.title === found.title && listening.artist === found.artist;
  const own = found && {
    app: found.app,
    title: found.title,
    artist: found.artist,
    album: found.album ?? '',
    started_at: found.started_at,
    art: isSame ? listening!.art : null,
  };
  tellListening(own);
  if (!own || own.art || !found?.thumb) return;
  void uploadArtCached(found.thumb, found.thumb_type || 'image/jpeg').then((id) => {
    if (id && listening === own) tellListening({ ...own, art: id });
  });
}

function tellActivity(next: Activity | null): void {
  activity = next;
  ClientStore.getState().setMyActivity(next);
  sendActivity();
}

function tellListening(next: Listening | null): void {
  listening = next;
  ClientStore.getState().setMyListening(next);
  sendListening();
}

/**
 * Tells the server of games, music and absence, of which only the desktop program can know anything. Returns what ends
 * it.
 */
export function setupActivityReporting(): () => void {
  const host = window.korva;
  if (!host) return () => {};
  let isIdle = false;
  const ends = [
    ...reportGames(host),
    ...reportMusic(host),
    host.onIdle((idle) => {
      isIdle = idle;
      gateway.send('idle', { idle });
    }),
    ClientStore.subscribe((now, before) => {
      const [is, was] = [now, before].map(({ myPresence }) => myPresence.status === 'invisible');
      if (is === was) return;
      sendActivity();
      sendListening();
    }),
    // The store forgets it with the account. The server still knows what was so before the connection was lost, and
    // what ended meanwhile may not have reached it: a computer that wakes up speaks into a dead line first.
    gateway.onStatus((status) => {
      if (status !== 'open') return;
      gateway.send('idle', { idle: isIdle });
      if (activity !== undefined) tellActivity(activity);
      if (listening !== undefined) tellListening(listening);
    }),
  ];
  return () => ends.forEach((end) => end());
}

function reportGames(host: KorvaBridge): (() => void)[] {
  const isShared = () => prefsStore.getState().shareActivity;
  const isWanted = () => isShared() || notifyStore.getState().gameMode !== 'off';
  const tellGames = () => {
    const { customGames, hiddenGames } = prefsStore.getState();
    host.setCustomGames({ custom: customGames, hidden: hiddenGames });
  };
  const updateScan = () => {
    host.setActivityScan(isWanted(), isShared());
    if (!isWanted()) return setDetectedGame(null);
    setTimeout(async () => {
      const found = await host.currentActivity().catch(() => undefined);
      if (found === undefined || !isWanted()) return;
      setDetectedGame(found?.name ?? null);
      // When only the page was loaded again, the host has nothing new to report.
      if (!activity && isShared()) setOwnActivity(found);
    }, FIRST_LOOK_MS);
  };
  tellGames();
  updateScan();
  return [
    prefsStore.subscribe((now, before) => {
      if (now.customGames !== before.customGames || now.hiddenGames !== before.hiddenGames) tellGames();
      if (now.shareActivity === before.shareActivity) return;
      updateScan();
      if (!now.shareActivity) return setOwnActivity(null);
      host.currentActivity().then(
        (found) => {
          if (found && isShared()) setOwnActivity(found);
        },
        () => {},
      );
    }),
    notifyStore.subscribe((now, before) => {
      if ((now.gameMode === 'off') !== (before.gameMode === 'off')) updateScan();
    }),
    host.onActivity((found) => {
      setDetectedGame(found?.name ?? null);
      setOwnActivity(isShared() ? found : null);
    }),
  ];
}

function reportMusic(host: KorvaBridge): (() => void)[] {
  const isShared = () => prefsStore.getState().shareListening;
  host.setListeningScan(isShared());
  // As with games: the page may have been loaded again.
  host.currentListening().then(
    (found) => {
      if (!listening && isShared()) setOwnListening(found);
    },
    () => {},
  );
  return [
    prefsStore.subscribe((now, before) => {
      if (now.shareListening === before.shareListening) return;
      host.setListeningScan(now.shareListening);
      if (!now.shareListening) setOwnListening(null);
    }),
    host.onListening((found) => setOwnListening(isShared() ? found : null)),
  ];
}
