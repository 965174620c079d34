/** Vampir Köylü: what people see of the table. */
import type { GameMe, GameSeat, GameStateBase } from './common.ts';

export const VAMPIR_WHISPER_MAX = 140;

export type VampirRole = 'vampir' | 'koylu' | 'doktor' | 'gozcu' | 'avci' | 'soytari';
export type VampirTeam = 'koy' | 'vampir' | 'soytari';

export const teamOf = (role: VampirRole): VampirTeam =>
  role === 'vampir' || role === 'soytari' ? role : 'koy';

export type VampirPhase =
  | 'lobby'
  | 'reveal'
  | 'night'
  | 'dawn'
  | 'day'
  | 'vote'
  | 'verdict'
  | 'hunter'
  | 'end';

export type DeathCause = 'bite' | 'hanged' | 'shot';

export interface VampirDeath {
  seat: number;
  cause: DeathCause;
  /** Where the table shows the roles of the dead. */
  role?: VampirRole;
}

export interface VampirLogEntry {
  day: number;
  kind: DeathCause | 'saved' | 'quiet' | 'nohang' | 'noshot';
  seat: number | null;
  role?: VampirRole;
}

/** A vote that hangs nobody. */
export type VampirVote = number | 'skip';

export interface VampirSeat extends GameSeat {
  alive: boolean;
  /** Missing for whoever may not know it. */
  role?: VampirRole;
  vote: VampirVote | null;
  /** For the vote, during the day. */
  ready: boolean;
}

interface VampirMe extends GameMe {
  role?: VampirRole;
  /** Tonight's choice. */
  pick?: number | null;
  ready?: boolean;
  /** Whom I may choose now. */
  targets?: number[];
  /** Vampires: what they have chosen tonight, and what they have told each other. */
  vamp_picks?: { from: number; to: number }[];
  whispers?: { id: number; seat: number; text: string }[];
  /** The seer: whom they have looked at. */
  seen?: { seat: number; vampir: boolean }[];
  /** The doctor: whom they protected last night. */
  last_protect?: number | null;
}

export interface VampirConfig {
  /** Seconds. */
  day: number;
  reveal: boolean;
  jester: boolean;
  night_mute: boolean;
}

export interface VampirState extends GameStateBase<VampirSeat, VampirMe> {
  phase: VampirPhase;
  /** The phase's full length; 0 without one. */
  phase_ms: number;
  day: number;
  min_players: number;
  /** What is dealt to so many players. */
  composition: VampirRole[];
  config: VampirConfig & { days: readonly number[] };
  /** How many have to choose yet tonight. */
  pending_night: number;
  /** What the village hears in the morning; whom it has hanged while its verdict stands. */
  dawn: { deaths: VampirDeath[]; saved: boolean };
  verdict: { hanged: number | null; counts: { seat: number | null; n: number }[] } | null;
  /** Who fires a last shot now. */
  hunter: number | null;
  winner: VampirTeam | null;
  log: VampirLogEntry[];
}
