import type { ServerRules } from '../../../domain/records.ts';

export const RULES_MAX = 20;
export const RULE_TEXT_MAX = 300;
export const RULES_MESSAGE_MAX = 1000;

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

export const isTooLong = (draft: RulesDraft): boolean =>
  draft.message.trim().length > RULES_MESSAGE_MAX || draft.rules.some(isRuleTooLong);

export const isRuleTooLong = (rule: string): boolean => rule.trim().length > RULE_TEXT_MAX;
