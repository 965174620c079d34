import { useState } from 'react';
import type { Role } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { gateway } from '../../core/gateway/index.ts';
import { announceChanges } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';
import { isSameRole, type RoleDraft, roleDraftFrom, tidyRole } from './role-draft.ts';

interface RoleDraftEditor {
  draft: RoleDraft;
  isDirty: boolean;
  change(fields: Partial<RoleDraft>): void;
  reset(): void;
  save(): Promise<void>;
}

/** What is being made of a role. Until something is changed here it follows what others make of it. */
export function useRoleDraft(role: Role, isEveryone: boolean): RoleDraftEditor {
  const stored = roleDraftFrom(role);
  const [{ draft, base }, setState] = useState({ draft: stored, base: stored });
  if (!isSameRole(stored, base)) setState({ draft: isSameRole(draft, base) ? stored : draft, base: stored });

  const save = async () => {
    await restApi.updateRole(role.id, isEveryone ? { permissions: draft.permissions } : tidyRole(draft));
    toast.success(translate('Rol kaydedildi'));
    // The server may write some of it in its own way: a name without double blanks, only rights that I may give.
    if (!(await gateway.caughtUp())) return;
    // Otherwise what the role was before would show for a moment.
    announceChanges();
    setState((now) => (now.draft === draft ? { ...now, draft: now.base } : now));
  };

  return {
    draft,
    isDirty: !isSameRole(draft, stored),
    change: (fields) => setState((now) => ({ ...now, draft: { ...now.draft, ...fields } })),
    reset: () => setState({ draft: stored, base: stored }),
    save,
  };
}
