/**
 * The English form of every shown text, one file for each folder of the page. Loaded only in English; the
 * types of its keys are what makes a Turkish text without its English a compile error.
 */
import { access } from './access.ts';
import { account } from './account.ts';
import { achievements } from './achievements.ts';
import { actions } from './actions.ts';
import { announcements } from './announcements.ts';
import { app } from './app.ts';
import { appearance } from './appearance.ts';
import { bots } from './bots.ts';
import { channelSettings } from './channel-settings.ts';
import { channels } from './channels.ts';
import { community } from './community.ts';
import { composer } from './composer.ts';
import { core } from './core.ts';
import { emoji } from './emoji.ts';
import { firstRun } from './first-run.ts';
import { forums } from './forums.ts';
import type { gameTexts } from './games/index.ts';
import { home } from './home.ts';
import { hotkeys } from './hotkeys.ts';
import { inbox } from './inbox.ts';
import { keys } from './keys.ts';
import { kit } from './kit.ts';
import { markdown } from './markdown.ts';
import { members } from './members.ts';
import { messages } from './messages.ts';
import { myBots } from './my-bots.ts';
import { notices } from './notices.ts';
import { notifications } from './notifications.ts';
import { people } from './people.ts';
import { polls } from './polls.ts';
import { profilePage } from './profile-page.ts';
import { profiles } from './profiles.ts';
import { program } from './program.ts';
import { rail } from './rail.ts';
import { rights } from './rights.ts';
import { roles } from './roles.ts';
import { search } from './search.ts';
import { server } from './server.ts';
import { serverGeneral } from './server-general.ts';
import { serverPeople } from './server-people.ts';
import { serverSettings } from './server-settings.ts';
import { settings } from './settings.ts';
import { sharing } from './sharing.ts';
import { shell } from './shell.ts';
import { sound } from './sound.ts';
import { soundboard } from './soundboard.ts';
import { titlebar } from './titlebar.ts';
import { voice } from './voice.ts';

export type Catalog = Readonly<Record<string, string | { readonly one: string; readonly other: string }>>;

const tables = {
  ...inbox,
  ...members,
  ...titlebar,
  ...access,
  ...app,
  ...core,
  ...kit,
  ...sharing,
  ...shell,
  ...server,
  ...rights,
  ...hotkeys,
  ...notices,
  ...notifications,
  ...people,
  ...home,
  ...channels,
  ...channelSettings,
  ...rail,
  ...profiles,
  ...profilePage,
  ...achievements,
  ...messages,
  ...composer,
  ...markdown,
  ...actions,
  ...search,
  ...polls,
  ...announcements,
  ...emoji,
  ...forums,
  ...community,
  ...serverSettings,
  ...serverGeneral,
  ...serverPeople,
  ...bots,
  ...myBots,
  ...roles,
  ...voice,
  ...settings,
  ...account,
  ...program,
  ...keys,
  ...sound,
  ...soundboard,
  ...firstRun,
  ...appearance,
};

export const EN: Catalog = tables;

/** The games bring their own. */
type Key = keyof typeof tables | keyof typeof gameTexts;

/** A Turkish text that has its English form (a text that exists only in contexts is none). */
export type TextKey = Exclude<Key, `${string}|${string}`>;

/** The texts with an entry of their own in a context, by its name. */
type InContext = {
  [K in Key as K extends `${infer C}|${string}` ? C : never]: K extends `${string}|${infer Text}`
    ? Text
    : never;
};

/** The texts that may be asked for in a context: those with an entry of their own, or a general one. */
export type ContextKey<C extends string> = TextKey | (C extends keyof InContext ? InContext[C] : never);
