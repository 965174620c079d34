/** Vampir Köylü: the rules. */
import {
  type DeathCause,
  teamOf,
  VAMPIR_WHISPER_MAX,
  type VampirConfig,
  type VampirLogEntry,
  type VampirPhase,
  type VampirRole,
  type VampirState,
  type VampirTeam,
  type VampirVote,
} from '../../domain/games/vampir.ts';
import { invalid } from '../core/errors.ts';
import { type Fields, INVALID } from '../core/input.ts';
import { anyOf, type Engine, move, shuffled } from './engine.ts';
import type { Step, Table } from './table.ts';

/**
 * Also sorts the passes in `countOf`: as a number it lies behind the last seat, which is 11.
 */
const SEATS = 12;
/**
 * `rolesFor` fills up to this number as well, so a lobby with fewer people shows what a smallest
 * game would deal.
 */
const LEAST_PLAYERS = 5;
const DAYS = [60, 90, 120, 180] as const;
/** Seconds; the day's are an option. */
const LENGTHS = { reveal: 10, night: 30, dawn: 7, vote: 25, verdict: 7, hunter: 15 } as const;
/** When everybody has chosen: the seer reads the answer, and a vote can still be changed. */
const LAST_SECONDS = 3;
/** A shorter night would tell that nobody with a role is left. */
const SHORTEST_NIGHT = 10;
/** A last click is still on its way when the time is up. */
const GRACE = 0.5;
/**
 * `whisper` drops the oldest ones beyond this.
 */
const WHISPERS_KEPT = 50;

/**
 * What one seat has in a running game. `role` and `alive` last for the whole game; `pick` is
 * emptied when a night ends, `vote` and `ready` after each verdict.
 */
interface Player {
  role: VampirRole;
  alive: boolean;
  pick: number | null;
  /**
   * Null is silence and does not count; 'skip' is a pass, which weighs against hanging like a vote
   * for somebody else.
   */
  vote: VampirVote | null;
  ready: boolean;
}

interface Death {
  seat: number;
  cause: DeathCause;
}

/**
 * All that the table remembers of the game. `config` and `lastWhisper` outlive a game, and the
 * other fields start again with `newGame`.
 */
interface Vampir {
  config: VampirConfig;
  /** By seat; nobody has a role before the first game. */
  players: (Player | null)[];
  /** When the running phase began, when it ends, and its full length, by the table's time in milliseconds. */
  beganAt: number;
  /**
   * This is the end that people are shown. Phases in which they can act really stop `GRACE` later.
   */
  endsAt: number;
  phaseMs: number;
  /**
   * Counts nights, so it is 0 during the reveal and a day has the number of the night before it.
   */
  day: number;
  /** Whom a vampire has named last tonight. */
  lastBite: number | null;
  /**
   * The seat protected in the last night, which the doctor may not choose again at once. A night
   * without a choice sets it to null and frees everybody.
   */
  lastProtected: number | null;
  hasProtectedSelf: boolean;
  seen: { seat: number; vampir: boolean }[];
  /** For the next morning. */
  deaths: Death[];
  isSaved: boolean;
  /**
   * Set from the count of the votes until the verdict phase ends; the view takes the hanged seat
   * from here, not from `deaths`.
   */
  verdict: VampirState['verdict'];
  /** Who has been bitten or hanged, and fires before they fall. */
  hunter: Death | null;
  /**
   * A hanged jester fills this while the verdict still runs, so a value here does not mean that
   * the table has finished.
   */
  winner: VampirTeam | null;
  log: VampirLogEntry[];
  whispers: { id: number; seat: number; text: string }[];
  /** Never begins again while the table stands. */
  lastWhisper: number;
  /** Somebody has done something since the last evening. */
  isAwake: boolean;
}

type VampirTable = Table<Vampir>;

/**
 * A function and not a constant, so that each game gets lists of its own. It leaves out `config`
 * and `lastWhisper`, which `start` must not reset.
 */
const newGame = () => ({
  players: Array.from({ length: SEATS }, () => null),
  beganAt: 0,
  endsAt: 0,
  phaseMs: 0,
  day: 0,
  lastBite: null,
  lastProtected: null,
  hasProtectedSelf: false,
  seen: [],
  deaths: [],
  isSaved: false,
  verdict: null,
  hunter: null,
  winner: null,
  log: [],
  whispers: [],
  isAwake: false,
});

const readSeat = { read: (fields: Fields) => fields.integer('seat') };

