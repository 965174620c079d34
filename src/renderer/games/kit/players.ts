import { useState } from 'react';
import { type AnyGameState, type BotLevel, BOT_PREFIX, isBotId } from '../../../domain/games/common.ts';
import type { Id, User } from '../../../domain/records.ts';
import { say } from '../../core/say.ts';
import { ClientStore, displayNameIn, findUser } from '../../core/store/index.ts';
import { readLocalText, writeLocalText } from '../../core/stores/local-data.ts';
import { findMember } from '../../core/store/indexes.ts';
import { translate } from '../../core/translate.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';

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

/** Somebody at the table of my voice channel, or in its server, by the name that they have there. */
export function usePlayerInfo(userId: Id): PlayerInfo {
  const user = ClientStore(() => findUser(userId));
  const serverId = voiceSessionStore((session) => session.serverId);
  const nick = ClientStore(({ details }) => findMember(details[serverId ?? '']?.members, userId)?.nick);
  if (isBotId(userId)) return { user: undefined, name: botName(userId), bot: true };
  return { user, name: nick || user?.display_name || '…', bot: false };
}

/** Tells screen readers what somebody at the table has done. */
export function sayPlay({ seats }: Pick<AnyGameState, 'seats'>, seat: number, what: string): void {
  const id = seats[seat]?.user;
  const user = id && findUser(id);
  const name =
    id && isBotId(id) ? botName(id) : user && displayNameIn(voiceSessionStore.getState().serverId, user);
  if (name) say(`${name}: ${what}`);
}

/** The taken seats from mine on. Spectators look from the first one. */
export function seatsInOrder({ seats, me }: Pick<AnyGameState, 'seats' | 'me'>): number[] {
  const from = me.seat ?? 0;
  return seats.map((_, place) => (from + place) % seats.length).filter((place) => seats[place]);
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
