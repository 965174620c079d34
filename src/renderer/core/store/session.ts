/** Who is signed in: finding it out at start, signing in, and leaving nothing behind when signing out. */
import type { Server, User } from '../../../domain/records.ts';
import { ApiError, apiConfig, apiErrorText, backoffDelay, restApi } from '../api/index.ts';
import { gateway } from '../gateway/index.ts';
import { loadNotes } from '../people/notes-store.ts';
import { readLastLocation } from '../stores/last-location.ts';
import { emptyAccountData } from '../stores/sign-out.ts';
import { translate } from '../translate.ts';
import { beginSession, pause } from '../api/account-session.ts';
import { ClientStore, emptyAccount, peek } from './client-store.ts';
import { HOME_LOCATION } from './constants.ts';
import { withFriends } from './events/friends.ts';
import { withOwnPresence } from './events/presence.ts';
import { runningLoad } from './load-messages.ts';
import { openChannelId } from './open-channel.ts';
import { selectServer } from './selection.ts';
import { storeHooks } from './store-hooks.ts';
import type { ClientActions } from './types.ts';

const RETRY_BASE_MS = 1000;
const RETRY_CAP_MS = 30_000;
/** So long the first screen may wait for its messages. */
const FIRST_SCREEN_MS = 1000;

let bootRetryTimer: ReturnType<typeof setTimeout> | undefined;
/** How often in a row the server couldn't be reached. */
let bootAttempt = 0;
let bootInFlight = false;

export const boot: ClientActions['boot'] = async () => {
  clearTimeout(bootRetryTimer);
  const { token } = apiConfig;
  if (!token) return showSignIn();
  if (bootInFlight) return;
  bootInFlight = true;
  const answer = await restApi.me().catch((error: unknown) => error);
  bootInFlight = false;
  if (answer instanceof ApiError && answer.status === 401) {
    apiConfig.token = null;
    showSignIn();
  } else if (answer instanceof Error) {
    ClientStore.setState({ bootError: apiErrorText(answer, translate('Sunucuya ulaşılamadı.')) });
    bootRetryTimer = setTimeout(boot, backoffDelay(bootAttempt, RETRY_BASE_MS, RETRY_CAP_MS));
    bootAttempt += 1;
  } else {
    const { user, servers } = answer as Awaited<ReturnType<typeof restApi.me>>;
    startSession();
    // Drawn once, with what is in it, unless that takes long.
    await Promise.race([enter(user, servers), pause(FIRST_SCREEN_MS)]);
    ClientStore.setState({ booting: false });
  }
};

const showSignIn = (): void => ClientStore.setState({ booting: false, bootError: null });

export const signIn: ClientActions['signIn'] = async (token, user, servers) => {
  const before = apiConfig.token;
  apiConfig.token = token;
  startSession();
  try {
    servers ??= (await restApi.me()).servers;
  } catch (error) {
    apiConfig.token = before;
    throw error;
  }
  void enter(user, servers);
  ClientStore.setState({ booting: false });
};

/** Shows the place where the user was. Done when its messages are there. */
async function enter(user: User, servers: Server[]): Promise<void> {
  const { server: last, channels } = readLastLocation();
  ClientStore.setState(({ lastChannel, presence, myPresence }) => ({
    ...withOwnPresence({ me: user, presence }, myPresence),
    me: user,
    servers,
    bootError: null,
    lastChannel: { ...lastChannel, ...channels },
  }));
  gateway.connect();
  void loadNotes();
  void loadFriends();
  const chosen = servers.find(({ id }) => id === last) ?? servers[0];
  if (last === HOME_LOCATION || !chosen) await firstFrame();
  else await selectServer(chosen.id);
  const channelId = openChannelId();
  if (channelId) await runningLoad(channelId);
}

/** It tells of the conversations. */
const firstFrame = (): Promise<void> =>
  new Promise((resolve) => {
    const stop = gateway.onFrame('ready', () => {
      stop();
      resolve();
    });
  });

/** Nothing that the page has asked before is answered any more. */
function startSession(): void {
  beginSession();
  clearTimeout(bootRetryTimer);
  bootAttempt = 0;
  bootInFlight = false;
}

async function loadFriends(): Promise<void> {
  const friends = await restApi.friends().catch(() => null);
  // The gateway's first frame has them too, and newer ones.
  if (!friends || peek().readStatesLoaded) return;
  ClientStore.setState((state) => withFriends(state, friends));
}

export const signOut: ClientActions['signOut'] = () => {
  // First, while the server still listens: or the microphone would stay on air.
  storeHooks.signedOut?.();
  gateway.disconnect();
  apiConfig.token = null;
  startSession();
  emptyAccountData();
  ClientStore.setState({ ...emptyAccount(), booting: false });
};