/**
 * The phases form a circle: night, dawn, day, vote, verdict, and 'hunter' in between when the
 * hunter falls. `enter` opens each one and sets its timer, `endPhase` closes it when the time is
 * up, and some moves close or shorten it earlier. Who may choose whom comes from `targetsOf` for
 * people and computers alike.
 */
export const vampir: Engine<Vampir, VampirState> = {
  seats: SEATS,
  players: LEAST_PLAYERS,
  endPhase: 'end',
  leaving: getUp,
  // An empty seat and one without a role count as out, too.
  isOut: ({ game }, seat) => !game.players[seat]?.alive,

  create: () => ({
    ...newGame(),
    config: { day: 120, reveal: true, jester: false, night_mute: true },
    lastWhisper: 0,
  }),

  start(table) {
    const { game, players, random } = table;
    Object.assign(game, newGame());
    const roles = shuffled(rolesFor(players.length, game.config.jester), random);
    // `place` is the position among those who play, `seat` their chair: with seats 0, 3 and 5
    // taken, the second role goes to seat 3. Other seats stay null.
    for (const [place, seat] of players.entries()) {
      game.players[seat] = { role: roles[place]!, alive: true, pick: null, vote: null, ready: false };
    }
    enter(table, 'reveal');
  },

  options: {
    day: ({ game }, fields) => void (game.config.day = fields.oneOf('day', DAYS)),
    reveal: ({ game }, fields) => void (game.config.reveal = fields.flag('reveal')),
    jester: ({ game }, fields) => void (game.config.jester = fields.flag('jester')),
    night_mute: ({ game }, fields) => void (game.config.night_mute = fields.flag('night_mute')),
  },

  moves: {
    pick: move({
      ...readSeat,
      phases: ['night'],
      // Vampires and the doctor can change their choice until the night ends. The seer can't,
      // because `targetsOf` gives them nothing after the first.
      make(table: VampirTable, seat, target) {
        requireTarget(table, seat, target);
        const { game } = table;
        const player = game.players[seat]!;
        if (player.pick === target) return false;
        player.pick = target;
        game.isAwake = true;
        if (player.role === 'vampir') game.lastBite = target;
        if (player.role === 'gozcu') {
          // The answer is there at once and not in the morning, which is why this choice has to be
          // final.
          game.seen.push({ seat: target, vampir: game.players[target]!.role === 'vampir' });
        }
        // While the timer from `beginNight` still waits, it does this check itself, so the night
        // never shortens before its time. Afterwards each choice has to check: if the last one
        // comes after 20 seconds, the night ends at 23.
        if (!table.left(endNightSoon)) endNightSoon(table);
      },
    }),

    ready: move({
      phases: ['day'],
      make(table: VampirTable, seat) {
        const player = requireLiving(table, seat);
        player.ready = !player.ready;
        table.game.isAwake = true;
        // The last one to be ready opens the vote immediately, with no seconds left to take it
        // back.
        if (living(table).every((place) => table.game.players[place]!.ready)) enter(table, 'vote');
      },
    }),

    vote: move({
      ...readSeat,
      phases: ['vote'],
      make(table: VampirTable, seat, target) {
        requireTarget(table, seat, target);
        return vote(table, seat, target);
      },
    }),
    skip: move({ phases: ['vote'], make: (table: VampirTable, seat) => vote(table, seat, 'skip') }),

    shoot: move({
      ...readSeat,
      phases: ['hunter'],
      make(table: VampirTable, seat, target) {
        requireTarget(table, seat, target);
        shoot(table, target);
      },
    }),
    hold_fire: move({
      phases: ['hunter'],
      make(table: VampirTable, seat) {
        // There is no target to check here, so the seat is compared directly; `shoot` gets the
        // same protection from `targetsOf`, which is empty for others.
        if (seat !== table.game.hunter!.seat) throw invalid('Bunu şimdi yapamazsın.');
        shoot(table, null);
      },
    }),

    whisper: move({
      read(fields) {
        const text = fields.text('text').trim();
        // Spreading the text counts whole characters, so an emoji outside the basic range is not
        // counted as two units.
        if (!text || [...text].length > VAMPIR_WHISPER_MAX) throw invalid(INVALID);
        return text;
      },
      phases: ['reveal', 'night', 'dawn', 'day', 'vote', 'verdict', 'hunter'],
      make(table: VampirTable, seat, text) {
        if (requireLiving(table, seat).role !== 'vampir') throw invalid('Bunu şimdi yapamazsın.');
        const { game } = table;
        game.isAwake = true;
        // The id goes on from `lastWhisper` and not from the length of the list, which stops
        // growing once old whispers are dropped.
        game.whispers = [...game.whispers, { id: ++game.lastWhisper, seat, text }].slice(-WHISPERS_KEPT);
      },
    }),

    lobby: move({ phases: ['end'], make: (table: VampirTable) => table.toLobby() }),
  },

  // Builds the state for one viewer, whose seat is null for a spectator. Roles are secret, so each
  // part that could name one is left out or stripped here; a new field needs the same care.
  view(table, { seat: viewer }) {
    const { game, phase, now, isPlaying, isOver, taken } = table;
    const { config, players, deaths, hunter, verdict } = game;
    const withRole = (death: Death) => ({
      ...death,
      ...(config.reveal && { role: players[death.seat]!.role }),
    });
    // Null for spectators and in the lobby, where roles of the last game may still be stored but
    // must not be shown.
    const own = viewer === null || table.isLobby ? null : players[viewer]!;
    const isVampire = own?.role === 'vampir';
    // The night's deaths are told at dawn only. While a bitten hunter is choosing, this list is
    // empty, as no verdict stands then either.
    const told =
      phase === 'dawn'
        ? deaths
        : verdict && verdict.hanged !== null
          ? [{ seat: verdict.hanged, cause: 'hanged' as const }]
          : [];
    return {
      phase: phase as VampirPhase,
      phase_ms: isPlaying ? game.phaseMs : 0,
      ...(isPlaying && { deadline_ms: Math.max(0, Math.round(game.endsAt - now)) }),
      day: game.day,
      min_players: LEAST_PLAYERS,
      composition: rolesFor(taken, config.jester),
      config: { ...config, days: DAYS },
      // Without the roles of the dead it would tell them.
      pending_night: config.reveal ? undecided(table).length : 0,
      dawn: { deaths: told.map(withRole), saved: phase === 'dawn' && game.isSaved },
      verdict,
      hunter: phase === 'hunter' ? hunter!.seat : null,
      // Set as soon as the jester hangs.
      winner: isOver ? game.winner : null,
      log: game.log.map(({ role, ...entry }) => ({ ...entry, ...(config.reveal && role && { role }) })),
      seats(index) {
        const player = table.isLobby ? null : players[index];
        if (!player) return { alive: true, vote: null, ready: false };
        const { role, alive, vote: given, ready } = player;
        // A role is known at the end, to its owner, among vampires, and for the dead if roles are
        // revealed. A hunter who has yet to fire is still alive and so stays hidden.
        const isKnown =
          isOver || index === viewer || (isVampire && role === 'vampir') || (!alive && config.reveal);
        return { alive, vote: given, ready, ...(isKnown && { role }) };
      },
      ...(own && {
        me: {
          role: own.role,
          pick: own.pick,
          ready: own.ready,
          targets: targetsOf(table, viewer!),
          ...(isVampire && { vamp_picks: bitesOf(table), whispers: game.whispers }),
          ...(own.role === 'gozcu' && { seen: game.seen }),
          ...(own.role === 'doktor' && { last_protect: game.lastProtected }),
        },
      }),
    };
  },

  // Whom the game waits for in this phase. Phases that merely show something have nobody.
  actors(table) {
    const { game, phase } = table;
    if (phase === 'night') return undecided(table);
    if (phase === 'hunter') return [game.hunter!.seat];
    if (phase === 'day') return living(table).filter((seat) => !game.players[seat]!.ready);
    return phase === 'vote' ? living(table).filter((seat) => game.players[seat]!.vote === null) : [];
  },

  pace({ phase, random }) {
    if (phase === 'day') return 8;
    // Between 3 and 12 seconds, as `random(9001)` gives 0 to 9000.
    if (phase === 'vote') return 3 + random(9001) / 1000;
    // Long enough to read whose shot it is.
    return phase === 'hunter' ? 3 : undefined;
  },

  play(table, seat, level) {
    const { phase, random } = table;
    if (phase === 'day') return { op: 'ready' };
    if (phase === 'vote') return { op: 'vote', seat: suspectOf(table, seat, level === 'normal') };
    // At night `actors` names just those with somebody to choose, so the list is not empty then.
    return { op: phase === 'night' ? 'pick' : 'shoot', seat: anyOf(targetsOf(table, seat), random) };
  },
};

