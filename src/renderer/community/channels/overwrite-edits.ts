/** The rights of roles and members in one channel or category, while they are edited. */
import { useMemo, useState } from 'react';
import type { Bits, Category, Channel, Id, PermissionOverwrite } from '../../../domain/records.ts';
import { type OverwriteRights, restApi } from '../../core/api/index.ts';
import { isChannel, showChanged } from './places.ts';

interface Edit extends OverwriteRights {
  /** Those that were changed here. Others may change the rest meanwhile. */
  bits: Bits;
}

/** By target, in the order in which they were first changed. */
type Edits = ReadonlyMap<Id, Edit>;

const rightsOf = (overwrite: PermissionOverwrite | undefined): Pick<OverwriteRights, 'allow' | 'deny'> => ({
  allow: overwrite?.allow ?? 0,
  deny: overwrite?.deny ?? 0,
});

/** The stored overwrites with the edits in them, by target. */
function withEdits(
  stored: readonly PermissionOverwrite[],
  edits: Edits,
): ReadonlyMap<Id, PermissionOverwrite> {
  const all = new Map(stored.map((overwrite) => [overwrite.target_id, overwrite]));
  for (const [target_id, { bits, ...edit }] of edits) {
    const before = all.get(target_id);
    const { allow, deny } = rightsOf(before);
    all.set(target_id, {
      kind: before?.kind ?? edit.kind,
      target_id,
      allow: (allow & ~bits) | (edit.allow & bits),
      deny: (deny & ~bits) | (edit.deny & bits),
    });
  }
  return all;
}

/** `isThere`: whether a role or member is still in the server. For those that have gone nothing is saved. */
export function useOverwriteEdits(place: Channel | Category, isThere: (targetId: Id) => boolean) {
  const stored = place.overwrites;
  const [edits, setEdits] = useState<Edits>(new Map());
  const overwrites = useMemo(() => withEdits(stored, edits), [stored, edits]);
  const before = (id: Id) => rightsOf(stored.find(({ target_id }) => target_id === id));
  const changed = [...edits.keys()]
    .filter(isThere)
    .map((id) => overwrites.get(id)!)
    .filter(({ target_id, allow, deny }) => {
      const rights = before(target_id);
      return allow !== rights.allow || deny !== rights.deny;
    });
  const takesRights = ({ target_id, allow, deny }: PermissionOverwrite) =>
    Boolean((before(target_id).allow & ~allow) | (deny & ~before(target_id).deny));

  const change = (id: Id, rights: OverwriteRights) => {
    const { allow, deny } = rightsOf(overwrites.get(id));
    const bits = (edits.get(id)?.bits ?? 0) | (allow ^ rights.allow) | (deny ^ rights.deny);
    setEdits((now) => new Map(now).set(id, { ...rights, bits }));
  };

  /**
   * One after another, and first what gives rights: whoever keeps theirs is never without them, and misses nothing that
   * is written meanwhile.
   */
  const save = async () => {
    const set = isChannel(place) ? restApi.setOverwrite : restApi.setCategoryOverwrite;
    let answer: Channel | Category | undefined;
    const inOrder = changed.toSorted((a, b) => Number(takesRights(a)) - Number(takesRights(b)));
    for (const { target_id, ...rights } of inOrder) answer = await set(place.id, target_id, rights);
    if (answer) await showChanged(place, answer);
    // What was changed in the meantime is still to be saved.
    setEdits((now) => new Map([...now].filter(([id, edit]) => edit !== edits.get(id))));
  };

  return { overwrites, isDirty: changed.length > 0, change, reset: () => setEdits(new Map()), save };
}
