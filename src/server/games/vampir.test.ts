/*
 * Plays vampir at tables whose clock moves only when a test acts or lets time pass. Most tests
 * start from `firstNight`, which replaces the dealt roles with chosen ones, and go on with its
 * `night` and `vote`, which each run the table until the phase is over. What is checked is mostly
 * the state as a certain person or a spectator gets it, since hiding roles is half of the rules.
 * The last test lets computers play games of many sizes to their end.
 */
import { expect, test } from 'vitest';
import type { VampirConfig, VampirRole } from '../../domain/games/vampir.ts';
import { openTable } from './testing.ts';
import { vampir } from './vampir.ts';

/**
 * The index is the seat, because people sit down in this order: 'ali' has seat 0 and 'hale' seat
 * 7. 'seyirci' is not among them and so watches without a seat.
 */
const PEOPLE = ['ali', 'bora', 'can', 'deniz', 'ece', 'fuat', 'gül', 'hale'];

/** The first night of a game of people with these roles. */
function firstNight(roles: VampirRole[], config: Partial<VampirConfig> = {}) {
  const all = openTable('vampir', vampir);
  const people = PEOPLE.slice(0, roles.length);
  all.sit(...people);
  for (const [name, value] of Object.entries(config)) all.act('ali', 'config', { [name]: value });
  all.act('ali', 'start');
  // The cards have been dealt by `start`, so the roles are overwritten while they are still being
  // revealed and nobody has acted on them. This also allows a mix that the settings would not
  // deal, such as a jester without the `jester` option.
  roles.forEach((role, seat) => (all.table.game.players[seat]!.role = role));
  // The reveal lasts ten seconds and gets no extra time, so this stops just where the night
  // begins.
  all.pass(10);
  /** These choose; the night ends. */
  const night = (picks: Record<string, number>) => {
    for (const [name, seat] of Object.entries(picks)) all.act(name, 'pick', { seat });
    // The next phase is 'dawn', or 'hunter' when the hunter was bitten. With choices missing, the
    // night runs to its full length first.
    all.playUntil(() => all.table.phase !== 'night');
  };
  /** From the morning to the verdict. */
  const vote = (votes: Record<string, number | 'skip'>) => {
    // Nobody is ready here, so the dawn and the whole day pass before the vote opens.
    all.playUntil(() => all.table.phase === 'vote');
    for (const [name, seat] of Object.entries(votes)) {
      if (seat === 'skip') all.act(name, 'skip');
      else all.act(name, 'vote', { seat });
    }
    all.playUntil(() => all.table.phase !== 'vote');
  };
  return { ...all, night, vote };
}

/**
 * By seat: ali and bora are vampires, can is the doctor, deniz the seer, ece the hunter, fuat and
 * gül are villagers.
 */
const SEVEN: VampirRole[] = ['vampir', 'vampir', 'doktor', 'gozcu', 'avci', 'koylu', 'koylu'];
/**
 * Without a hunter or a second vampire: ali is the vampire, bora the doctor, can the seer.
 */
const FIVE: VampirRole[] = ['vampir', 'doktor', 'gozcu', 'koylu', 'koylu'];

test.each([
  [3, false, 'vampir doktor gozcu koylu koylu'],
  [6, true, 'vampir doktor gozcu koylu koylu koylu'],
  [7, false, 'vampir vampir doktor gozcu avci koylu koylu'],
  [8, true, 'vampir vampir doktor gozcu avci soytari koylu koylu'],
])('what %i players get', (count, jester, roles) => {
  const { sit, act, see } = openTable('vampir', vampir);
  sit(...PEOPLE.slice(0, count));
  if (jester) act('ali', 'config', { jester });
  // With three people the lobby already shows the roles for five, though starting is refused. With
  // six the jester option changes nothing, as special roles beyond the first three begin at seven.
  expect(see().composition.join(' ')).toBe(roles);
  if (count < 5) expect(() => act('ali', 'start')).toThrow('En az beş oyuncu gerekiyor.');
});