/** What is dealt to so many players. */
function rolesFor(count: number, hasJester: boolean): VampirRole[] {
  const roles: VampirRole[] =
    count < 7
      ? ['vampir', 'doktor', 'gozcu']
      : ['vampir', 'vampir', 'doktor', 'gozcu', 'avci', ...(hasJester ? (['soytari'] as const) : [])];
  // Eight with a jester have six special roles and two villagers; seven without one have five and
  // two.
  while (roles.length < Math.max(LEAST_PLAYERS, count)) roles.push('koylu');
  return roles;
}

// Who may do what

const living = ({ game }: VampirTable): number[] =>
  [...game.players.keys()].filter((seat) => game.players[seat]?.alive);

/**
 * The one rule for choices: `requireTarget` checks moves against it, the view offers it, and
 * computers draw from it. An empty list means that this seat has nothing to choose now, and the
 * dead get one in every phase.
 */
function targetsOf(table: VampirTable, seat: number): number[] {
  const { game, phase } = table;
  const player = game.players[seat]!;
  if (!player.alive) return [];
  const all = living(table);
  const others = all.filter((place) => place !== seat);
  if (phase === 'vote') return all;
  if (phase === 'hunter') return game.hunter!.seat === seat ? others : [];
  if (phase !== 'night') return [];
  switch (player.role) {
    case 'vampir':
      return others.filter((place) => game.players[place]!.role !== 'vampir');
    case 'doktor':
      // A doctor who has protected themself drops out for the rest of the game, and last night's
      // choice for one night.
      return (game.hasProtectedSelf ? others : all).filter((place) => place !== game.lastProtected);
    case 'gozcu':
      // Who has the answer can't choose again.
      return player.pick === null
        ? others.filter((place) => !game.seen.some((look) => look.seat === place))
        : [];
    // Villagers, hunter and jester sleep, so `undecided` does not wait for them.
    default:
      return [];
  }
}

