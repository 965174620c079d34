import { type CardCode, rankOf, type Rank, type Suit, suitOf } from '../../../../domain/games/cards.ts';

const SUIT_NAMES: Record<Suit, string> = { s: 'maça', h: 'kupa', d: 'karo', c: 'sinek' };
const RANK_NAMES: Partial<Record<Rank, string>> = { A: 'As', T: '10', J: 'Vale', Q: 'Kız', K: 'Papaz' };

/** For screen readers, in Turkish in every language: so the cards are called at the table. */
export const cardName = (code: CardCode): string =>
  code === '?' ? 'Kapalı kart' : `${SUIT_NAMES[suitOf(code)]} ${RANK_NAMES[rankOf(code)] ?? rankOf(code)}`;
