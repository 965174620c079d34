/*
 * Runs the dialog against a test server with two people: Deniz owns the server, Ece joins by
 * invite and sends. The first half posts a link although the first reply gets lost, the second
 * takes away the right to write and expects a disabled form. The second half reuses the channel
 * found in the first, so their order matters.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { as, makeTrouble, serverUrl, signUp } from '../../../../tests/pages.ts';
import { PERMISSIONS } from '../../../domain/permissions.ts';
import type { Channel, Invite, Message, Server } from '../../../domain/records.ts';
import { apiConfig } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { ToastHost } from '../../shell/kit/index.ts';
import { ListenTogetherDialog } from './ListenTogetherDialog.tsx';

apiConfig.baseUrl = serverUrl;
// Unmounts first, so that no dialog is left to react to the sign-out.
afterEach(() => {
  cleanup();
  ClientStore.getState().signOut();
});

test('the first link of what was pasted goes to a channel where I may write', async () => {
  const [deniz, ece] = [await signUp('deniz'), await signUp('ece')];
  const { id } = (await as(deniz.token, 'POST /api/servers', { name: 'Tayfa', template: 'blank' })) as Server;
  const invite = `POST /api/servers/${id}/invites`;
  const { code } = (await as(deniz.token, invite, { max_age: 0, max_uses: 0, reuse: false })) as Invite;
  await as(ece.token, `POST /api/invites/${code}`);
  // Waits for the server's details, without which the dialog would find no channel. Closing
  // unmounts everything, which is how the test sees that sending worked.
  const open = async () => {
    await ClientStore.getState().selectServer(id);
    await vi.waitFor(() => expect(ClientStore.getState().details[id]).toBeDefined());
    render(
      <>
        <ListenTogetherDialog serverId={id} open onClose={cleanup} />
        <ToastHost />
      </>,
    );
    return screen.findByLabelText(/^Jam bağlantısı/);
  };

  await ClientStore.getState().signIn(ece.token, ece.user);
  await userEvent.fill(await open(), 'şarkı yok');
  screen.getByText('Bu bir Spotify bağlantısı değil', { exact: false });
  const song = 'https://open.spotify.com/intl-tr/track/4uLU6hMCjMI75M1A2tKUQC';
  // Of this text only the song's address may be sent: without ?si=1 and without the second link.
  await userEvent.fill(screen.getByLabelText(/^Jam/), `Bunu dinle: ${song}?si=1 https://spotify.link/abc`);
  // It does arrive, though nobody is told.
  await makeTrouble(ece, { on: 'POST /api/channels', drop: true, times: 1 });
  // The message is stored but its reply is dropped, so the dialog reports a failure and stays
  // open. The second click sends the same again, and the channel must still hold it just once.
  await userEvent.click(screen.getByRole('button', { name: 'Kanala gönder' }));
  await screen.findByText('Gönderilemedi');
  await userEvent.click(screen.getByRole('button', { name: 'Kanala gönder' }));
  await vi.waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  const channel = ClientStore.getState().details[id]!.channels.find(({ kind }) => kind === 'text') as Channel;
  const messages = (await as(deniz.token, `GET /api/channels/${channel.id}/messages`)) as Message[];
  // Messages of other kinds may stand in the channel and don't count.
  expect(messages.filter(({ kind }) => kind === 'default').map(({ content }) => content)).toEqual([
    `🎵 ${song}`,
  ]);

  // The role has the server's own id, the one that useWritableChannels hands to
  // channelPermissions.
  const quiet = { kind: 'role', allow: 0, deny: PERMISSIONS.SEND_MESSAGES };
  await as(deniz.token, `PUT /api/channels/${channel.id}/overwrites/${id}`, quiet);
  // The change has to reach Ece's store before the dialog opens, or the channel would still be
  // writable.
  await vi.waitFor(() => {
    const { channels } = ClientStore.getState().details[id]!;
    expect(channels.find((one) => one.id === channel.id)?.overwrites).toHaveLength(1);
  });
  await userEvent.fill(await open(), 'https://spotify.link/abc');
  screen.getByText('Bu sunucuda yazabileceğin bir metin kanalı yok.');
  // The label shows that the link was taken for a Jam, so only the missing channel can be what
  // disables the button.
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Daveti gönder' }).disabled).toBe(true);
});
