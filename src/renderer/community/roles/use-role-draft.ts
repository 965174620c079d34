import { useState } from 'react';
import type { Role } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { gateway } from '../../core/gateway/index.ts';
import { announceChanges } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';
import {
  changedFields,
  isSameRole,
  rebaseRole,
  type RoleDraft,
  roleDraftFrom,
  tidyRole,
} from './role-draft.ts';

interface RoleDraftEditor {
  draft: RoleDraft;
  isDirty: boolean;
  change(fields: Partial<RoleDraft>): void;
  reset(): void;
  save(): Promise<void>;
}

/** What is being made of a role. All that isn't changed here follows what others make of it. */
export function useRoleDraft(role: Role, isEveryone: boolean): RoleDraftEditor {
  const stored = roleDraftFrom(role);
  const [{ draft, base }, setState] = useState({ draft: stored, base: stored });
  if (!isSameRole(stored, base)) {
    const next = isSameRole(draft, base) ? stored : rebaseRole(draft, base, stored);
    setState({ draft: next, base: stored });
  }

  const save = async () => {
    const changes = isEveryone ? { permissions: draft.permissions } : changedFields(tidyRole(draft), stored);
    await restApi.updateRole(role.id, changes);
    toast.success(translate('Rol kaydedildi'));
    // The server may write some of it in its own way: a name without double blanks, only rights that I may give.
    if (!(await gateway.caughtUp())) return;
    // Otherwise what the role was before would show for a moment.
    announceChanges();
    setState((now) => ({ ...now, draft: rebaseRole(now.draft, draft, now.base) }));
  };

  return {
    draft,
    isDirty: !isSameRole(draft, stored),
    change: (fields) => setState((now) => ({ ...now, draft: { ...now.draft, ...fields } })),
    reset: () => setState({ draft: stored, base: stored }),
    save,
  };
}
