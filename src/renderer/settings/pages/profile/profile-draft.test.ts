import { expect, test } from 'vitest';
import type { User } from '../../../../domain/records.ts';
import { accountDraftFrom, EMPTY_PROFILE_EXTRAS, type ProfileDraft, profilePatch } from './profile-draft.ts';

const me: Partial<User> = {
  display_name: 'Deniz',
  avatar_color: '#FF7A4D',
  avatar: 'a',
  avatar_animated: 'b',
};
const stored: ProfileDraft = {
  ...EMPTY_PROFILE_EXTRAS,
  ...accountDraftFrom(me as User),
  pronouns: 'o',
  links: [
    { type: 'x', value: 'https://x.com/deniz' },
    { type: 'github', value: 'https://github.com/deniz' },
  ],
};
const [x, github] = stored.links;

test.each<[what: string, edits: Partial<ProfileDraft>, patch: object]>([
  [
    'nothing but blanks and small letters',
    { name: ' Deniz ', color: '#ff7a4d', pronouns: 'o  ', links: [...stored.links] },
    {},
  ],
  [
    'the picture goes, the still one and the moving one',
    { pictures: { avatar: null, avatar_animated: null } },
    { avatar: null, avatar_animated: null },
  ],
  [
    'an empty link is not sent, but the others are',
    { links: [...stored.links, { type: 'steam', value: ' ' }] },
    { connections: [x, github] },
  ],
  ['the order of links counts', { links: [github!, x!] }, { connections: [github, x] }],
  [
    'what is emptied',
    { about: 'a', pronouns: ' ', theme: ['#000000', '#111111'] },
    { bio: 'a', pronouns: '', theme_colors: ['#000000', '#111111'] },
  ],
])('sent of a profile: %s', (_, edits, patch) =>
  expect(profilePatch(stored, { ...stored, ...edits })).toEqual(patch),
);