/** Who can choose tonight and has not. */
const undecided = (table: VampirTable): number[] =>
  table.phase === 'night'
    ? living(table).filter(
        (seat) => table.game.players[seat]!.pick === null && targetsOf(table, seat).length > 0,
      )
    : [];

function requireLiving({ game }: VampirTable, seat: number): Player {
  const player = game.players[seat]!;
  if (!player.alive) throw invalid('Bunu şimdi yapamazsın.');
  return player;
}

function requireTarget(table: VampirTable, seat: number, target: number): void {
  // Seats end at 11. Without this a number beyond the table would be answered as a wrong choice
  // instead of invalid input.
  if (target >= SEATS) throw invalid(INVALID);
  const targets = targetsOf(table, seat);
  if (!targets.length) throw invalid('Bunu şimdi yapamazsın.');
  if (!targets.includes(target)) throw invalid('Geçersiz hedef.');
}

// Phases

function enter(table: VampirTable, phase: keyof typeof LENGTHS | 'day'): void {
  const { game, now } = table;
  table.phase = phase;
  game.beganAt = now;
  game.phaseMs = 1000 * (phase === 'day' ? game.config.day : LENGTHS[phase]);
  // Outside the night nobody is undecided, so a timer left over from it would cut the next phase
  // down to `LAST_SECONDS`. `beginNight` therefore sets its timer after `enter`.
  table.stop(endNightSoon);
  table.rethink();
  // Has to come last, because `endIn` reckons with the phase, its beginning and its length as set
  // above.
  endIn(table, game.phaseMs / 1000);
}

/** The phase ends after so many seconds, but never later than it would. */
function endIn(table: VampirTable, seconds: number): void {
  const { game, now, phase } = table;
  // If the last choice of a night falls at second 28, the end stays at 30 and does not move to 31.
  game.endsAt = Math.min(game.beganAt + game.phaseMs, now + 1000 * seconds);
  const isOpen = ['night', 'day', 'vote', 'hunter'].includes(phase);
  table.after((game.endsAt - now) / 1000 + (isOpen ? GRACE : 0), endPhase);
}

/**
 * What follows when a phase runs out. For the hunter, letting the time pass is the same as holding
 * fire.
 */
const ENDS: Record<string, Step<Vampir>> = {
  reveal: beginNight,
  night: endNight,
  dawn: beginDay,
  day: (table) => enter(table, 'vote'),
  vote: endVote,
  verdict: endVerdict,
  hunter: (table) => shoot(table, null),
};

function endPhase(table: VampirTable): void {
  ENDS[table.phase]!(table);
}

