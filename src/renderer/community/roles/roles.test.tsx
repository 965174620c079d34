import { cleanup, screen, within } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { as, signUp, slowDownGateway } from '../../../../tests/pages.ts';
import { PERMISSIONS as P } from '../../../domain/permissions.ts';
import type { Invite, Role, ServerPayload } from '../../../domain/records.ts';
import { leaveChat } from '../../messaging/composer/chat-for-tests.ts';
import { click, manage, type Managed } from '../server-settings/manager-for-tests.tsx';

afterEach(() => {
  cleanup();
  leaveChat();
});

/**
 * Asks the server and not the page, so a test sees what was really stored. The tests count on the
 * highest role coming first.
 */
const storedRoles = async ({ order, serverId }: Managed): Promise<Role[]> =>
  ((await order(`GET /api/servers/${serverId}`)) as ServerPayload).roles!;
/**
 * The tests take it as saved when no element with the role `status` is left.
 */
const isSaved = () => vi.waitFor(() => expect(screen.queryByRole('status')).toBeNull());
/**
 * The name of a row includes its number of holders: `Üye 0` is the role Üye that nobody has.
 * Looking only inside the list keeps other buttons out.
 */
const choose = async (name: string) =>
  userEvent.click(within(await screen.findByRole('list', { name: 'Roller' })).getByRole('button', { name }));
const nameField = () => screen.findByRole<HTMLInputElement>('textbox', { name: 'Rol adı' });

test('a manager gives and takes only rights of their own, in roles below theirs', async () => {
  // The second argument is what the manager may do, the third what the lower role starts with.
  // ADMINISTRATOR is in the lower role but not among the manager's rights.
  const world = await manage('roles', P.MANAGE_ROLES | P.KICK_MEMBERS, {
    permissions: P.ADMINISTRATOR | P.KICK_MEMBERS,
  });
  // The highest role is chosen first, and it is mine.
  await screen.findByText('Bu rol senin en üst rolünle aynı ya da daha üstte; düzenleyemezsin.');
  expect((await nameField()).matches(':disabled')).toBe(true);
  expect(screen.queryByRole('button', { name: 'Rolü sil' })).toBeNull();

  await choose('Üye 0');
  await click('tab', 'İzinler');
  // Only the two rights that the manager has can be switched.
  const open = screen.getAllByRole<HTMLButtonElement>('switch').filter((one) => !one.disabled);
  expect(open.map((one) => one.ariaLabel)).toEqual(['Rolleri yönet', 'Üyeleri at']);
  // Clearing takes KICK_MEMBERS away but leaves ADMINISTRATOR, which the manager lacks. With
  // MANAGE_ROLES switched on afterwards, these two are what must be stored.
  await click('button', 'İzinleri temizle');
  await click('switch', 'Rolleri yönet');
  await click('button', 'Değişiklikleri kaydet');
  await isSaved();
  const { permissions } = (await storedRoles(world)).find(({ id }) => id === world.lower.id)!;
  expect(permissions).toBe(P.ADMINISTRATOR | P.MANAGE_ROLES);
});

test('a right that I lose while I give it is not given, and nothing is left to save', async () => {
  const world = await manage('roles', P.MANAGE_ROLES | P.KICK_MEMBERS);
  await choose('Üye 0');
  await click('tab', 'İzinler');
  await click('switch', 'Üyeleri at');
  // The right goes after the switch was set and before it is saved. The wait below makes sure that
  // the page knows of the loss when the save button is clicked.
  await world.order(`PATCH /api/roles/${world.mine.id}`, { permissions: P.MANAGE_ROLES });
  await vi.waitFor(() =>
    expect(screen.getByRole<HTMLButtonElement>('switch', { name: 'Üyeleri at' }).disabled).toBe(true),
  );
  await click('button', 'Değişiklikleri kaydet');
  await isSaved();
  expect(screen.getByRole('switch', { name: 'Üyeleri at' }).ariaChecked).toBe('false');
  // The role had no rights before, and the one that was lost must not have got in.
  expect((await storedRoles(world)).find(({ id }) => id === world.lower.id)!.permissions).toBe(0);
});