test('everybody sees their own role, vampires see each other, and nobody else learns anything', () => {
  const { act, see } = firstNight([...SEVEN, 'soytari']);
  act('ali', 'whisper', { text: ' Ece’yi alalım ' });
  act('ali', 'pick', { seat: 4 });
  const rolesFor = (name: string) => see(name).seats.flatMap((seat, place) => (seat?.role ? place : []));
  // One list for each viewer: the two vampires see seats 0 and 1, the others just themselves, and
  // the spectator at the end nothing.
  expect([...PEOPLE, 'seyirci'].map(rolesFor)).toEqual([[0, 1], [0, 1], [2], [3], [4], [5], [6], [7], []]);
  expect(see('bora').me).toMatchObject({
    vamp_picks: [{ from: 0, to: 4 }],
    whispers: [{ id: 1, seat: 0, text: 'Ece’yi alalım' }],
  });
  for (const name of [...PEOPLE.slice(2), 'seyirci']) {
    // The pattern wants a digit after "pick", because people's own state may well hold an empty
    // pick.
    expect(JSON.stringify(see(name))).not.toMatch(/whispers|vamp_picks|alalım|"pick":\d/);
  }
  expect(() => act('can', 'whisper', { text: 'Kim o?' })).toThrow('Bunu şimdi yapamazsın.');
});

test('the bite, the doctor and the seer', () => {
  const { act, see, night, pass, playUntil, table } = firstNight(SEVEN);
  // On a tie the last choice holds.
  act('bora', 'pick', { seat: 6 });
  expect(() => act('ali', 'pick', { seat: 1 })).toThrow('Geçersiz hedef.');
  // Bora has named seat 6 and ali now names 5, one vote each; ali was last, so 5 falls. The doctor
  // protects their own seat 2, which does not help.
  night({ ali: 5, can: 2, deniz: 0 });
  expect(see()).toMatchObject({ phase: 'dawn', dawn: { saved: false } });
  expect(see().dawn.deaths).toEqual([{ seat: 5, cause: 'bite', role: 'koylu' }]);
  expect(see('deniz').me.seen).toEqual([{ seat: 0, vampir: true }]);
  expect(see('fuat').seats[0]).not.toHaveProperty('role');
  // In the morning the move is refused for its phase. Seven seconds later the day has come, and
  // the same move is refused because fuat is dead, hence the other message.
  expect(() => act('fuat', 'ready')).toThrow('Sıra sende değil.');
  pass(7);
  expect(() => act('fuat', 'ready')).toThrow('Bunu şimdi yapamazsın.');

  playUntil(() => table.phase === 'night');
  expect(see().day).toBe(2);
  // The doctor has protected themself; the seer looks at nobody twice, and once a night.
  expect(see('can').me).toMatchObject({ last_protect: 2, targets: [0, 1, 3, 4, 6] });
  expect(see('deniz').me.targets).toEqual([1, 2, 4, 6]);
  act('deniz', 'pick', { seat: 1 });
  expect(() => act('deniz', 'pick', { seat: 2 })).toThrow('Bunu şimdi yapamazsın.');
  night({ ali: 6, can: 6 });
  expect(see()).toMatchObject({ dawn: { deaths: [], saved: true }, log: { length: 3 } });
  expect(see().log.map(({ kind }) => kind)).toEqual(['bite', 'nohang', 'saved']);
  playUntil(() => table.phase === 'night');
  // In the third night seat 6 is missing as the last one protected, and seat 2 because the doctor
  // may protect themself once in a game.
  expect(see('can').me.targets).toEqual([0, 1, 3, 4]);
});

test.each([
  ['most votes', [4, 4, 4, 1, 'skip'], 4],
  ['a tie', [2, 2, 4, 4, 'skip'], null],
  ['as many passes', [2, 2, 'skip', 'skip', 4], null],
  ['only passes', ['skip', 'skip', 'skip', 'skip', 'skip'], null],
  ['one vote against silence', [2], 2],
] as const)('who is hanged by %s', (_, votes, hanged) => {
  const { night, vote, see } = firstNight(FIVE);
  night({});
  // The place in the list is the voter's seat. A list with one entry leaves four people silent,
  // and silence, unlike a pass, does not stand against hanging.
  vote(Object.fromEntries(votes.map((given, seat) => [PEOPLE[seat]!, given])));
  const { verdict, dawn, log } = see();
  expect(verdict!.hanged).toBe(hanged);
  expect(dawn.deaths.map(({ seat }) => seat)).toEqual(hanged === null ? [] : [hanged]);
  expect(log.map(({ kind }) => kind)).toEqual(['quiet', hanged === null ? 'nohang' : 'hanged']);
});

