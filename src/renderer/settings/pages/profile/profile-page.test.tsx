import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { as, makeTrouble, serverUrl, signUp, slowDownGateway } from '../../../../../tests/pages.ts';
import type { Member, Server, Session, User, UserProfile } from '../../../../domain/records.ts';
import { apiConfig, restApi } from '../../../core/api/index.ts';
import { ClientStore } from '../../../core/store/index.ts';
import { openServerProfileDialog } from '../../../core/stores/index.ts';
import { ToastHost } from '../../../shell/kit/index.ts';
import '../../../shell/theme/theme.css';
import { ProfileModalHost } from '../../index.ts';
import { uploadAvatar } from '../../profile/picture-uploads.ts';
import { ProfilePage } from './ProfilePage.tsx';

apiConfig.baseUrl = serverUrl;

const until = (check: () => unknown) => vi.waitFor(check);
const field = (name: string) => screen.getByLabelText<HTMLInputElement>(name);
const button = (name: string) => screen.getByRole<HTMLButtonElement>('button', { name });
const ask = <Answer,>(words: string, body?: object) => as(me.token, words, body) as Promise<Answer>;
const storedProfile = () => ask<UserProfile>(`GET /api/users/${me.user.id}/profile`);
let me: Session;

beforeEach(async () => {
  me = await signUp('deniz');
  await ask('PATCH /api/me', { bio: 'eski', pronouns: 'o' });
  await ClientStore.getState().signIn(me.token, me.user);
});

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
  ClientStore.getState().signOut();
});

test('what is typed while the profile loads or is saved stays, and is still to be saved', async () => {
  const loading = await makeTrouble(me, { on: `GET /api/users/${me.user.id}/profile`, hold: true });
  render(<ProfilePage />);
  await userEvent.fill(field('Hakkımda'), 'yeni');
  await loading.end();
  await until(() => expect(field('Zamirler').value).toBe('o'));
  expect(field('Hakkımda').value).toBe('yeni');

  // The news of it comes when there is more in the field.
  await slowDownGateway(me, 300);
  const saving = await makeTrouble(me, { on: 'PATCH /api/me', hold: true });
  await userEvent.fill(field('Görünen ad'), 'Deniz');
  await userEvent.click(button('Değişiklikleri kaydet'));
  await saving.met();
  await userEvent.fill(field('Görünen ad'), 'Deniz Kaptan');
  await until(() => expect(ClientStore.getState().me?.display_name).toBe('Deniz'));
  await saving.end();
  await until(() => expect(button('Değişiklikleri kaydet').disabled).toBe(false));
  expect([field('Görünen ad').value, field('Hakkımda').value]).toEqual(['Deniz Kaptan', 'yeni']);
  expect(await storedProfile()).toMatchObject({
    bio: 'yeni',
    pronouns: 'o',
    user: { display_name: 'Deniz' },
  });
  await userEvent.click(button('Sıfırla'));
  expect(field('Görünen ad').value).toBe('Deniz');
  expect(screen.queryByRole('status')).toBeNull();
});

test('a new name from another device takes the place of mine, and of nothing else', async () => {
  render(<ProfilePage />);
  await until(() => expect(field('Hakkımda').value).toBe('eski'));
  await userEvent.fill(field('Görünen ad'), 'Yarım');
  await userEvent.fill(field('Hakkımda'), 'yarım');
  await ask('PATCH /api/me', { display_name: 'Başka' });
  await until(() => expect(field('Görünen ad').value).toBe('Başka'));
  expect(field('Hakkımda').value).toBe('yarım');
});