function beginNight(table: VampirTable): void {
  const { game } = table;
  game.day++;
  game.lastBite = null;
  // Must be false at the start of each round: `endVerdict` reads it to see whether anybody has
  // moved since, and closes the game if not.
  game.isAwake = false;
  enter(table, 'night');
  // The check comes after 7 seconds and leaves 3 more, so the night lasts at least 10.
  table.after(SHORTEST_NIGHT - LAST_SECONDS, endNightSoon);
}

function endNightSoon(table: VampirTable): void {
  if (!undecided(table).length) endIn(table, LAST_SECONDS);
}

const bitesOf = (table: VampirTable): { from: number; to: number }[] =>
  living(table).flatMap((from) => {
    const { role, pick } = table.game.players[from]!;
    return role === 'vampir' && pick !== null ? { from, to: pick } : [];
  });

/**
 * Counts the bites, compares them with the doctor's choice and goes on to the morning, or to the
 * hunter through `fall`. Choices of people who have died do not count, since the living are asked.
 */
function endNight(table: VampirTable): void {
  const { game } = table;
  const counts = countOf(bitesOf(table).map(({ to }) => to));
  const most = counts.filter(({ n }) => n === counts[0]!.n).map(({ seat }) => seat);
  // With one vote each for seats 6 and 5, and 5 named last, 5 is the victim. If the last bite is
  // not among the leaders, the lowest leading seat is; with no bites it stays null.
  const victim = most.includes(game.lastBite!) ? game.lastBite : (most[0] ?? null);
  const doctor = living(table).find((seat) => game.players[seat]!.role === 'doktor');
  // Holds the protected seat and not a yes or no; null when the doctor is dead or has not chosen.
  const isProtected = doctor === undefined ? null : game.players[doctor]!.pick;
  game.lastProtected = isProtected;
  game.hasProtectedSelf ||= doctor !== undefined && isProtected === doctor;
  // Without the first check, a night with neither a bite nor a protection would compare null with
  // null and count as a rescue.
  game.isSaved = victim !== null && victim === isProtected;
  // Only after bites and protection have been read. Empty picks are what makes people undecided in
  // the next night, and what lets the seer look again.
  for (const player of game.players) if (player) player.pick = null;
  if (victim === null || game.isSaved) {
    note(table, game.isSaved ? 'saved' : 'quiet');
    return enter(table, 'dawn');
  }
  fall(table, { seat: victim, cause: 'bite' }, 'dawn');
}

function beginDay(table: VampirTable): void {
  table.game.deaths = [];
  // The winner is looked for after the dawn, so that people see the last deaths before the game
  // ends.
  if (!endIfWon(table)) enter(table, 'day');
}

function vote(table: VampirTable, seat: number, given: VampirVote): void | false {
  const player = requireLiving(table, seat);
  // The same vote again changes nothing, and so can't start the last seconds anew.
  if (player.vote === given) return false;
  player.vote = given;
  table.game.isAwake = true;
  // Runs on every change once all have voted, which gives each change three seconds more, though
  // never beyond the full length of the vote.
  if (living(table).every((place) => table.game.players[place]!.vote !== null)) endIn(table, LAST_SECONDS);
}

function endVote(table: VampirTable): void {
  const { game } = table;
  // Silent people fall out here; passes stay and become the seat null on the next line, so that
  // they are counted like a candidate.
  const votes = living(table).flatMap((seat) => game.players[seat]!.vote ?? []);
  const counts = countOf(votes.map((given) => (given === 'skip' ? null : given)));
  const [first, second] = counts;
  // Nobody is hanged when others, or the passes, have as many votes.
  const hanged = first && first.n > (second?.n ?? 0) ? first.seat : null;
  game.verdict = { hanged, counts };
  if (hanged === null) {
    note(table, 'nohang');
    return enter(table, 'verdict');
  }
  // Has to be noted before the verdict begins. `endIfWon` keeps a winner that is already there, so
  // the jester wins even if the count of vampires would decide otherwise.
  if (game.players[hanged]!.role === 'soytari') game.winner = 'soytari';
  fall(table, { seat: hanged, cause: 'hanged' }, 'verdict');
}

function endVerdict(table: VampirTable): void {
  const { game } = table;
  game.verdict = null;
  for (const player of game.players) if (player) Object.assign(player, { vote: null, ready: false });
  // The hunter comes before the question of who has won, because they are still alive and their
  // shot can change the answer.
  if (game.hunter) return enter(table, 'hunter');
  if (endIfWon(table)) return;
  // Nobody plays any more.
  if (game.isAwake) beginNight(table);
  else table.toLobby();
}

