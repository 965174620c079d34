/** A profile while it is edited: what stands in the fields, and what has to be sent of it. */
import type { ConnectionType, Id, User, UserProfile } from '../../../../domain/records.ts';
import type { AccountPatch } from '../../../core/api/index.ts';
import type { AvatarPictures } from '../../profile/picture-uploads.ts';

/** What everybody sees beside messages. */
interface AccountDraft {
  name: string;
  color: string;
  pictures: AvatarPictures;
}

/** What only a profile shows. */
interface ProfileExtrasDraft {
  about: string;
  cover: string | null;
  banner: Id | null;
  theme: [string, string] | null;
  pronouns: string;
  /** At most one of each kind. */
  links: { type: ConnectionType; value: string }[];
}

export type ProfileDraft = AccountDraft & ProfileExtrasDraft;

export const EMPTY_PROFILE_EXTRAS: ProfileExtrasDraft = {
  about: '',
  cover: null,
  banner: null,
  theme: null,
  pronouns: '',
  links: [],
};

export const accountDraftFrom = (me: User): AccountDraft => ({
  name: me.display_name,
  color: me.avatar_color,
  pictures: { avatar: me.avatar, avatar_animated: me.avatar_animated },
});

export const profileExtrasFrom = (profile: UserProfile): ProfileExtrasDraft => ({
  about: profile.bio,
  cover: profile.banner_color,
  banner: profile.banner,
  theme: profile.theme_colors,
  pronouns: profile.pronouns ?? '',
  links: profile.connections.map(({ type, url }) => ({ type, value: url })),
});

/** Only what has changed. */
export function profilePatch(stored: ProfileDraft, draft: ProfileDraft): AccountPatch {
  const name = draft.name.trim();
  const pronouns = draft.pronouns.trim();
  const has = (field: keyof ProfileDraft) => !isSame(draft[field], stored[field]);
  return {
    ...(name !== stored.name && { display_name: name }),
    ...(draft.color.toUpperCase() !== stored.color.toUpperCase() && { avatar_color: draft.color }),
    ...(has('pictures') && draft.pictures),
    ...(has('about') && { bio: draft.about }),
    ...(has('cover') && { banner_color: draft.cover }),
    ...(has('banner') && { banner: draft.banner }),
    ...(has('theme') && { theme_colors: draft.theme }),
    ...(pronouns !== stored.pronouns && { pronouns }),
    ...(has('links') && {
      connections: draft.links.flatMap(({ type, value }) =>
        value.trim() ? { type, value: value.trim() } : [],
      ),
    }),
  };
}

/** Of plain data. */
export const isSame = (one: unknown, other: unknown): boolean =>
  one === other || JSON.stringify(one) === JSON.stringify(other);
