/*
 * Checks profile parts in a real browser page: colours are painted on a canvas, computed styles
 * are read, and the last test talks to a running server. The first tests call the colour functions
 * directly, the middle ones render components and change `ClientStore` under them, and the last
 * follows `useUserProfile` through loading, reloading and failure. The store is shared by all of
 * them, hence the sign-out after each.
 */
import { act, cleanup, render, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import type { UserProfile } from '../../../domain/records.ts';
import { makeTrouble, serverUrl, signUp } from '../../../../tests/pages.ts';
import { apiConfig } from '../../core/api/index.ts';
import { invalidateProfile } from '../../core/caches/index.ts';
import { setBlockedList } from '../../core/people/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { user } from '../../core/store/records-for-tests.ts';
import { contrastRatio, hexToRgb, type Rgb } from '../theme/colors.ts';
import '../theme/theme.css';
import {
  ProfileActivities,
  ProfileBadges,
  ProfileConnections,
  profileAccentColor,
  profileCardStyle,
  useUserProfile,
} from './index.ts';
import { mutualFriendsCountText } from './pieces.tsx';

// Set while the module loads, before a test can send a request.
apiConfig.baseUrl = serverUrl;

// Unmounts first, so that signing out doesn't render the finished test's components once more.
afterEach(() => {
  cleanup();
  ClientStore.getState().signOut();
});

/**
 * Only the two fields that the colour functions read; the cast stands for the rest of a profile.
 */
const colors = (theme_colors: string[] | null, banner_color: string | null = null) =>
  ({ theme_colors, banner_color }) as UserProfile;
/**
 * Her avatar colour differs from those in the profiles below, so getting it back proves that the
 * fallback was reached.
 */
const ece = { ...user('ece'), avatar_color: '#abcdef' };

// Goes down the order of precedence: cover colour, first theme colour, avatar colour. A theme
// counts as a whole, so one unreadable colour discards the readable one beside it.
test.each([
  ['the cover colour first', colors(['#111111', '#222222'], '#333333'), '#333333'],
  ['then the theme, stored without its mark', colors(['112233', ' #222222 ']), '#112233'],
  ['a theme of three colours is none', colors(['#111111', '#222222', '#333333']), '#abcdef'],
  ['nor is one that cannot be read', colors(['#111111', 'red;}']), '#abcdef'],
  ['nothing known', null, '#abcdef'],
])('the colour of a profile: %s', (_, profile, expected) =>
  expect(profileAccentColor(ece, profile)).toBe(expected),
);

// White has luminance 1 and gets a share of 0.1: red goes from 22 to 22 + 0.1 × 233 = 45.3, which
// is 2d. The two greys lie on either side of the 0.25 limit, so the darker #808080 gets 0.22 and
// ends up lighter than #999999 with 0.15.
test.each([
  ['#ffffff', '#2d2e32'],
  ['#999999', '#2a2b2e'],
  ['#808080', '#2d2e31'],
  ['#5b3a6e', '#251f2d'],
])('a theme is mixed into the dark ground, light colours less: %s', (color, card) =>
  expect(profileCardStyle(color, [color, color])).toMatchObject({
    '--card': card,
    background: `linear-gradient(${card}, ${card})`,
  }),
);

test('second lines read on every colour, also in the boxes on it', () => {
  const canvas = new OffscreenCanvas(1, 1).getContext('2d', { willReadFrequently: true })!;
  // Lays the colours over each other in one pixel and reads the result, so a translucent layer is
  // blended by the browser itself. The pixel keeps its last colour between calls; the first layer
  // has to be opaque to cover it.
  const paint = (...layers: string[]): Rgb => {
    for (const layer of layers) {
      canvas.fillStyle = layer;
      canvas.fillRect(0, 0, 1, 1);
    }
    const [red, green, blue] = canvas.getImageData(0, 0, 1, 1).data;
    return [red!, green!, blue!];
  };
  // Eight steps per channel give 8 × 8 × 8 = 512 colours.
  const steps = ['00', '33', '66', '88', '99', 'bb', 'cc', 'ff'];
  const all = steps.flatMap((r) => steps.flatMap((g) => steps.map((b) => `#${r}${g}${b}`)));
  const { container } = render(<div className="profile-card" style={{ background: 'var(--color-press)' }} />);
  const card = container.firstElementChild!;
  // Computed styles turn the variable into a colour that the canvas understands. It has to be read
  // here, as the next line replaces the whole style attribute.
  const press = getComputedStyle(card).backgroundColor;
  card.setAttribute('style', 'color: var(--color-muted)');
  const muted = paint(getComputedStyle(card).color);
  const worst = Math.min(
    ...all.map((color) => {
      const { '--card': ground } = profileCardStyle(color, [color, color]) as { '--card': string };
      // A canvas ignores a colour that it can't parse and keeps the one before, which would make
      // the contrast below meaningless.
      expect(hexToRgb(ground)).not.toBeNull();
      return contrastRatio(muted, paint(ground, press));
    }),
  );
  expect(worst).toBeGreaterThan(4.5);
});

// "toString" is there because every object inherits it: a plain lookup would find it among the
// badges. Of the connections, one fails for its address and one for its type, so each condition is
// tested alone.
test('what this version does not know, and what is no web address, is left out', () => {
  const { container, queryByRole } = render(
    <>
      <ProfileBadges badges={['early', 'toString', 'later']} />
      <ProfileConnections
        owner="Ece"
        connections={[
          { type: 'website', handle: 'ece.example', url: 'https://ece.example/' },
          { type: 'github', handle: 'ece', url: 'data:text/html,hi' },
          { type: 'later' as 'x', handle: 'ece', url: 'https://later.example/' },
        ]}
      />
    </>,
  );
  expect(container.querySelectorAll('.badges li')).toHaveLength(1);
  expect([...container.querySelectorAll('button b')].map((b) => b.textContent)).toEqual(['ece.example']);
  expect(queryByRole('img', { name: 'Erken katılan' })).not.toBeNull();
});

// Two friends and the capped flag give "2+"; without a profile the count falls back to "0".
test('a list of friends that was cut short says so', () => {
  const profile = { mutual_friends: [ece, ece], mutual_friends_capped: true };
  expect([mutualFriendsCountText(profile), mutualFriendsCountText(null)]).toEqual(['2+', '0']);
});

// The profile's own activity shows only while the store has no presence for the person. Once there
// is one, the live activities decide, and blocking hides even those.
test('a game that ended is not taken from the profile, and nothing is shown of a blocked person', () => {
  const profile = {
    activity: { name: 'Eski Kapı', started_at: new Date().toISOString(), icon: null },
    listening: null,
  };
  const { container } = render(<ProfileActivities userId="ece" profile={profile} />);
  const shown = () => container.querySelector('b')?.textContent;
  expect(shown()).toBe('Eski Kapı');
  // Online with no entry in `activities` means that the game is over, although the profile passed
  // in still names it.
  act(() => ClientStore.setState({ presence: { ece: { status: 'online', custom_status: null } } }));
  expect(shown()).toBeUndefined();
  act(() => ClientStore.setState({ activities: { ece: { ...profile.activity, name: 'Yeni Kapı' } } }));
  expect(shown()).toBe('Yeni Kapı');
  act(() => setBlockedList([{ user: ece, since: '' }]));
  expect(shown()).toBeUndefined();
});

// Three results are told apart: undefined while nothing is there yet, null once loading has
// failed, and otherwise the profile.
test('a profile that is asked for again stays until the new one is there', async () => {
  const me = await signUp();
  const other = await signUp();
  await ClientStore.getState().signIn(me.token, me.user);
  const { result, rerender } = renderHook(({ id }) => useUserProfile(id), {
    initialProps: { id: other.user.id },
  });
  expect(result.current).toBeUndefined();
  await vi.waitFor(() => expect(result.current?.user.id).toBe(other.user.id));
  const before = result.current;
  const path = `GET /api/users/${other.user.id}/profile`;
  // Holds the answer back, so that the check before `trouble.end()` runs while the new request is
  // still open.
  const trouble = await makeTrouble(me, { on: path, hold: true });
  act(() => invalidateProfile(other.user.id));
  await trouble.met();
  // `toBe` compares identity: it must be the very same object, not an equal one.
  expect(result.current).toBe(before);
  await trouble.end();
  await vi.waitFor(() => expect(result.current).not.toBe(before));
  // Another id must not show the former person's profile, not even until its own request has
  // failed.
  rerender({ id: 'nobody' });
  expect(result.current).toBeUndefined();
  await vi.waitFor(() => expect(result.current).toBeNull());
});
