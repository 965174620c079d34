/*
 * Holds the table of settings pages in display order and derives two things from it: the pages
 * that a set of permissions opens, and the navigation for those pages. openServerPages returns
 * entries of the table itself, and serverNavGroups finds them again by identity, so copied entries
 * would drop out of the list. Page components come through dynamic imports wrapped by
 * lazyWithRetry, which keeps their modules out of this one's static imports. A new page needs only
 * an entry in the table, and the place of that entry decides where it is listed.
 */
import {
  Ban,
  Bot,
  Compass,
  HardDrive,
  History,
  type LucideIcon,
  ScrollText,
  Settings,
  ShieldCheck,
  Smile,
  Ticket,
} from 'lucide-react';
import type { ComponentType } from 'react';
import { hasPermission, PERMISSIONS as P, type ServerPermissions } from '../../../domain/permissions.ts';
import type { Bits } from '../../../domain/records.ts';
import type { TextKey } from '../../catalog/index.ts';
import { lazyWithRetry } from '../../core/lazy.ts';
import { translate } from '../../core/translate.ts';
import { Users } from '../../shell/kit/index.ts';
import type { SettingsNavGroup } from '../../shell/settings-frame/index.ts';
import type { ServerPageProps } from './server-page-props.ts';

interface ServerPage {
  /**
   * Becomes the id of the navigation item, so it has to stay unique across all groups, not just
   * within its own.
   */
  id: string;
  /**
   * A key and not yet text: serverNavGroups translates it each time the navigation is built.
   */
  label: TextKey;
  icon: LucideIcon;
  /** Any of these opens it; without them everybody may. */
  rights?: readonly Bits[];
  /**
   * Rendered with the server and the access to it; a component that wants other props needs a
   * small adapter, as the emoji page has.
   */
  Page: ComponentType<ServerPageProps>;
}

/**
 * Made once at module level so that the component type stays the same. Made inside the page's
 * arrow function, it would be a new type on each render, and React would unmount it and lose its
 * state.
 */
const EmojiManager = lazyWithRetry(
  async () => (await import('../emoji/EmojiManagerSection.tsx')).EmojiManagerSection,
);

/** In the order of the list; the first group has the server's name for its title. */
const GROUPS: readonly { title?: TextKey; pages: readonly ServerPage[] }[] = [
  {
    pages: [
      {
        id: 'general',
        label: 'Genel',
        icon: Settings,
        Page: lazyWithRetry(async () => (await import('./ServerGeneralPage.tsx')).ServerGeneralPage),
      },
      {
        id: 'roles',
        label: 'Roller',
        icon: ShieldCheck,
        rights: [P.MANAGE_ROLES],
        Page: lazyWithRetry(async () => (await import('../roles/RolesPage.tsx')).RolesPage),
      },
      {
        id: 'emojis',
        label: 'Emojiler',
        icon: Smile,
        rights: [P.MANAGE_EMOJIS],
        // The emoji manager takes a server's id and not ServerPageProps, so this passes the id on
        // and leaves the access out.
        Page: ({ server }) => <EmojiManager serverId={server.id} />,
      },
      {
        id: 'rules',
        label: 'Kurallar',
        icon: ScrollText,
        rights: [P.MANAGE_SERVER],
        Page: lazyWithRetry(async () => (await import('../rules/RulesPage.tsx')).RulesPage),
      },
      {
        id: 'storage',
        label: 'Depolama',
        icon: HardDrive,
        rights: [P.MANAGE_SERVER],
        Page: lazyWithRetry(async () => (await import('../storage/StoragePage.tsx')).StoragePage),
      },
    ],
  },
  {
    title: 'Uygulamalar',
    pages: [
      {
        id: 'bots',
        label: 'Botlar',
        icon: Bot,
        rights: [P.MANAGE_SERVER],
        Page: lazyWithRetry(async () => (await import('../bots/ServerBotsPage.tsx')).ServerBotsPage),
      },
      {
        id: 'directory',
        label: 'Botları keşfet',
        icon: Compass,
        rights: [P.MANAGE_SERVER],
        Page: lazyWithRetry(async () => (await import('../bots/BotDirectoryTab.tsx')).BotDirectoryTab),
      },
    ],
  },
  {
    title: 'Kullanıcı yönetimi',
    pages: [
      {
        id: 'members',
        label: 'Üyeler',
        icon: Users,
        rights: [P.MANAGE_ROLES, P.KICK_MEMBERS, P.BAN_MEMBERS, P.MODERATE_MEMBERS],
        Page: lazyWithRetry(async () => (await import('../members/MembersPage.tsx')).MembersPage),
      },
      {
        id: 'invites',
        label: 'Davetler',
        icon: Ticket,
        rights: [P.CREATE_INVITE, P.MANAGE_SERVER],
        Page: lazyWithRetry(async () => (await import('../invites/InvitesPage.tsx')).InvitesPage),
      },
      {
        id: 'bans',
        label: 'Yasaklar',
        icon: Ban,
        rights: [P.BAN_MEMBERS],
        Page: lazyWithRetry(async () => (await import('../bans/BansPage.tsx')).BansPage),
      },
      {
        id: 'audit',
        label: 'Denetim kaydı',
        icon: History,
        rights: [P.VIEW_AUDIT_LOG],
        Page: lazyWithRetry(async () => (await import('../audit-log/AuditLogPage.tsx')).AuditLogPage),
      },
    ],
  },
];

/** The pages that somebody with these rights may open. */
export const openServerPages = (access: ServerPermissions): ServerPage[] =>
  GROUPS.flatMap(({ pages }) => pages).filter(
    ({ rights }) => !rights || rights.some((right) => hasPermission(access, right)),
  );

/**
 * Goes through the table and not through `open`, so the order of the argument doesn't matter. A
 * group left without items is dropped with its title: with only "general" and "invites" open, the
 * result is a group titled with the server's name holding "Genel", and "Kullanıcı yönetimi"
 * holding "Davetler", while "Uygulamalar" disappears.
 */
export const serverNavGroups = (open: readonly ServerPage[], serverName: string): SettingsNavGroup[] =>
  GROUPS.map(({ title, pages }) => ({
    title: title ? translate(title) : serverName,
    items: pages
      .filter((page) => open.includes(page))
      .map(({ id, label, icon: Icon }) => ({
        id,
        label: translate(label),
        icon: <Icon size={18} aria-hidden />,
      })),
  })).filter(({ items }) => items.length);