test('an editor follows what others change but for what is changed in it', async () => {
  const world = await manage('roles', P.MANAGE_ROLES | P.KICK_MEMBERS, { permissions: P.KICK_MEMBERS });
  const { order, lower } = world;
  await choose('Üye 0');
  const field = await nameField();
  // Nothing has been typed yet, so the field takes over the new name.
  await order(`PATCH /api/roles/${lower.id}`, { name: 'Tayfa' });
  await vi.waitFor(() => expect(field.value).toBe('Tayfa'));

  // The two blanks in the middle and the one at the end are there on purpose: the field has to
  // keep them as typed until the save.
  await userEvent.fill(field, 'Gece  tayfası ');
  // Changes one field that is edited here and one that isn't: the typed name must stay, while the
  // permissions follow. The new name in the list shows that the change has arrived.
  await order(`PATCH /api/roles/${lower.id}`, { name: 'Mürettebat', permissions: 0 });
  await screen.findByText('Mürettebat');
  expect(field.value).toBe('Gece  tayfası ');
  // Neither another role nor a new one throws it away.
  await click('button', 'Rol oluştur');
  // The guard answers with the warning instead of the menu.
  await screen.findByText('Dikkat — kaydedilmemiş değişikliklerin var!');
  expect(screen.queryByRole('menu')).toBeNull();

  // The server writes names with single blanks.
  await click('button', 'Değişiklikleri kaydet');
  await isSaved();
  expect(field.value).toBe('Gece tayfası');
  // A right that was taken from the role meanwhile doesn't come back with its new name.
  expect((await storedRoles(world)).find(({ id }) => id === lower.id)!.permissions).toBe(0);
});

test('what is typed outlives another order, and can be made anew when somebody deletes the role', async () => {
  const world = await manage('roles', P.MANAGE_ROLES);
  const { order, serverId, me, mine, lower } = world;
  await order(`POST /api/servers/${serverId}/transfer`, { user_id: me.user.id });
  const field = await nameField();
  await vi.waitFor(() => expect(field.disabled).toBe(false));
  await userEvent.fill(field, 'Tayfa');
  // On another page of mine. The first one is edited without having been chosen.
  await as(me.token, `POST /api/roles/${lower.id}/move`, { direction: 'up' });
  // Üye now comes first, but the editor must stay with Kaptan and keep what was typed.
  await vi.waitFor(() => expect(screen.getByRole('list', { name: 'Roller' }).textContent).toMatch(/^Üye/));
  expect((await nameField()).value).toBe('Tayfa');

  // Kaptan goes while its new name `Tayfa` is unsaved. The toast names the role as it was stored.
  await as(me.token, `DELETE /api/roles/${mine.id}`);
  // The search is kept to the toast, because the list has a button with the same words.
  const toast = (await screen.findByText('“Kaptan” rolü silindi')).closest('li')!;
  await userEvent.click(within(toast).getByRole('button', { name: 'Rol oluştur' }));
  await vi.waitFor(async () =>
    expect((await storedRoles(world)).map(({ name }) => name)).toEqual(['Üye', 'Tayfa', '@everyone']),
  );
});

