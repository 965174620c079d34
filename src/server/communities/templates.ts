/*
 * Sets out the categories, channels and roles a new server starts with, and translates their names
 * for people who use English. The templates hold the Turkish names alone, and these same strings
 * are the keys of the English table, so a name changed in one place must be changed in the other
 * too. A caller first gets a translating function for one user, then passes each name through it.
 */
import { EVERYONE_PERMISSIONS, PERMISSIONS as P } from '../../domain/permissions.ts';
import type { Bits, ChannelKind, Id, ServerTemplate } from '../../domain/records.ts';
import type { Korva } from '../core/korva.ts';

/**
 * Each channel is a pair, such as ['text', 'genel']. The type shuts out 'forum_post', so no
 * template can start with one. Roles may be left out, as friends and blank do.
 */
interface Template {
  categories: { name: string; channels: [kind: Exclude<ChannelKind, 'forum_post'>, name: string][] }[];
  roles?: { name: string; color: string; permissions: Bits }[];
}

/** The names below, and that of the first community, for people who use Korva in English. */
const ENGLISH_NAMES: Readonly<Record<string, string>> = {
  'Bizim Mekân': 'Our Place',
  Sohbet: 'Chat',
  genel: 'general',
  medya: 'media',
  'Ses kanalları': 'Voice channels',
  'Oturma Odası': 'Living Room',
  Oyun: 'Games',
  Müzik: 'Music',
  duyurular: 'announcements',
  klipler: 'clips',
  Takımlar: 'Teams',
  Lobi: 'Lobby',
  'Takım 1': 'Team 1',
  'Takım 2': 'Team 2',
  Kaptan: 'Captain',
  Bilgi: 'Information',
  'hoş-geldin': 'welcome',
  kurallar: 'rules',
  Topluluk: 'Community',
  yardım: 'help',
  'Sohbet Odası': 'Chat Room',
  Moderatör: 'Moderator',
  'Metin kanalları': 'Text channels',
  Genel: 'General',
};

/** Gives these names in the language of whoever gets what is named. */
export function namesFor({ db }: Korva, userId: Id): (name: string) => string {
  // The language is read once, here, and the returned function keeps the answer for every name it
  // is given. An unknown user finds no row and gets the names as they are written.
  const isEnglish = db.get("SELECT 1 FROM users WHERE id = ? AND lang = 'en'", userId);
  // Capitals count: 'genel' becomes 'general', but 'Genel' becomes 'General'. A name without an
  // entry, such as 'Kamp', comes back unchanged.
  return (name) => (isEnglish ? (ENGLISH_NAMES[name] ?? name) : name);
}

/** What a new server starts with. The first text channel tells who joined. */
export const templates: Record<ServerTemplate, Template> = {
  friends: {
    categories: [
      {
        name: 'Sohbet',
        channels: [
          ['text', 'genel'],
          ['text', 'medya'],
        ],
      },
      {
        name: 'Ses kanalları',
        channels: [
          ['voice', 'Oturma Odası'],
          ['voice', 'Oyun'],
          ['voice', 'Müzik'],
        ],
      },
    ],
  },
  gaming: {
    categories: [
      {
        name: 'Sohbet',
        channels: [
          ['text', 'genel'],
          ['announcement', 'duyurular'],
          ['text', 'klipler'],
        ],
      },
      {
        name: 'Takımlar',
        channels: [
          ['voice', 'Lobi'],
          ['voice', 'Takım 1'],
          ['voice', 'Takım 2'],
        ],
      },
    ],
    roles: [
      {
        name: 'Kaptan',
        color: '#F5B83D',
        permissions: EVERYONE_PERMISSIONS | P.MOVE_MEMBERS | P.MANAGE_EVENTS,
      },
    ],
  },
  community: {
    categories: [
      {
        name: 'Bilgi',
        channels: [
          ['text', 'hoş-geldin'],
          ['announcement', 'kurallar'],
        ],
      },
      {
        name: 'Topluluk',
        channels: [
          ['text', 'genel'],
          ['forum', 'yardım'],
          ['voice', 'Sohbet Odası'],
        ],
      },
    ],
    roles: [
      {
        name: 'Moderatör',
        color: '#4DA3FF',
        permissions:
          EVERYONE_PERMISSIONS | P.MANAGE_MESSAGES | P.KICK_MEMBERS | P.MODERATE_MEMBERS | P.MUTE_MEMBERS,
      },
    ],
  },
  blank: {
    categories: [
      { name: 'Metin kanalları', channels: [['text', 'genel']] },
      { name: 'Ses kanalları', channels: [['voice', 'Genel']] },
    ],
  },
};
