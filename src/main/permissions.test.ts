import path from 'node:path';
import { app, session, type DownloadItem, type WebContents } from 'electron';
import { expect, test, vi } from 'vitest';
import { setupDownloads } from './downloads.ts';
import { host } from './host.ts';
import { setupPermissions } from './permissions.ts';
import { WEB_ORIGIN } from './settings.ts';
import { playPage } from './testing.ts';

vi.mock('electron', () => import('../../stage/electron.ts'));

const own = 'app://korva/index.html';
const video = 'https://www.youtube-nocookie.com/embed/x';

test('only the program’s own pages may capture, notify and reach servers nearby', () => {
  const { defaultSession } = session;
  const requests = vi.spyOn(defaultSession, 'setPermissionRequestHandler');
  const checks = vi.spyOn(defaultSession, 'setPermissionCheckHandler');
  const headers = vi.spyOn(defaultSession.webRequest, 'onBeforeSendHeaders');
  setupPermissions();
  const page = { id: 5, getURL: () => own } as WebContents;
  const mayAsk = (permission: string, requestingUrl: string, mediaTypes?: string[]) => {
    const answer = vi.fn();
    const details = { requestingUrl, isMainFrame: true, mediaTypes } as Electron.MediaAccessPermissionRequest;
    requests.mock.lastCall![0]!(page, permission as 'media', answer, details);
    return answer.mock.lastCall![0] as boolean;
  };
  const has = (permission: string, origin: string) =>
    checks.mock.lastCall![0]!(page, permission as 'media', origin, { isMainFrame: true });

  for (const permission of [
    'media',
    'notifications',
    'display-capture',
    'local-network',
    'loopback-network',
  ]) {
    expect([permission, mayAsk(permission, own), has(permission, 'app://korva')]).toEqual([
      permission,
      true,
      true,
    ]);
    expect([permission, mayAsk(permission, video), has(permission, 'https://evil')]).toEqual([
      permission,
      false,
      false,
    ]);
  }
  expect(mayAsk('media', own, ['audio', 'video'])).toBe(true);
  expect(mayAsk('media', own, ['audio', 'tab'])).toBe(false);
  expect([mayAsk('geolocation', own), has('geolocation', '')]).toEqual([false, false]);
  expect([mayAsk('fullscreen', video), mayAsk('fullscreen', 'https://evil/')]).toEqual([true, false]);

  const sent = (resourceType: string, requestHeaders: Record<string, string>) => {
    const answer = vi.fn();
    const listener = headers.mock.lastCall!.at(-1) as unknown as (
      details: object,
      answer: () => void,
    ) => void;
    listener({ resourceType, requestHeaders }, answer);
    return answer.mock.lastCall![0] as object;
  };
  expect(sent('subFrame', { A: '1' })).toEqual({ requestHeaders: { A: '1', Referer: `${WEB_ORIGIN}/` } });
  expect(sent('subFrame', { referer: 'x' })).toEqual({});
  expect(sent('image', {})).toEqual({});
});

test('a download is offered under the name that the page gave', () => {
  setupDownloads();
  const page = playPage();
  const start = vi.fn();
  Object.assign(host.win!.webContents, { downloadURL: start });
  const offered = (...chain: string[]) => {
    const dialog = vi.fn();
    const item = {
      getURLChain: () => chain,
      getFilename: () => 'kendi adı.txt',
      setSaveDialogOptions: dialog,
    } as unknown as DownloadItem;
    session.defaultSession.emit('will-download', {}, item);
    return path.relative(
      app.getPath('downloads'),
      (dialog.mock.lastCall![0] as { defaultPath: string }).defaultPath,
    );
  };

  page.send('download:start', 'file:///etc/passwd', 'x');
  page.send('download:start', 'HTTP://x.org/ş y', 'a/b:c.txt');
  expect(start.mock.calls).toEqual([['HTTP://x.org/ş y']]);
  expect(offered('http://x.org/%C5%9F%20y', 'https://cdn.org/1')).toBe('a_b_c.txt');
  expect(offered('http://x.org/%C5%9F%20y')).toBe('kendi adı.txt');
  page.send('download:start', 'http://x.org/', '..');
  expect(offered('http://x.org/')).toBe('_');
});
