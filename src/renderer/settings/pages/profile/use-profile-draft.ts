import { useEffect, useRef, useState } from 'react';
import type { User, UserProfile } from '../../../../domain/records.ts';
import { restApi } from '../../../core/api/index.ts';
import { invalidateProfile } from '../../../core/caches/index.ts';
import { gateway } from '../../../core/gateway/index.ts';
import { ClientStore } from '../../../core/store/index.ts';
import { translate } from '../../../core/translate.ts';
import { toast } from '../../../shell/kit/index.ts';
import {
  accountDraftFrom,
  EMPTY_PROFILE_EXTRAS,
  isSame,
  type ProfileDraft,
  profileExtrasFrom,
  profilePatch,
} from './profile-draft.ts';

type Edits = Partial<ProfileDraft>;

export interface ProfileEditor {
  draft: ProfileDraft;
  change(edits: Edits): void;
  /** Until it is known what the profile has, its lists and pictures can't be changed. */
  isLoaded: boolean;
  badges: UserProfile['badges'];
  isDirty: boolean;
  reset(): void;
  save(): Promise<void>;
}

/** My profile as it is stored, with what I have changed laid over it. So nothing that arrives wipes what I type. */
export function useProfileDraft(me: User): ProfileEditor {
  const [extras, setExtras] = useState(EMPTY_PROFILE_EXTRAS);
  const [profile, setProfile] = useState<UserProfile>();
  const [edits, setEdits] = useState<Edits>({});

  const takeProfile = (loaded: UserProfile) => {
    setProfile(loaded);
    setExtras(profileExtrasFrom(loaded));
  };
  useEffect(() => {
    const load = () => void restApi.profile(me.id).then(takeProfile, () => {});
    load();
    // After a failure, and for what other devices have changed meanwhile.
    return gateway.onFrame('ready', load);
  }, [me.id]);

  const account = accountDraftFrom(me);
  const known = useRef(account);
  const { name, color } = account;
  const { avatar, avatar_animated } = account.pictures;
  useEffect(() => {
    // What I save comes back here, and isn't news. What another device has changed takes the place of my changes.
    const told = { name, color, pictures: { avatar, avatar_animated } };
    if (isSame(told, known.current)) return;
    known.current = told;
    setEdits(extrasOf);
  }, [name, color, avatar, avatar_animated]);

  const stored = { ...account, ...extras };
  const draft = { ...stored, ...edits };
  const patch = profilePatch(stored, draft);

  const save = async () => {
    known.current = {
      name: draft.name.trim(),
      color: patch.avatar_color ?? account.color,
      pictures: draft.pictures,
    };
    const { tag: before } = me;
    const user = await restApi.updateMe(patch);
    ClientStore.getState().handle({ t: 'user_update', d: user });
    invalidateProfile(user.id);
    if (user.tag !== before) tellNewTag(user, before);
    toast.success(translate('Profil kaydedildi'));

    // The server writes links in its own way.
    const loaded = await restApi.profile(user.id).catch(() => undefined);
    if (loaded) takeProfile(loaded);
    else setExtras((now) => ({ ...now, ...extrasOf(edits) }));
    // What was typed since is still to be saved.
    setEdits((now) =>
      Object.fromEntries(
        Object.entries(now).filter(([field, value]) => value !== edits[field as keyof Edits]),
      ),
    );
  };

  return {
    draft,
    change: (changed) => setEdits((now) => ({ ...now, ...changed })),
    isLoaded: profile !== undefined,
    badges: profile?.badges ?? [],
    isDirty: Object.keys(patch).length > 0 || draft.pronouns !== stored.pronouns,
    reset: () => setEdits({}),
    save,
  };
}

const extrasOf = ({ name: _name, color: _color, pictures: _pictures, ...extras }: Edits) => extras;

const tellNewTag = ({ display_name: name, tag }: User, old: string) =>
  toast(translate('Etiketin #{tag} oldu', { tag }), {
    description: translate('{name}#{old} başka birinde olduğu için etiketin değişti.', { name, old }),
  });