test('a bitten hunter fires before the morning, a hanged one after the verdict', () => {
  const bitten = firstNight(SEVEN);
  bitten.night({ ali: 4 });
  // While the hunter is choosing, the morning's dead are held back; they are told together with
  // the shot afterwards.
  expect(bitten.see()).toMatchObject({ phase: 'hunter', hunter: 4, dawn: { deaths: [] } });
  expect(bitten.see('ece').me.targets).toEqual([0, 1, 2, 3, 5, 6]);
  expect(() => bitten.act('ali', 'hold_fire')).toThrow('Bunu şimdi yapamazsın.');
  bitten.act('ece', 'shoot', { seat: 0 });
  expect(bitten.see().dawn.deaths).toEqual([
    { seat: 4, cause: 'bite', role: 'avci' },
    { seat: 0, cause: 'shot', role: 'vampir' },
  ]);

  const { night, vote, see, pass, act, counted } = firstNight(SEVEN);
  night({ ali: 5 });
  vote({ ali: 4, bora: 4 });
  pass(7);
  // The verdict's seven seconds are over, but the hanged hunter counts as living until the shot is
  // fired or withheld.
  expect(see()).toMatchObject({ phase: 'hunter', verdict: null, seats: { 4: { alive: true } } });
  act('ece', 'shoot', { seat: 6 });
  // Two vampires and two others.
  expect(see()).toMatchObject({ phase: 'end', winner: 'vampir', seats: { 2: { role: 'doktor' } } });
  expect(counted).toEqual([{ kind: 'vampir', played: PEOPLE.slice(0, 7), won: ['ali', 'bora'] }]);
  act('can', 'lobby');
  expect(see('can')).toMatchObject({ phase: 'lobby', me: { seat: 2 } });
  expect(JSON.stringify(see('can').seats)).not.toContain('role');
});

test('a hanged jester wins alone, and nobody knows before the verdict is over', () => {
  const { night, vote, see, pass, counted } = firstNight([...SEVEN, 'soytari'], {
    jester: true,
    reveal: false,
  });
  night({ ali: 5 });
  vote({ ali: 7, bora: 7 });
  // The winner is fixed when the jester is hanged, yet the state must keep it back until the
  // verdict has been shown.
  expect(see()).toMatchObject({ phase: 'verdict', winner: null, dawn: { deaths: [{ seat: 7 }] } });
  expect(JSON.stringify([see().dawn, see().log, see().seats])).not.toContain('role');
  pass(7);
  expect(see()).toMatchObject({ phase: 'end', winner: 'soytari' });
  expect(counted[0]!.won).toEqual(['hale']);
});

test('a night in which all have chosen is short, but not so short that it tells who is left', () => {
  const { act, see, pass } = firstNight(FIVE, { reveal: false });
  act('ali', 'pick', { seat: 3 });
  act('bora', 'pick', { seat: 3 });
  act('can', 'pick', { seat: 0 });
  expect(see()).toMatchObject({ pending_night: 0, phase_ms: 30_000 });
  // Three moves have cost 0.9 seconds, so 29.1 are left. The state must not show an early end
  // although everybody has chosen.
  expect(see().deadline_ms).toBeGreaterThan(29_000);
  pass(7);
  // Seven seconds into the night the end is moved to the tenth second. The clock stands at 7.9
  // now, which leaves 2.1.
  expect(see().deadline_ms).toBeLessThanOrEqual(3000);
  pass(4);
  expect(see().phase).toBe('dawn');
});

test('the village talks until all are ready, and a vote may be changed to the end', () => {
  const { night, see, pass, act } = firstNight(FIVE);
  night({});
  pass(7);
  act('ali', 'ready');
  // Being ready is a switch: the second click takes the first one back, so four others are not
  // enough to open the vote.
  act('ali', 'ready');
  for (const name of PEOPLE.slice(1, 5)) act(name, 'ready');
  expect(see()).toMatchObject({ phase: 'day', seats: { 0: { ready: false }, 1: { ready: true } } });
  act('ali', 'ready');
  expect(see().phase).toBe('vote');
  for (const name of PEOPLE.slice(0, 5)) act(name, 'vote', { seat: 1 });
  pass(2);
  // The last of the five votes left three seconds, and half a second of grace. This change comes
  // after 2.3 seconds and starts the three again; otherwise the vote would be over after the next
  // pause.
  act('ali', 'skip');
  pass(2);
  expect(see()).toMatchObject({ phase: 'vote', seats: { 0: { vote: 'skip' }, 1: { vote: 1 } } });
  pass(2);
  expect(see().verdict!.counts).toEqual([
    { seat: 1, n: 4 },
    { seat: null, n: 1 },
  ]);
});

