/*
 * Checks the functions that compare drafts of a role, pick its second colour and prepare the
 * fields of a new one, and that every permission has its texts.
 */
import { expect, test } from 'vitest';
import { ALL_PERMISSIONS, PERMISSIONS as P } from '../../../domain/permissions.ts';
import { SERVER_PERMISSION_GROUPS } from '../../core/permission-texts.ts';
import {
  defaultSecondaryColor,
  isSameRole,
  newRoleFields,
  ROLE_TEMPLATES,
  type RoleDraft,
} from './role-draft.ts';

const role: RoleDraft = {
  name: 'Moderatör',
  color: '#4DA3FF',
  secondary_color: null,
  permissions: P.SEND_MESSAGES,
  hoist: false,
  icon: null,
  mentionable: false,
};

// Each case changes one field of the draft above. Blanks around the name and the case of a
// colour's letters don't count as changes.
test.each<[what: string, change: Partial<RoleDraft>, same: boolean]>([
  ['a blank at the end of the name', { name: 'Moderatör ' }, true],
  ['a colour in small letters', { color: '#4da3ff' }, true],
  ['another second colour', { secondary_color: '#3DDC84' }, false],
  ['a right less', { permissions: 0 }, false],
  ['an icon', { icon: '🛡️' }, false],
])('%s: is there something to save?', (_, change, same) => {
  expect(isSameRole(role, { ...role, ...change })).toBe(same);
});

// A colour of the palette goes with the one three places on, in whatever case it is written; an
// unknown one gets the first of the palette.
test.each([
  ['#B4B8C2', '#3DDC84'],
  ['#3ddc84', '#7C8CFF'],
  ['#123456', '#FF7A4D'],
])('%s flows into %s', (first, second) => expect(defaultSecondaryColor(first)).toBe(second));

test('a new role gets no right that its maker lacks, and no longer name than others', () => {
  const moderator = ROLE_TEMPLATES.find(({ name }) => name === 'Moderatör')!;
  // Of the template's rights this manager has only VIEW_CHANNEL and SEND_MESSAGES, together 2112.
  // MANAGE_ROLES isn't in the template and isn't added.
  const manager = { perms: P.MANAGE_ROLES | P.VIEW_CHANNEL | P.SEND_MESSAGES, top: 2, owner: false };
  expect(newRoleFields(moderator, manager)).toMatchObject({
    permissions: 2112,
    color: '#4DA3FF',
    hoist: true,
  });
  const owner = { perms: ALL_PERMISSIONS, top: Number.MAX_SAFE_INTEGER, owner: true };
  expect(newRoleFields(moderator, owner).permissions).toBe(65_520);
  // 30 letters and ` kopya` make 36 characters; 32 are kept, so the name ends after the `k`.
  const copy = newRoleFields({ ...role, name: `${'x'.repeat(30)} kopya` }, owner);
  expect(copy.name).toBe(`${'x'.repeat(30)} k`);
  expect(newRoleFields({ ...role, color: null, secondary_color: '#3DDC84' }, owner)).not.toHaveProperty(
    'secondary_color',
  );
});

test('every right has its texts', () => {
  // A permission that is missing from the groups is named in the failure, as the names stay in
  // `untold`.
  const told = SERVER_PERMISSION_GROUPS.flatMap(({ items }) => items.map(({ bit }) => bit));
  const untold = Object.entries(P).filter(([, bit]) => !told.includes(bit));
  expect(untold, 'to be told in core/permission-texts.ts').toEqual([]);
});
