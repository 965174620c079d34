import type { Id } from '../../../domain/records.ts';
import { boundedBackoff } from '../../core/api/index.ts';
import { diagEvent } from '../../core/diagnostics.ts';
import { gateway } from '../../core/gateway/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';
import type { VoiceEngine } from './voice-engine.ts';

const REJOIN_BASE_MS = 1000;
const REJOIN_MAX_MS = 30_000;
const REJOIN_BUDGET_MS = 180_000;
/** A connection that is lost again within this time goes on with the same budget. */
const CALM_MS = 60_000;
/** One attempt counts no more than this, besides the wait before it. */
const ATTEMPT_MAX_MS = 20_000;
const LOOK_AGAIN_MS = 5000;

/** After a lost connection: tries until it is back, until the budget is spent, or until the user does something. */
export async function rejoin(engine: VoiceEngine, serverId: Id | null, channelId: Id): Promise<void> {
  engine.rejoinId += 1;
  const id = engine.rejoinId;
  const isCurrent = () => id === engine.rejoinId;
  if (Date.now() - engine.rejoinOkAt > CALM_MS) engine.rejoinTries = engine.rejoinSpent = 0;
  diagEvent('voice.rejoin', { channelId, tries: engine.rejoinTries, spent: engine.rejoinSpent });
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
    // A network that has gone meanwhile costs no attempt.
    if (!isReachable()) continue;
    engine.rejoinTries += 1;
    const hasJoined = await engine.join(serverId, channelId, true);
    engine.rejoinSpent += Math.min(Date.now() - startedAt, delay + ATTEMPT_MAX_MS);
    if (hasJoined) engine.rejoinOkAt = Date.now();
    if (hasJoined || !isCurrent()) return;
  }

  diagEvent('voice.rejoin-failed', { channelId, tries: engine.rejoinTries, spent: engine.rejoinSpent });
  toast.error(translate('Ses bağlantısı koptu'), {
    description: translate('Tekrar katılmak için kanala tıkla.'),
  });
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
