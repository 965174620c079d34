/*
 * Renders the whole view from the samples, and checks what is shown, which operations are sent and
 * which sounds play. The samples refer to users by plain ids, so the store is filled with members
 * of the same ids before each test. Tests that walk through several phases render again with the
 * next sample rather than starting over, which keeps one mounted view and one list of sent
 * operations.
 */
import { render, screen, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { VampirState } from '../../../../domain/games/vampir.ts';
import { ClientStore } from '../../../core/store/index.ts';
import { atTheTable, member } from '../../../core/store/records-for-tests.ts';
import { voiceSessionStore } from '../../../core/voice/index.ts';
import { tableForTests } from '../../table-for-tests.tsx';
import { samples } from './samples.ts';
import { circleOf } from './VampirScene.tsx';
import { VampirView } from './VampirView.tsx';

const { sent, sounds, view } = tableForTests('vampir', VampirView);

/**
 * `more` replaces whole top-level fields: a new `me` or `config` must be complete enough by
 * itself.
 */
const show = (name: string, more: Partial<VampirState> = {}) => render(view({ ...samples[name]!, ...more }));
/**
 * A string has to equal the button's full accessible name, so a dead or voted player needs the
 * suffix, as in 'mira · öldü'.
 */
const token = (name: string | RegExp) => screen.getByRole('button', { name });

beforeEach(() => {
  const state = atTheTable();
  const people = ['asya', 'kerem', 'selin', 'uzun', 'deniz', 'tuna', 'mira', 'ece'].map((id) => member(id));
  // Just the members of the one channel are replaced; the rest of its details stays as
  // `atTheTable` made it.
  ClientStore.setState({ ...state, details: { masa: { ...state.details!.masa!, members: people } } });
});
// Keeps a choice stored by one test, such as the covered role card, from reaching the next.
afterEach(() => localStorage.clear());

test('people sit around the fire in their order, the first one at the top', () => {
  const { seats } = samples.watching!;
  const twelve = circleOf(seats);
  expect([twelve.share, twelve.places[3]!.x, twelve.places[3]!.y]).toEqual([17, 89, 50]);
  // Emptying three of twelve seats leaves nine, the largest number that still gets the wide share.
  // Seat 1 is now the first taken one and moves to the top, at x 50 and y 11.
  const nine = circleOf(seats.with(0, null).with(4, null).with(5, null));
  expect([nine.share, nine.places[0]!.index, nine.places[0]!.x, nine.places[0]!.y]).toEqual([19, 1, 50, 11]);
});

test('at night a vampire chooses, sees what the others choose, and whispers', async () => {
  show('night');
  expect(token('kerem')).toHaveAttribute('aria-pressed', 'true');
  expect(within(token('kerem')).getByTitle('Vampir arkadaşın bunu seçti')).toBeVisible();
  expect(token('ece')).toBeDisabled();
  expect(token('ece')).toHaveTextContent('VAMPİR');
  expect(token('mira · öldü')).toHaveTextContent('GÖZCÜ');
  expect(token('Sen')).not.toHaveTextContent('VAMPİR');
  await userEvent.click(token('selin'));
  const field = screen.getByPlaceholderText('Arkadaşlarına fısılda…');
  // Spaces alone must not be sendable; the list of sent operations below would show a stray
  // whisper.
  await userEvent.fill(field, '   ');
  expect(screen.getByRole('button', { name: 'Gönder' })).toBeDisabled();
  await userEvent.fill(field, ' Selin olsun ');
  await userEvent.keyboard('{Enter}');
  expect(field).toHaveValue('');
  expect(sent()).toEqual([
    { op: 'pick', seat: 2 },
    { op: 'whisper', text: 'Selin olsun' },
  ]);
});

test('the seer reads the answer, the doctor sees last night’s choice, and the night is silent', () => {
  // The notice about the microphone follows the voice session, not the game state, so the test
  // sets it by hand and takes it back.
  voiceSessionStore.setState({ gameMuted: true });
  const { rerender } = show('seer');
  screen.getByText('Kimin vampir olduğuna bakacaksın?');
  expect(document.querySelector('.answer')).toHaveTextContent('ece bir VAMPİR!');
  screen.getByText('Gece mikrofonun kapalı; gündüz açılır.');
  within(token('asya')).getByTitle('Gözcü: vampir değil');
  voiceSessionStore.setState({ gameMuted: false });
  // 'asya' is in seat 0, which also shows that the mark doesn't mistake seat 0 for no seat.
  rerender(view(samples.doctor!));
  expect(screen.queryByText('Gece mikrofonun kapalı; gündüz açılır.')).toBeNull();
  within(token('asya')).getByTitle('Dün gece korudun');
});

test('day, vote, and the hunter’s last shot, alive or not', async () => {
  const { rerender } = show('day');
  await userEvent.click(screen.getByRole('button', { name: 'Oylamaya geç 3/8' }));
  rerender(view(samples.vote!));
  expect(token('tuna · 4 oy')).toHaveAttribute('aria-pressed', 'true');
  await userEvent.click(token('asya · 3 oy'));
  await userEvent.click(screen.getByRole('button', { name: 'Pas' }));
  const hunter = samples.hunter!;
  // The hunter can still decide after dying, so the sample is shown with seat 4 dead.
  const dead = hunter.seats.map((seat, index) => seat && { ...seat, alive: index !== 4 && seat.alive });
  rerender(view({ ...hunter, seats: dead }));
  await userEvent.click(screen.getByRole('button', { name: 'Ateş etme' }));
  // With another seat as the hunter, the same dead player is told just to watch.
  rerender(view({ ...hunter, seats: dead, hunter: 0 }));
  screen.getByText('Öldün. Konuşmadan izle; roller oyun sonunda açılır.');
  expect(sent()).toEqual([{ op: 'ready' }, { op: 'vote', seat: 0 }, { op: 'skip' }, { op: 'hold_fire' }]);
});

// The patterns run words together, as in 'uzungece', because `textContent` puts no space between
// elements. In the last row the negative lookahead makes sure that a watcher isn't offered another
// round.
test.each([
  ['reveal', {}, /ROLÜN.*Vampir arkadaşların: ece/],
  ['dawn', {}, /uzungece ısırıldıAvcı.*eceavcının okuyla öldüVampir/],
  ['saved', {}, /Bu gece kimse ölmediDoktor birini ölümden döndürdü!/],
  ['verdict', {}, /tunaköy tarafından asıldıRolü gizli kaldı.*tuna · 4asya · 3Pas · 1/],
  [
    'verdict',
    { dawn: { deaths: [], saved: false }, verdict: { hanged: null, counts: [{ seat: null, n: 2 }] } },
    /Kimse asılmadıPas · 2/,
  ],
  ['end', { winner: null }, /KÖY KAZANDI.*Kazandın!.*Sen.*Bekleme odası/],
  ['end', { winner: 'vampir' }, /VAMPİRLER KAZANDI.*Kaybettin/],
  ['end', { me: { seat: null } }, /KÖY KAZANDIBütün vampirler yok edildi\.asya(?!.*Yeniden oyna)/],
] as [string, Partial<VampirState>, RegExp][])('what lies over the village: %s %o', (name, more, text) => {
  show(name, more);
  expect(document.querySelector('.told')!.textContent).toMatch(text);
});

test('the role card stays covered, and the log tells the newest first', async () => {
  const { unmount } = show('night');
  await userEvent.click(screen.getByRole('button', { name: 'Rolümü gizle (yayın açıkken)' }));
  // A fresh mount shows that the cover is remembered outside the component.
  unmount();
  show('night');
  expect(document.querySelector('.role-card')).toHaveTextContent(/^RolünGizli$/);
  await userEvent.click(screen.getByRole('button', { name: 'Köy defteri 2 olay' }));
  const lines = [...document.querySelectorAll('.village-log li')].map((line) => line.textContent!.trim());
  expect(lines).toEqual(['1. gün Kimse asılmadı', '1. gün mira gece ısırıldı Gözcü']);
});

test('the lobby tells what will be dealt, and changes one option at a time', async () => {
  const { config } = samples.lobby!;
  // The list of days is changed to include 45, so that both a time in seconds and one in minutes
  // are formatted.
  show('lobby', { config: { ...config, days: [45, 90, 120] } });
  expect(screen.getByRole('group', { name: 'Roller' })).toHaveTextContent(/^VampirDoktorGözcü3 Köylü$/);
  screen.getByRole('button', { name: '45 sn' });
  await userEvent.click(screen.getByRole('button', { name: '1,5 dk' }));
  const jester = screen.getByRole('group', { name: 'Soytarı (7+)' });
  await userEvent.click(within(jester).getByRole('button', { name: 'Var' }));
  // Each operation carries just the option that was changed, not the whole config.
  expect(sent()).toEqual([
    { op: 'config', day: 90 },
    { op: 'config', jester: true },
  ]);
});

// The first sample is mounted silently. 'seer' follows 'night' within the same phase and adds
// nothing, and 'hunter' has no sound, so nine changes of phase give eight sounds.
test('each phase begins with its sound, once', () => {
  const { rerender } = show('reveal');
  for (const name of ['night', 'seer', 'dawn', 'day', 'vote', 'verdict', 'hunter', 'night', 'saved', 'end']) {
    rerender(view(samples[name]!));
  }
  expect(sounds.join(' ')).toBe('vampirNight boom vampirDay vampirBell boom vampirNight vampirDay win');
});