test('where the first role was deleted, the next one stays chosen', async () => {
  const { order, serverId, me } = await manage('roles', P.MANAGE_ROLES);
  await order(`POST /api/servers/${serverId}/transfer`, { user_id: me.user.id });
  await vi.waitFor(async () => expect((await nameField()).disabled).toBe(false));
  // The list still has it when the answer comes.
  await slowDownGateway(me, 300);
  await click('button', 'Rolü sil');
  await userEvent.click(
    within(await screen.findByRole('dialog', { name: /silinsin/ })).getByText('Rolü sil'),
  );
  // Kaptan was the first, so the choice falls to Üye.
  await vi.waitFor(async () => expect((await nameField()).value).toBe('Üye'));
  // Another role is made and raised above Üye. The choice must stay with the role and not with the
  // first place.
  const { id } = (await as(me.token, `POST /api/servers/${serverId}/roles`, { name: 'Yeni' })) as Role;
  await as(me.token, `POST /api/roles/${id}/move`, { direction: 'up' });
  await vi.waitFor(() => expect(screen.getByRole('list', { name: 'Roller' }).textContent).toMatch(/^Yeni/));
  expect((await nameField()).value).toBe('Üye');
});

test('a role is made from a template, coloured by hand, raised as far as one may, copied and deleted', async () => {
  // The template Misafir has VIEW_CHANNEL and CONNECT. The manager lacks CONNECT, so only
  // VIEW_CHANNEL is expected further down.
  const world = await manage('roles', P.MANAGE_ROLES | P.VIEW_CHANNEL);
  await click('button', 'Rol oluştur');
  // Only the beginning is matched, as the entry's description may be part of its name.
  await click('menuitem', /^Misafir/);
  await vi.waitFor(async () => expect((await nameField()).value).toBe('Misafir'));
  // Five digits aren't a colour yet, so nothing in the palette is ticked. The sixth completes
  // `#4DA3FF`, which is recognised in small letters.
  await userEvent.fill(screen.getAllByRole('textbox', { name: 'Özel renk (#RRGGBB)' })[0]!, '4da3f');
  expect(screen.getByRole('radio', { name: '#4DA3FF' }).ariaChecked).toBe('false');
  await userEvent.fill(screen.getAllByRole('textbox', { name: 'Özel renk (#RRGGBB)' })[0]!, '4da3ff');
  expect(screen.getByRole('radio', { name: '#4DA3FF' }).ariaChecked).toBe('true');
  // No second colour is picked by hand; `#FF6FB5` is expected below as the one that comes with the
  // first.
  await click('switch', 'İki renkli ad');
  await click('button', 'Değişiklikleri kaydet');
  await isSaved();

  // Afterwards the arrows for Misafir can stand in two rows, its own and the one that still holds
  // it after the click. That is why the check takes the first of several.
  await click('button', 'Misafir rolünü yükselt');
  // Above it now stands only the role that I have myself.
  await vi.waitFor(() =>
    expect(screen.getAllByRole('button', { name: 'Misafir rolünü yükselt' })[0]!.ariaDisabled).toBe('true'),
  );
  await click('button', 'Rolü kopyala');
  await vi.waitFor(async () => expect((await nameField()).value).toBe('Misafir kopya'));
  const [, guest, , copy] = await storedRoles(world);
  const looks = { color: '#4DA3FF', secondary_color: '#FF6FB5', permissions: P.VIEW_CHANNEL };
  expect([guest, copy]).toMatchObject([
    { name: 'Misafir', ...looks },
    { name: 'Misafir kopya', ...looks },
  ]);

  // The copy was chosen when it was made, so it is the one that gets deleted.
  await click('button', 'Rolü sil');
  await userEvent.click(
    within(await screen.findByRole('dialog', { name: /silinsin/ })).getByText('Rolü sil'),
  );
  await vi.waitFor(() => expect(screen.queryByRole('button', { name: /^Misafir kopya/ })).toBeNull());
});