test('whoever gets another tag with a name is told', async () => {
  const other = await signUp('ece');
  await as(other.token, 'PATCH /api/me', { display_name: 'Kaptan', tag: me.user.tag });
  render(
    <>
      <ProfilePage />
      <ToastHost />
    </>,
  );
  await userEvent.fill(field('Görünen ad'), 'Kaptan');
  await userEvent.click(button('Değişiklikleri kaydet'));
  await screen.findByText(/^Etiketin #\d{4} oldu$/);
});

test('a refusal stands at the name and at the button, and what was typed stays', async () => {
  await makeTrouble(me, { on: 'PATCH /api/me', status: 500 });
  render(<ProfilePage />);
  await userEvent.fill(field('Görünen ad'), 'Deniz');
  await userEvent.click(button('Değişiklikleri kaydet'));
  const { textContent: reason } = await screen.findByRole('alert');
  expect(screen.getByRole('status').textContent).toContain(reason);
  expect(field('Görünen ad').value).toBe('Deniz');
  await userEvent.fill(field('Görünen ad'), '  ');
  expect(button('Değişiklikleri kaydet').disabled).toBe(true);
});

async function drawPicture(width: number, height: number): Promise<{ canvas: OffscreenCanvas; file: File }> {
  const canvas = new OffscreenCanvas(width, height);
  canvas.getContext('2d')!.fillRect(0, 0, width, height);
  return { canvas, file: new File([await canvas.convertToBlob()], 'a.png', { type: 'image/png' }) };
}

test('a picture is fitted, uploaded, and mine once I save; anything else is refused', async () => {
  const { container } = render(
    <>
      <ProfilePage />
      <ToastHost />
    </>,
  );
  const choose = (file: File) =>
    fireEvent.change(container.querySelector('input[type=file]')!, { target: { files: [file] } });
  choose(new File(['a'], 'a.txt', { type: 'text/plain' }));
  await screen.findByText('Bir resim seç (PNG, JPEG, WebP, GIF).');

  choose((await drawPicture(80, 60)).file);
  await until(() => expect(button('Uygula').disabled).toBe(false));
  await userEvent.click(button('Uygula'));
  await userEvent.click(await screen.findByRole('button', { name: 'Değişiklikleri kaydet' }));
  await until(async () => expect((await storedProfile()).user.avatar).toEqual(expect.any(String)));
  await userEvent.click(button('Kaldır'));
  await userEvent.click(button('Değişiklikleri kaydet'));
  await until(async () => expect((await storedProfile()).user.avatar).toBeNull());
});

test('a moving picture that is too large is not even sent', async () => {
  const upload = vi.spyOn(restApi, 'uploadMedia').mockResolvedValue({ id: 'a', animated_id: 'b' });
  const { canvas } = await drawPicture(8, 8);
  const crop = (bytes: number) => ({
    canvas,
    rect: { x: 0, y: 0, width: 8, height: 8 },
    rotate: 0 as const,
    file: new File([new Uint8Array(bytes)], 'a.gif'),
    animated: true,
  });
  expect(await uploadAvatar(crop(4_194_305))).toBeUndefined();
  expect(upload).not.toHaveBeenCalled();
  expect(await uploadAvatar(crop(4_194_304))).toEqual({ avatar: 'a', avatar_animated: 'b' });
});

test('of a server profile that was saved by half, only the rest is sent again', async () => {
  const server = await ask<Server>('POST /api/servers', { name: 'Masa', template: 'blank' });
  await until(() => expect(ClientStore.getState().servers.some(({ id }) => id === server.id)).toBe(true));
  const setNick = vi.spyOn(restApi, 'setNick');
  render(<ProfileModalHost />);
  openServerProfileDialog(server.id);
  await userEvent.fill(await screen.findByLabelText('Sunucu takma adı'), ' Kaptan ');
  await userEvent.fill(field('Hakkımda (bu sunucuda)'), 'Dümende');
  const refusal = await makeTrouble(me, {
    on: `PATCH /api/servers/${server.id}/members/@me/profile`,
    status: 500,
  });
  await userEvent.click(button('Kaydet'));
  await screen.findByRole('alert');
  await refusal.end();
  await userEvent.click(button('Kaydet'));
  await until(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(setNick).toHaveBeenCalledTimes(1);
  const { members } = await ask<{ members: (Member & { user: User })[] }>(`GET /api/servers/${server.id}`);
  expect(members[0]).toMatchObject({ nick: 'Kaptan', bio: 'Dümende' });
});
