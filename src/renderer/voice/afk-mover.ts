/** Moves me to the server's channel for inactive people once I have been silent and away for long enough. */
import { DEFAULT_AFK_TIMEOUT } from '../../domain/limits.ts';
import type { Channel, Server } from '../../domain/records.ts';
import { isIdleLongerThan, MARK_ACTIVE_INTERVAL_MS } from '../core/presence/index.ts';
import { ClientStore } from '../core/store/index.ts';
import { translate } from '../core/translate.ts';
import { voiceFacade, type VoiceSession, voiceSessionStore } from '../core/voice/index.ts';
import { toast } from '../shell/kit/index.ts';

/**
 * A move can come this much later than the timeout itself.
 */
const CHECK_EVERY_MS = 10_000;

/** Looks now and again whether it is time for that. Returns what ends it. */
export function setupAfkMover(): () => void {
  const listening = new AbortController();
  // `inputAt` is the last input in this page and counts only without a host; `activeAt` is the
  // last sign of life in voice.
  let inputAt = Date.now();
  let activeAt = Date.now();
  let toldHostAt = 0;
  let isChecking = false;

  const stopFollowing = voiceSessionStore.subscribe((session, before) => {
    const now = Date.now();
    // Changing the channel counts as activity, so the full timeout starts again in the new one.
    if (isVoiceActive(session) || session.channelId !== before.channelId) activeAt = now;
    const hasBegunToSpeak = session.selfSpeaking && !before.selfSpeaking;
    // Only the step from silence to speech is told, and at most once per interval. Since
    // `toldHostAt` starts at 0, the first one gets through.
    if (!hasBegunToSpeak || now - toldHostAt < MARK_ACTIVE_INTERVAL_MS) return;
    toldHostAt = now;
    window.korva?.markActive();
  });
  // The host sees the whole computer, a page only itself.
  if (!window.korva) {
    // Capturing on the window sees input even if a handler further down stops the event. The one
    // signal removes all four listeners.
    const options = { capture: true, passive: true, signal: listening.signal };
    for (const type of ['keydown', 'pointerdown', 'pointermove', 'wheel']) {
      window.addEventListener(type, () => (inputAt = Date.now()), options);
    }
  }
  const idleSeconds = () =>
    window.korva ? window.korva.idleSeconds().catch(() => null) : (Date.now() - inputAt) / 1000;

  const check = async () => {
    const session = voiceSessionStore.getState();
    const goal = afkPlace(session);
    if (!goal) {
      // While nothing leads to the AFK channel the clock keeps restarting, so silence counts only
      // from when a move is possible.
      activeAt = Date.now();
      return;
    }
    const timeout = goal.server.afk_timeout || DEFAULT_AFK_TIMEOUT;
    // Spares the host a question while voice activity alone rules a move out: with a timeout of
    // 300, that is for the first 300 seconds.
    if (Date.now() - activeAt < timeout * 1000) return;
    const idle = await idleSeconds();
    // The host's answer took time. Whoever changed channels, began to speak or lost the goal
    // meanwhile must not be moved.
    const later = voiceSessionStore.getState();
    if (later.channelId !== session.channelId || afkPlace(later)?.channel.id !== goal.channel.id) return;
    if (!isIdleLongerThan(activeAt, idle, Date.now(), timeout)) return;
    // Set before joining, so a join that fails is tried again after a whole timeout and not at the
    // next check.
    activeAt = Date.now();
    if (!(await voiceFacade.join(goal.server.id, goal.channel.id))) return;
    toast(translate('AFK kanalına taşındın'), {
      description: translate('Bir süredir sessizdin; {name} kanalındasın.', { name: goal.channel.name }),
    });
  };
  // A check may wait for the host or the join longer than the interval; the flag keeps a second
  // one from starting beside it.
  const timer = setInterval(() => {
    if (isChecking) return;
    isChecking = true;
    void check()
      .catch(() => {})
      .finally(() => (isChecking = false));
  }, CHECK_EVERY_MS);

  return () => {
    clearInterval(timer);
    stopFollowing();
    listening.abort();
  };
}

/** Who speaks, shows or watches something is there. */
const isVoiceActive = ({ selfSpeaking, sharing, camera, watching }: VoiceSession): boolean =>
  selfSpeaking || sharing !== null || camera || watching !== null;

/** Where silence would lead from here; undefined while nothing leads there. */
function afkPlace(session: VoiceSession): { server: Server; channel: Channel } | undefined {
  // Needs a finished connection to a server, so calls between people, which have no `serverId`,
  // are left alone.
  const { status, serverId, channelId } = session;
  if (status !== 'connected' || !serverId || !channelId || isVoiceActive(session)) return undefined;
  const { servers, details } = ClientStore.getState();
  const server = servers.find(({ id }) => id === serverId);
  const channel = details[serverId]?.channels.find(
    ({ id, kind }) => id === server?.afk_channel_id && kind === 'voice',
  );
  // Being in the AFK channel already is no goal either, otherwise the move would repeat.
  return server && channel && channel.id !== channelId ? { server, channel } : undefined;
}