test('a role rises with each click on the same spot, and one open menu gives it to several people', async () => {
  const world = await manage('roles', P.ADMINISTRATOR);
  const { serverId, order } = world;
  // New roles go to the bottom, which gives Kaptan, Üye, Bir, İki. İki then needs two steps to
  // pass Bir and Üye.
  for (const name of ['Bir', 'İki']) await order(`POST /api/servers/${serverId}/roles`, { name });
  const names = async () => (await storedRoles(world)).map(({ name }) => name);
  let arrow: Element = await screen.findByRole('button', { name: 'İki rolünü yükselt' });
  // The spot is measured once, before the first click. After each move the button is looked up
  // again at this point, as for a pointer that stays where it is, and must still raise İki.
  const { x, y, width, height } = arrow.getBoundingClientRect();
  for (const order of ['Kaptan Üye İki Bir', 'Kaptan İki Üye Bir']) {
    await userEvent.click(arrow);
    await vi.waitFor(async () => expect(await names()).toEqual([...order.split(' '), '@everyone']));
    const shown = screen.getByRole('list', { name: 'Roller' });
    await vi.waitFor(() => expect(shown.textContent).toMatch(new RegExp(order.replaceAll(' ', '.*'))));
    arrow = document.elementFromPoint(x + width / 2, y + height / 2)!.closest('button')!;
  }

  const { code } = (await order(`POST /api/servers/${serverId}/invites`, {})) as Invite;
  // Two people join, so that there is somebody to give the role to.
  for (const name of ['ada', 'bora']) await as((await signUp(name)).token, `POST /api/invites/${code}`);
  await choose('İki 0');
  await click('tab', /^Üyeler/);
  await click('button', 'Üye ekle');
  await click('menuitemcheckbox', /^ada/);
  // The menu has stayed open after the click on ada. Its search has the same label as the one on
  // the page and is the last of them. Capitals must find bora as well, and Enter gives the role to
  // the first match.
  await userEvent.type(screen.getAllByRole('searchbox', { name: 'Üye ara' }).at(-1)!, 'BORA{Enter}');
  // The 2 stands for ada and bora.
  await screen.findByRole('button', { name: 'İki 2' });
});

test('the preview counts what isn’t saved yet', async () => {
  const { order, serverId } = await manage('roles', P.MANAGE_ROLES | P.SEND_MESSAGES | P.SPEAK, {
    permissions: P.SEND_MESSAGES | P.SPEAK,
  });
  await order(`POST /api/servers/${serverId}/channels`, { name: 'haber', kind: 'announcement' });
  const everyone = P.VIEW_CHANNEL | P.CONNECT | P.STREAM;
  await order(`PATCH /api/roles/${serverId}`, { permissions: everyone });
  await choose('Üye 0');
  await click('tab', 'Önizleme');
  // The text of a row runs together without blanks: the name of the channel, then its marks.
  const rows = () =>
    Array.from(document.querySelectorAll('.channel-access'), ({ textContent }) => textContent);
  // In the announcement channel `haber` the right to write isn't enough, so its holder only reads.
  await vi.waitFor(() =>
    expect(rows()).toEqual(['haberYalnızca okur', 'genelYazabilir', 'GenelKonuşabilirYayın açabilir']),
  );
  await click('tab', 'İzinler');
  await click('switch', 'Mesaj gönder');
  await click('switch', 'Konuş');
  await click('tab', 'Önizleme');
  expect(rows()).toEqual(['haberYalnızca okur', 'genelYalnızca okur', 'GenelYalnızca dinlerYayın açabilir']);
});

test('on a phone the role that is chosen from a long list comes into view', async () => {
  const { order, serverId } = await manage('roles', P.MANAGE_ROLES);
  // New roles go to the bottom, so ten more follow after Rol 2 and make the list long.
  for (let n = 1; n <= 12; n++) await order(`POST /api/servers/${serverId}/roles`, { name: `Rol ${n}` });
  await page.viewport(390, 844);
  await choose('Rol 2 0');
  const title = await screen.findByRole('heading', { name: 'Rolü düzenle — Rol 2' });
  // The heading of the editor must end within the upper 600 of the 844 pixels, so it has to come
  // into view without the test scrolling.
  await vi.waitFor(() => expect(title.getBoundingClientRect().bottom).toBeLessThan(600));
});
