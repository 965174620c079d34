/** What tests of a server's settings share: me in somebody else's server, with one role above another. */
import { render, screen, within } from '@testing-library/react';
import { vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { as, serverUrl, signUp } from '../../../../tests/pages.ts';
import type { Invite, Role, Server, Session } from '../../../domain/records.ts';
import { apiConfig, type RoleFields } from '../../core/api/index.ts';
import { loadWhatIsNeededSoon } from '../../core/load-soon.ts';
import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { ConfirmDialogHost, ToastHost } from '../../shell/kit/index.ts';
import '../../shell/theme/theme.css';
import { ServerSettingsScreen } from './ServerSettingsScreen.tsx';

await loadWhatIsNeededSoon();

export interface Managed {
  serverId: string;
  me: Session;
  owner: Session;
  /** The role that I have, and the one below it. */
  mine: Role;
  lower: Role;
  /** A request of the owner. */
  order: (words: string, body?: object) => Promise<unknown>;
}

/** Signs in as somebody who has only these rights. */
export async function signInAsManager(permissions: number, lower: RoleFields = {}): Promise<Managed> {
  await page.viewport(1280, 900);
  apiConfig.baseUrl = serverUrl;
  const [owner, me] = [await signUp('sahip'), await signUp('yonetici')];
  const order = (words: string, body?: object) => as(owner.token, words, body);
  const { id } = (await order('POST /api/servers', { name: 'Kulüp', template: 'blank' })) as Server;
  const { code } = (await order(`POST /api/servers/${id}/invites`, {})) as Invite;
  await as(me.token, `POST /api/invites/${code}`);
  await order(`PATCH /api/roles/${id}`, { permissions: 0 });
  const makeRole = async (fields: RoleFields) =>
    (await order(`POST /api/servers/${id}/roles`, fields)) as Role;
  const mine = await makeRole({ name: 'Kaptan', permissions });
  const below = await makeRole({ name: 'Üye', ...lower });
  await order(`PUT /api/servers/${id}/members/${me.user.id}/roles`, { roles: [mine.id] });

  const { signIn, selectServer } = ClientStore.getState();
  await signIn(me.token, me.user);
  await selectServer(id);
  await vi.waitUntil(() => ClientStore.getState().gatewayStatus === 'open');
  return { serverId: id, me, owner, mine, lower: below, order };
}

/** Opens a page of the settings, as somebody who has only these rights. */
export async function manage(tab: string, permissions: number, lower?: RoleFields): Promise<Managed> {
  const managed = await signInAsManager(permissions, lower);
  uiStore.getState().openServerSettings(managed.serverId, tab);
  render(
    <>
      <ServerSettingsScreen />
      <ConfirmDialogHost />
      <ToastHost />
    </>,
  );
  return managed;
}

export const click = async (
  role: 'button' | 'tab' | 'switch' | 'menuitem' | 'menuitemcheckbox' | 'menuitemradio',
  name: string | RegExp,
) => userEvent.click(await screen.findByRole(role, { name }));

/** The pages that are listed. */
export const listedPages = () =>
  within(screen.getByRole('navigation'))
    .getAllByRole('button')
    .map(({ textContent }) => textContent);
