/*
 * Renders the rail in a real browser page and checks its keyboard steps, dragging and unread
 * marks. The stores are filled before each render and the account data is emptied afterwards,
 * because they outlive a single test. The layout holds A and a folder with C and D but leaves out
 * B, which the rail then shows behind the folder.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Server } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { notifyStore } from '../../core/notices/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { emptyAccountData } from '../../core/stores/index.ts';
import '../theme/theme.css';
import { railLayoutStore, ServerRail } from './index.ts';
import { applyServerLayout, setFolderOpen } from './rail-layout-store.ts';

/**
 * Only these fields are filled in; the cast hides the rest. The name is the id in capitals, so
 * `tile('A')` finds server "a".
 */
const server = (id: string) => ({ id, name: id.toUpperCase(), icon: null, icon_color: '#5fb3ff' }) as Server;
const tile = (name: string) => screen.getByRole('button', { name });
const selectServer = vi.fn();

beforeEach(async () => {
  await page.viewport(800, 700);
  vi.spyOn(restApi, 'putServerLayout').mockImplementation(async (items) => ({ items, rev: 2 }));
  ClientStore.setState({
    servers: ['a', 'b', 'c', 'd'].map(server),
    currentServerId: 'a',
    selectServer,
    loadServer: async () => {},
  });
  const folder = { kind: 'folder', id: 'f', name: 'Oyunlar', color: null, servers: ['c', 'd'] } as const;
  applyServerLayout(
    {
      items: [
        { kind: 'server', id: 'a' },
        { ...folder, servers: ['c', 'd'] },
      ],
      rev: 1,
    },
    'me',
  );
  // Set explicitly, because the first test opens this folder and the others need it closed at the
  // start.
  setFolderOpen('f', false);
  render(
    <div style={{ display: 'flex', height: 700 }}>
      <ServerRail />
    </div>,
  );
});

afterEach(() => {
  // The rail is unmounted first, so it doesn't render again while its data is emptied.
  cleanup();
  emptyAccountData();
  selectServer.mockClear();
  vi.restoreAllMocks();
});

test('the arrows pass over the servers of a closed folder', async () => {
  tile('A').focus();
  await userEvent.keyboard('{ArrowDown}');
  expect(document.activeElement).toBe(tile('Oyunlar klasörü'));
  await userEvent.keyboard('{ArrowDown}');
  expect(document.activeElement).toBe(tile('B'));
  // From B up to the folder, Enter opens it, and the next step down now lands on C, its first
  // server.
  await userEvent.keyboard('{ArrowUp}{Enter}{ArrowDown}');
  expect(document.activeElement).toBe(tile('C'));
});

test('a server dropped onto another makes a folder, and the drop opens neither', async () => {
  await userEvent.dragAndDrop(tile('B'), tile('A'));
  expect(railLayoutStore.getState().items[0]).toMatchObject({ kind: 'folder', servers: ['a', 'b'] });
  expect(selectServer).not.toHaveBeenCalled();
  // C has to be reached through the opened folder. Its click also shows that selecting works again
  // after the drop.
  await userEvent.click(tile('Oyunlar klasörü'));
  await userEvent.click(tile('C'));
  expect(selectServer).toHaveBeenCalledWith('c');
});

test('a closed folder speaks for its servers, and a muted server says nothing', async () => {
  const folder = tile('Oyunlar klasörü');
  // Channel x belongs to C inside the folder, y to B outside it. The folder's description
  // therefore counts the 2 mentions of x, not its 5 unread messages.
  ClientStore.setState({
    knownChannels: { x: { server_id: 'c', name: 'x' }, y: { server_id: 'b', name: 'y' } },
    unread: { x: true, y: true },
    unreadCount: { x: 5, y: 5 },
    mentions: { x: 2 },
  });
  await expect
    .poll(() => folder.getAttribute('aria-description'))
    .toMatch(/^2 sunucu, 2 .*, okunmamış mesajlar var$/);
  expect(tile('B').dataset.pill).toBe('unread');
  // Channel y stays unread throughout, so the pill can only vanish because of the mute.
  notifyStore.getState().muteServer('b', null);
  await expect.poll(() => tile('B').dataset.pill).toBe('none');
  notifyStore.getState().muteServer('b', 0);
});
