import type { Ready } from '../../../domain/frames.ts';
import type { Id } from '../../../domain/records.ts';
import { boundedBackoff } from '../../core/api/index.ts';
import { diagEvent } from '../../core/diagnostics.ts';
import { gateway } from '../../core/gateway/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import { picturesOf, tellPicturesEnd, tellVoiceEnd } from '../tell-ends.ts';
import type { VoiceEngine } from './voice-engine.ts';

const REJOIN_BASE_MS = 1000;
const REJOIN_MAX_MS = 30_000;
const REJOIN_BUDGET_MS = 180_000;
/** A connection that is lost again within this time goes on with the same budget. */
const CALM_MS = 60_000;
/** One attempt counts no more than this, besides the wait before it. */
const ATTEMPT_MAX_MS = 20_000;
const LOOK_AGAIN_MS = 5000;
/** After so long nobody sits at the microphone any more: the computer was asleep, say. */
const AWAY_MS = 180_000;
/** Until then the server keeps the place of a page that is gone. */
const FORGOTTEN_MS = 60_000;

/** With each new connection the server hears where I am, unless my voice has no business there any more. */
export function followConnection(engine: VoiceEngine): void {
  let heardAt = Date.now();
  /** The longest silence since the last `ready`: a page that wakes first hears what had come before its sleep. */
  let silentMs = 0;
  gateway.onStatus((status) => diagEvent('gateway', { status }));
  gateway.on(({ t, d }) => {
    const before = heardAt;
    heardAt = Date.now();
    silentMs = Math.max(silentMs, heardAt - before);
    if (t !== 'ready') return;
    const awayMs = silentMs;
    silentMs = 0;
    const { serverId, channelId } = voiceSessionStore.getState();
    // Who has chosen a channel here since then is here.
    const reason = channelId && engine.chosenAt < before && whyOver(d as Ready, awayMs);
    if (!reason) return engine.tellPlace();
    diagEvent('voice.not-returned', { channelId, reason });
    void engine.leave(false);
    tellVoiceEnd(reason, serverId, channelId);
  });
}

/** Why this page doesn't go on in the channel or call where it was. */
function whyOver({ voice_elsewhere, voice_states }: Ready, awayMs: number): string | undefined {
  const { serverId, channelId } = voiceSessionStore.getState();
  if (voice_elsewhere) return translate('Başka bir cihazdan sese bağlandın');
  const isEmpty = !voice_states.some(({ channel_id }) => channel_id === channelId);
  if (!serverId && isEmpty && awayMs > FORGOTTEN_MS) return translate('Arama sona erdi');
  return awayMs > AWAY_MS ? translate('Ses bağlantısı koptu') : undefined;
}

/** After a lost connection: tries until it is back, until the budget is spent, or until the user does something. */
export async function rejoin(engine: VoiceEngine, serverId: Id | null, channelId: Id): Promise<void> {
  engine.rejoinId += 1;
  const id = engine.rejoinId;
  const isCurrent = () => id === engine.rejoinId;
  if (Date.now() - engine.rejoinOkAt > CALM_MS) engine.rejoinTries = engine.rejoinSpent = 0;
  diagEvent('voice.rejoin', { channelId, tries: engine.rejoinTries, spent: engine.rejoinSpent });
  const pictures = picturesOf(voiceSessionStore.getState());
  await engine.leave(false, false, true);

  for (;;) {
    await untilReachable(isCurrent);
    if (!isCurrent()) return;
    const { rejoinTries, rejoinSpent } = engine;
    const delay = boundedBackoff(rejoinTries, rejoinSpent, REJOIN_BUDGET_MS, REJOIN_BASE_MS, REJOIN_MAX_MS);
    if (delay === null) break;
    const startedAt = Date.now();
    await new Promise((resolve) => setTimeout(resolve, delay));
    if (!isCurrent()) return;
    // A network that has gone meanwhile costs no attempt. Nor does a connection that only seems to be there: the next
    // one may tell that I have no business in the channel any more.
    if (!isReachable() || !(await gateway.caughtUp())) continue;
    if (!isCurrent()) return;
    engine.rejoinTries += 1;
    const hasJoined = await engine.join(serverId, channelId, true);
    engine.rejoinSpent += Math.min(Date.now() - startedAt, delay + ATTEMPT_MAX_MS);
    if (hasJoined) {
      engine.rejoinOkAt = Date.now();
      return tellPicturesEnd(pictures, translate('Ses bağlantısı koptu'));
    }
    if (!isCurrent()) return;
  }

  diagEvent('voice.rejoin-failed', { channelId, tries: engine.rejoinTries, spent: engine.rejoinSpent });
  tellVoiceEnd(translate('Ses bağlantısı koptu'), serverId, channelId);
  await engine.leave(false);
}

const isReachable = () => navigator.onLine && gateway.status === 'open';

async function untilReachable(isCurrent: () => boolean): Promise<void> {
  while (isCurrent() && !isReachable()) await somethingChanged();
}

/** At the latest after a while: not every change is told. */
const somethingChanged = (): Promise<void> =>
  new Promise((resolve) => {
    const end = () => {
      clearTimeout(timer);
      window.removeEventListener('online', end);
      unfollow();
      resolve();
    };
    const timer = setTimeout(end, LOOK_AGAIN_MS);
    window.addEventListener('online', end);
    const unfollow = gateway.onStatus((status) => {
      if (status === 'open') end();
    });
  });