test('who gets up keeps the seat, a computer plays, and their next move takes it up again', () => {
  const { act, see, pass, table } = firstNight(FIVE);
  act('ali', 'leave');
  pass(1.5);
  // A computer has chosen for ali meanwhile, while the seat still carries their name.
  expect(see('ali')).toMatchObject({
    seats: { 0: { user: 'ali', away: true } },
    me: { pick: expect.any(Number) },
  });
  act('ali', 'whisper', { text: 'Döndüm' });
  expect(see().seats[0]).not.toHaveProperty('away');
  for (const name of PEOPLE.slice(0, 5)) act(name, 'leave');
  expect(see()).toMatchObject({ phase: 'lobby', seats: { 0: null } });
  expect(table.taken).toBe(0);
});

test('a village that everybody has left stands still, and is empty after a while', () => {
  const { see, pass, table } = firstNight(FIVE);
  for (const name of PEOPLE.slice(0, 4)) table.setPresence(name, 'gone');
  pass(60);
  expect(see()).toMatchObject({ seats: { 0: { user: 'ali', away: true } } });
  table.setPresence('ali', 'here');
  expect(see().seats[0]).not.toHaveProperty('away');
  for (const name of PEOPLE.slice(0, 5)) table.setPresence(name, 'gone');
  const { phase, deadline_ms } = see();
  pass(170);
  // `deadline_ms` is the time left, so the same value after 170 seconds shows that the table's
  // time stands still. Before 190 seconds the seats are given up.
  expect(see()).toMatchObject({ phase, deadline_ms });
  pass(20);
  expect([see().phase, table.taken]).toEqual(['lobby', 0]);
});

test('whoever has left for good stands in the result, and has no part in the next game', () => {
  const { act, pass, see, table, vote } = firstNight([
    'vampir',
    'doktor',
    'gozcu',
    ...Array(5).fill('koylu'),
  ]);
  for (const name of ['fuat', 'gül']) act(name, 'leave');
  table.setPresence('hale', 'gone');
  pass(1);
  // Fuat, who had left, votes here and thereby takes the seat back; gül and hale stay away and
  // lose theirs at the next start.
  vote(Object.fromEntries(PEOPLE.slice(1, 6).map((name) => [name, 0])));
  pass(200);
  const seated = () => see().seats.flatMap((seat) => seat?.user ?? []);
  expect([see().phase, seated()]).toEqual(['end', PEOPLE]);
  act('ali', 'start');
  // One of them had come back to vote.
  expect([see().phase, seated()]).toEqual(['reveal', PEOPLE.slice(0, 6)]);
});

test('a computer’s seat can be taken over while it lives, and a sleeping village ends in the lobby', () => {
  const { sit, fill, act, see, table, playUntil } = openTable('vampir', vampir);
  sit(...PEOPLE.slice(0, 4));
  fill('normal', 6);
  act('ali', 'start');
  // Computers have seats 4 and 5. With 4 dead, the living one in 5 is the only seat to take over,
  // so hale gets it and gül is turned away.
  table.game.players[4]!.alive = false;
  act('hale', 'sit');
  expect(see('hale').me).toMatchObject({ seat: 5, role: table.game.players[5]!.role });
  expect(() => act('gül', 'sit')).toThrow('Oyun sürüyor; bitince oturabilirsin.');
  // No computer is left alive and no person moves, so after the first verdict the game stops
  // without a winner, and people keep their seats.
  playUntil(() => table.isLobby);
  expect(see()).toMatchObject({ day: 1, seats: { 5: { user: 'hale' } } });
});

test('computers play to an end, and no state tells a spectator a living role', () => {
  for (let seed = 1; seed <= 32; seed++) {
    const all = openTable('vampir', vampir, {
      seed,
      seen(table) {
        // At the end all roles are shown, so the checks hold just until then.
        if (table.isOver) return;
        const { seats, log } = all.see();
        expect(seats.filter((seat) => seat?.role && seat.alive)).toEqual([]);
        if (!all.see().config.reveal) expect(JSON.stringify([seats, log])).not.toContain('role');
      },
    });
    all.sit('ayse');
    all.act('ayse', 'config', { jester: seed % 2 === 0 });
    all.act('ayse', 'config', { reveal: seed % 3 > 0 });
    // From five seats up to twelve, since `seed % 8` runs from 0 to 7. Ayse's own seat is counted
    // in.
    all.fill(seed % 2 ? 'normal' : 'easy', 5 + (seed % 8));
    // Marks ayse's seat as played by a computer too, after the settings have been made in her
    // name.
    all.table.seats[0]!.bot = 'normal';
    all.playGame();
    expect(all.see().winner).not.toBeNull();
  }
});