/** Most first; those with as many in the order of their seats, and the passes behind them. */
function countOf<Seat extends number | null>(chosen: Seat[]): { seat: Seat; n: number }[] {
  // Sorting keeps the order of equals, so the second sort leaves ties as the first put them. Votes
  // 2, 2, null, null, 4 give seat 2 with two, the passes with two, then seat 4 with one.
  return [...new Set(chosen)]
    .sort((a, b) => (a ?? SEATS) - (b ?? SEATS))
    .map((seat) => ({ seat, n: chosen.filter((other) => other === seat).length }))
    .sort((a, b) => b.n - a.n);
}

// Deaths

function note(table: VampirTable, kind: VampirLogEntry['kind'], seat: number | null = null): void {
  const { day, players, log } = table.game;
  // The role is written down in any case; `view` takes it out when roles are not revealed.
  log.push({ day, kind, seat, ...(seat !== null && { role: players[seat]!.role }) });
}

/** Who is bitten or hanged dies, but for the hunter, who fires first. */
function fall(table: VampirTable, death: Death, phase: 'dawn' | 'verdict'): void {
  const { game } = table;
  const player = game.players[death.seat]!;
  note(table, death.cause, death.seat);
  const isHunter = player.role === 'avci';
  // The hunter stays alive for now, as `targetsOf` gives the dead nobody to shoot at. `shoot` ends
  // their life.
  if (isHunter) game.hunter = death;
  else player.alive = false;
  if (phase === 'dawn') game.deaths.push(death);
  // A bitten hunter fires before the dawn. A hanged one waits until `endVerdict` has let the
  // verdict be seen.
  enter(table, isHunter && phase === 'dawn' ? 'hunter' : phase);
}

function shoot(table: VampirTable, target: number | null): void {
  const { game } = table;
  const { seat, cause } = game.hunter!;
  game.hunter = null;
  game.players[seat]!.alive = false;
  if (target === null) note(table, 'noshot');
  else {
    game.players[target]!.alive = false;
    game.deaths.push({ seat: target, cause: 'shot' });
    note(table, 'shot', target);
  }
  // After a bite the dawn follows, and `beginDay` looks for a winner later. After a hanging the
  // verdict has been shown, so it is decided here, or the next night begins.
  if (cause === 'bite') enter(table, 'dawn');
  else if (!endIfWon(table)) beginNight(table);
}

function endIfWon(table: VampirTable): boolean {
  const { game } = table;
  const all = living(table);
  const vampires = all.filter((seat) => game.players[seat]!.role === 'vampir').length;
  // Asked first, since with nobody left alive the comparison below would hold as well and give the
  // game to the vampires.
  if (!vampires) game.winner ??= 'koy';
  else if (2 * vampires >= all.length) game.winner ??= 'vampir';
  // Two vampires among four living have won; among five they have not, and the game goes on.
  if (!game.winner) return false;
  // Goes through everybody who plays, so the dead win with their team.
  table.finish(table.players.filter((seat) => teamOf(game.players[seat]!.role) === game.winner));
  return true;
}

/** In the middle of a game the seat keeps its name, and a computer plays for whoever isn't there. */
function getUp(table: VampirTable, place: number): void {
  const seat = table.seats[place]!;
  seat.standIn ??= 'left';
  seat.hasLeft = true;
  // Computers' own seats don't count: when the last person has left, the people's seats are all
  // freed at once.
  const people = table.players.filter((other) => !table.seats[other]!.bot);
  if (people.every((other) => table.seats[other]!.hasLeft)) for (const other of people) table.free(other);
}

/** Whom a computer votes for: a vampire that it has seen, half of the time whoever leads, else anybody. */
function suspectOf(table: VampirTable, seat: number, isGood: boolean): number {
  const { game, random } = table;
  const { role } = game.players[seat]!;
  const others = living(table).filter(
    (place) => place !== seat && !(role === 'vampir' && game.players[place]!.role === 'vampir'),
  );
  if (!isGood) return anyOf(others, random);
  // Only seers have something to look up, and a vampire they have seen is of use just while it
  // lives.
  const seen = role === 'gozcu' && game.seen.find((look) => look.vampir && others.includes(look.seat));
  if (seen) return seen.seat;
  const votes = living(table).flatMap((place) => game.players[place]!.vote ?? []);
  const leader = countOf(votes.filter((given) => given !== 'skip'))[0]?.seat;
  // The leader may be the voter or, for a vampire, a fellow; then, and when `random(2)` gives 0,
  // the choice is free among the others.
  return leader !== undefined && others.includes(leader) && random(2) ? leader : anyOf(others, random);
}
