/** The English form of what the game side says. It is loaded with it. */
import { games } from '../games.ts';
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
import { trick } from './trick.ts';
import { vampir } from './vampir.ts';

/**
 * All games share this one flat table, so if two spreads hold the same key, the later one silently
 * wins. Case counts: `Dama` gives "Turkish Draughts", but `dama` gives "king". A prefix separates
 * equal wording: `renk|Renk seç` is "Wild", plain `Renk seç` is "Choose a colour".
 */
export const gameTexts = {
  ...games,
  ...amiral,
  ...batak,
  ...blackjack,
  ...ciz,
  ...dama,
  ...emlak,
  ...kelime,
  ...king,
  ...okey,
  ...okeyNormal,
  ...pisti,
  ...poker,
  ...renk,
  ...satranc,
  ...slot,
  ...tavla,
  ...trick,
  ...vampir,
};
