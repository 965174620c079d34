/*
 * Runs the settings in a browser against a server that answers real requests. The tests change
 * things by requests, partly as other people, and then wait until the screen or the stores have
 * followed. The first test is a manager in somebody else's server, set up by manage; the other two
 * are the owner in the chat that openDangerZone opens and keeps in `chat`. The stores outlive a
 * single render, so what a test opens has to be left again afterwards.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { as, signUp } from '../../../../tests/pages.ts';
import { PERMISSIONS as P } from '../../../domain/permissions.ts';
import type { Invite, Server } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { type Chat, leaveChat, openChat } from '../../messaging/composer/chat-for-tests.ts';
import { ToastHost } from '../../shell/kit/index.ts';
import '../../shell/theme/theme.css';
import { DangerZoneSection } from './DangerZoneSection.tsx';
import { listedPages, manage } from './manager-for-tests.tsx';

/**
 * Set by openDangerZone. The handover test reads it for the owner's token, so it has to open the
 * danger zone first.
 */
let chat: Chat;

afterEach(() => {
  cleanup();
  leaveChat();
});

const click = async (name: string) => userEvent.click(await screen.findByRole('button', { name }));

test('pages come and go with their rights, and with the server all of it, whatever is being edited', async () => {
  const { order, serverId, me, mine } = await manage('roles', P.CREATE_INVITE);
  // The page asked for was "roles", but the right to create invites doesn't open it, so "Genel" is
  // what appears.
  await screen.findByRole('heading', { name: 'Genel' });
  expect(listedPages()).not.toContain('Roller');
  await order(`PATCH /api/roles/${mine.id}`, { permissions: P.MANAGE_ROLES });
  await screen.findByRole('heading', { name: 'Roller' });
  // One right adds two pages, since "Üyeler" opens with any of four rights and MANAGE_ROLES is
  // among them. Order and further pages are not checked here.
  expect(listedPages()).toEqual(expect.arrayContaining(['Genel', 'Roller', 'Üyeler']));

  await click('Üye 0');
  // Leaves a changed name unsaved, so that the kick below has to close the settings in spite of
  // it.
  await userEvent.fill(screen.getByRole('textbox', { name: 'Rol adı' }), 'yarım');
  await order(`POST /api/servers/${serverId}/members/${me.user.id}/kick`);
  // The answer to the owner's request doesn't mean that my client knows of the kick yet, hence the
  // waiting.
  await vi.waitFor(() => expect(screen.queryByRole('navigation')).toBeNull());
  expect(uiStore.getState().serverSettings).toBeNull();
});

/** The owner at the dangerous part of their server's settings. */
async function openDangerZone(): Promise<Server> {
  chat = await openChat();
  const server = ClientStore.getState().servers.find(({ id }) => id === chat.channel.server_id)!;
  // Only the section is rendered, not the whole screen; the store is still set so that the
  // deletion test can see it go back to null.
  uiStore.getState().openServerSettings(server.id);
  render(
    <>
      <DangerZoneSection server={server} />
      <ToastHost />
    </>,
  );
  return server;
}

test('a server is handed over to a person, by the name that they have there', async () => {
  const server = await openDangerZone();
  await click('Devret');
  // The owner is alone in the server at this point; the person to choose joins only after this.
  await screen.findByText('Sunucuda devredebileceğin başka üye yok.');

  const { code } = (await as(chat.me.token, `POST /api/servers/${server.id}/invites`, {})) as Invite;
  const ece = await signUp('ece');
  await as(ece.token, `POST /api/invites/${code}`);
  // The nickname differs from the display name, so the label has to show both, the nickname first.
  await as(ece.token, `PATCH /api/servers/${server.id}/members/${ece.user.id}`, { nick: 'Kaptan' });
  const label = `Kaptan (${ece.user.display_name})`;
  await click('Yeni sahip: Bir üye seç');
  await userEvent.click(await screen.findByRole('menuitemradio', { name: label }));
  // The name can belong to more than one button, and the last one in the document is the one to
  // press.
  await userEvent.click(screen.getAllByRole('button', { name: 'Sahipliği devret' }).at(-1)!);
  await screen.findByText(`Yeni sahip: ${label}`);
  expect(ClientStore.getState().servers.find(({ id }) => id === server.id)?.owner_id).toBe(ece.user.id);
});

test('a server is deleted only by its exact name', async () => {
  const { id } = await openDangerZone();
  await click('Sil');
  const field = await screen.findByRole('textbox', { name: 'Onaylamak için sunucunun adını yaz' });
  // Differs from the real name only in its capital, and Enter must not get past that either.
  await userEvent.fill(field, 'masa');
  await userEvent.keyboard('{Enter}');
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Sunucuyu sil' }).disabled).toBe(true);
  // Spaces around the name are forgiven, while the case of its letters is not.
  await userEvent.fill(field, ' Masa ');
  await userEvent.keyboard('{Enter}');
  await screen.findByText('Masa silindi');
  await vi.waitFor(() =>
    expect(ClientStore.getState().servers.some((server) => server.id === id)).toBe(false),
  );
  expect(uiStore.getState().serverSettings).toBeNull();
});
