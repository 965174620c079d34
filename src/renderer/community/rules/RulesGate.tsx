import { useEffect } from 'react';
import type { Id } from '../../../domain/records.ts';
import { whenHandsRest } from '../../core/hands.ts';
import { ClientStore } from '../../core/store/index.ts';
import { openRules, prefsStore, serverExtrasStore, uiStore } from '../../core/stores/index.ts';

/** Shows a new member the rules of the server they have come to, once the first steps in the program are done. */
export function RulesGate({ serverId }: { serverId: Id }) {
  // Null: not accepted. As long as it isn't known, nobody is asked.
  const isOpenQuestion = serverExtrasStore(
    ({ rules, accepted, rulesDeferred }) =>
      Boolean(rules[serverId]) && accepted[serverId] === null && !rulesDeferred[serverId],
  );
  const isOwner = ClientStore(
    ({ servers, me }) => servers.find(({ id }) => id === serverId)?.owner_id === me?.id,
  );
  const isGettingStarted = uiStore((state) => state.onboarding);
  const hasStarted = prefsStore((prefs) => prefs.onboardingDone);
  const mustAsk = isOpenQuestion && !isOwner && hasStarted && !isGettingStarted;

  useEffect(() => {
    if (mustAsk) return whenHandsRest(() => openRules(serverId));
  }, [mustAsk, serverId]);
  return null;
}
