import { useState } from 'react';
import { type AnyGameState, type BotLevel, BOT_PREFIX, isBotId } from '../../../domain/games/common.ts';
import type { Id, User } from '../../../domain/records.ts';
import { ClientStore, findUser, valuesOf } from '../../core/store/index.ts';
import { readLocalText, writeLocalText } from '../../core/stores/local-data.ts';
import { findMember } from '../../core/store/indexes.ts';
import { translate } from '../../core/translate.ts';

export { isBotId };

/** Computers have names of their own, in every language. */
export const BOT_NAMES = [
  'Poyraz',
  'Yonca',
  'Çınar',
  'Defne',
  'Rüzgâr',
  'Nilgün',
  'Tarık',
  'Gülce',
  'Bora',
  'Sedef',
  'Kutay',
  'İpek',
] as const;

interface PlayerInfo {
  /** Nobody for computers, and for people whom this page doesn't know. */
  user: User | undefined;
  name: string;
  bot: boolean;
}

/** Who sits there, by the name that they have in the server whose channel they are in. */
export function usePlayerInfo(userId: Id): PlayerInfo {
  const user = ClientStore(() => findUser(userId));
  const nick = ClientStore(({ voiceStates, details }) => {
    const place = valuesOf(voiceStates).find((state) => state.user_id === userId);
    return findMember(details[place?.server_id ?? '']?.members, userId)?.nick;
  });
  if (isBotId(userId)) return { user: undefined, name: botName(userId), bot: true };
  return { user, name: nick || user?.display_name || '…', bot: false };
}

/** The taken seats from mine on. Spectators look from the first one. */
export function seatsInOrder({ seats, me }: Pick<AnyGameState, 'seats' | 'me'>): number[] {
  const from = me.seat ?? 0;
  return seats.map((_, place) => (from + place) % seats.length).filter((place) => seats[place]);
}

/** A finished game with all who have played it: some get up while the others still read the result. */
export function useFinalState<State extends AnyGameState>(state: State): State {
  const [seats] = useState(state.seats);
  return { ...state, seats };
}

export function botName(userId: Id): string {
  const number = userId.slice(BOT_PREFIX.length);
  return /^\d+$/.test(number) ? BOT_NAMES[Number(number) % BOT_NAMES.length]! : translate('Bilgisayar');
}

const LEVEL_KEY = 'korva.games.botLevel';

/** How well the computers play that I add. */
export function useBotLevel(): [BotLevel, (level: BotLevel) => void] {
  const [level, setLevel] = useState<BotLevel>(() =>
    readLocalText(LEVEL_KEY) === 'easy' ? 'easy' : 'normal',
  );
  const choose = (next: BotLevel) => {
    setLevel(next);
    writeLocalText(LEVEL_KEY, next);
  };
  return [level, choose];
}
