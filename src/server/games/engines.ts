/** The rules of each game. */
import type { GameKind } from '../../domain/records.ts';
import { amiral } from './amiral.ts';
import { batak } from './batak.ts';
import { blackjack } from './blackjack.ts';
import { ciz } from './ciz.ts';
import { dama } from './dama.ts';
import { emlak } from './emlak.ts';
import { kelime } from './kelime.ts';
import { king } from './king.ts';
import { okey } from './okey.ts';
import { okeyNormal } from './okey-normal.ts';
import { pisti } from './pisti.ts';
import { poker } from './poker.ts';
import { renk } from './renk.ts';
import { satranc } from './satranc.ts';
import { slot } from './slot.ts';
import { tavla } from './tavla.ts';
import { vampir } from './vampir.ts';
import type { Engine } from './engine.ts';

/**
 * The keys are the values of `GameKind`, as a frame names them, so `okey_normal` keeps its
 * underscore although its import is in camel case. `satisfies` makes the type check fail when a
 * kind has no engine or a key is no kind, and still leaves each engine its own type, which the
 * cast below then drops.
 */
const all = {
  amiral,
  batak,
  blackjack,
  ciz,
  dama,
  emlak,
  kelime,
  king,
  okey,
  okey_normal: okeyNormal,
  pisti,
  poker,
  renk,
  satranc,
  slot,
  tavla,
  vampir,
} satisfies Record<GameKind, unknown>;

/** Each knows only its own memory; a table gives it no other. */
export const engines = all as Record<GameKind, unknown> as Record<GameKind, Engine<object>>;
