import { RULES_MESSAGE_MAX, RULE_TEXT_MAX } from '../../../domain/limits.ts';
import type { ServerRules } from '../../../domain/records.ts';

/** Rules being written: there is always a line to write into. */
export interface RulesDraft extends ServerRules {
  message: string;
}

export const rulesDraftFrom = (stored: ServerRules | null): RulesDraft => ({
  message: stored?.message ?? '',
  rules: stored?.rules.length ? stored.rules : [''],
  required: stored?.required ?? false,
});

/** As they are stored: without blanks at the ends and empty lines. */
export const tidyRules = ({ message, rules, required }: RulesDraft): ServerRules => ({
  message: message.trim() || null,
  rules: rules.map((rule) => rule.trim()).filter(Boolean),
  required,
});

export const isSameRules = (a: RulesDraft, b: RulesDraft): boolean =>
  JSON.stringify(tidyRules(a)) === JSON.stringify(tidyRules(b));

/**
 * What was made of one state of the rules, made of another. A rule that others have changed gives its place to the new
 * one; what they have added comes last, so that nothing moves under whoever is writing.
 */
export function rebaseRules(draft: RulesDraft, base: RulesDraft, stored: RulesDraft): RulesDraft {
  if (isSameRules(draft, base) || isSameRules(draft, stored)) return stored;
  const added = stored.rules.filter((rule) => !base.rules.includes(rule) && !draft.rules.includes(rule));
  const rules = draft.rules.flatMap((rule) =>
    base.rules.includes(rule) && !stored.rules.includes(rule) ? added.splice(0, 1) : [rule],
  );
  return {
    message: draft.message === base.message ? stored.message : draft.message,
    rules: [...rules, ...added],
    required: draft.required === base.required ? stored.required : draft.required,
  };
}

export const isTooLong = (draft: RulesDraft): boolean =>
  draft.message.trim().length > RULES_MESSAGE_MAX || draft.rules.some(isRuleTooLong);

export const isRuleTooLong = (rule: string): boolean => rule.trim().length > RULE_TEXT_MAX;
