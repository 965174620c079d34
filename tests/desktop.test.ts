/** The desktop program, driven as a user would. Only what both Electron and the stage have is used. */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { readFileSync, readdirSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import path from 'node:path';
import type { Page } from '@playwright/test';
import type { MenuItemConstructorOptions } from 'electron';
import { type Desktop, expect, test } from './desktops.ts';
import { PASSWORD } from './people.ts';

const root = path.join(import.meta.dirname, '..');

const isVisible = ({ app }: Desktop) =>
  app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows().some((window) => window.isVisible()));

const logOf = ({ logs }: Desktop) =>
  readdirSync(logs)
    .map((name) => readFileSync(path.join(logs, name), 'utf8'))
    .join('');

/** Keeps every menu that the program builds from now on. */
const keepMenus = ({ app }: Desktop) =>
  app.evaluate(({ Menu }) => {
    const build = Menu.buildFromTemplate;
    Object.assign(globalThis, { lastMenu: [] });
    Menu.buildFromTemplate = (items) => {
      Object.assign(globalThis, { lastMenu: items });
      return build(items);
    };
  });
const menuLabels = ({ app }: Desktop) =>
  app.evaluate(() =>
    (globalThis as unknown as { lastMenu: MenuItemConstructorOptions[] }).lastMenu.flatMap(
      ({ label }) => label ?? [],
    ),
  );
const clickMenu = ({ app }: Desktop, label: string) =>
  app.evaluate((_, wanted) => {
    const { lastMenu } = globalThis as unknown as { lastMenu: { label?: string; click?: () => void }[] };
    lastMenu.find((item) => item.label === wanted)!.click!();
  }, label);

const needStage = () =>
  test.skip(!process.env.ELECTRON_OVERRIDE_DIST_PATH, 'only the stage can play another system');

test('answers its own page and no other', async ({ desktop }) => {
  const { app, page } = desktop;
  await expect(page.locator('body')).toHaveText('merhaba');
  const { version } = JSON.parse(readFileSync(path.join(root, 'package.json'), 'utf8')) as {
    version: string;
  };
  expect(await page.evaluate(() => window.korva!.appVersion())).toBe(version);
  expect(await page.evaluate(() => fetch('..%2fprefs.json').then((answer) => answer.status))).toBe(404);

  const foreign = createServer((_, answer) => answer.end('<title>x</title>foreign')).listen(0);
  await once(foreign, 'listening');
  const url = `http://127.0.0.1:${(foreign.address() as AddressInfo).port}/`;
  expect(await page.evaluate((place) => fetch(place, { mode: 'no-cors' }).then(() => 'reached'), url)).toBe(
    'reached',
  );
  await app.evaluate(({ BrowserWindow }, place) => BrowserWindow.getAllWindows()[0]!.loadURL(place), url);
  await expect(page.locator('body')).toHaveText('foreign');
  await expect(page.evaluate(() => window.korva!.appVersion())).rejects.toThrow('izin yok');
  await expect.poll(() => logOf(desktop)).toContain('ipc.rejected {"channel":"app:version"');
  foreign.close();
});

test.describe('with Korva in it', () => {
  test.use({ shows: 'korva' });

  test('people sign up and write to those in a browser', async ({ desktop: { page }, person }) => {
    const can = await person('can');
    await register(page, 'masa');
    for (const [from, to, text] of [
      [page, can.page, 'masaüstünden merhaba'],
      [can.page, page, 'tarayıcıdan merhaba'],
    ] as const) {
      const composer = from.getByRole('textbox', { name: /kanalına mesaj$/ });
      await composer.fill(text);
      await composer.press('Enter');
      await expect(to.getByRole('log')).toContainText(text);
    }
  });

  test('the settings know which screens there are, and what closing does', async ({ desktop }) => {
    const { app, page } = desktop;
    await register(page, 'ekran');
    await page.getByRole('button', { name: 'Kullanıcı ayarları', exact: true }).click();
    await page.getByRole('button', { name: 'Windows uygulaması' }).click();
    const atLogin = page.getByRole('switch', { name: 'Bilgisayar açılınca KORVA’yı aç' });
    await expect(page.getByText('Yalnızca kurulu uygulamada kullanılabilir.')).toBeVisible();
    await expect(atLogin).toBeDisabled();

    const screens = page.getByRole('button', { name: /^Bindirme ekranı/ });
    await expect(screens).toBeHidden();
    await app.evaluate(({ screen }) => {
      const [first] = screen.getAllDisplays();
      screen.getAllDisplays = () => [first!, { ...first!, id: 22, label: 'Salon' }];
      screen.emit('display-added');
    });
    await screens.click();
    await page.getByRole('menuitemradio', { name: /^Salon · / }).click();
    await expect(screens).toHaveText(/^Salon · /);

    await page.getByRole('switch', { name: 'Sistem tepsisine küçült' }).click();
    const ended = once(app.process(), 'exit');
    await page.evaluate(() => window.korva!.close()).catch(() => {});
    expect(await ended).toEqual([0, null]);
  });

  test('somebody shares a screen, and keeps a friend’s stream on top', async ({ desktop, person }) => {
    const { app, page } = desktop;
    const can = await person('can');
    await register(page, 'yayinci');
    await joinVoice(can.page);
    await joinVoice(page);
    await can.page.getByRole('button', { name: 'Ekranını yayınla' }).last().click();
    await can.page.getByRole('button', { name: 'Yayına başla' }).click();

    await page.getByRole('button', { name: 'Ekranını yayınla' }).last().click();
    await page.getByRole('tab', { name: 'Tüm ekran' }).click();
    await page.getByRole('tabpanel').getByRole('radio').first().dblclick();
    await expect(can.page.getByRole('button', { name: 'yayinci yayınını izle' })).toBeVisible();

    await page.getByRole('button', { name: 'Can yayınını izle' }).click();
    await page.getByRole('button', { name: 'Ayrı pencerede izle' }).press('Enter');
    await page.getByRole('menuitem', { name: /^Ayrı pencere/ }).click();
    const titles = () => Promise.all(app.windows().map((window) => window.title()));
    await expect.poll(titles).toContain('Can · KORVA');
    const popout = app.windows()[(await titles()).indexOf('Can · KORVA')]!;
    await popout.getByRole('button', { name: 'Her zaman üstte tut' }).press('Enter');
    const onTop = () =>
      app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows().some((one) => one.isAlwaysOnTop()));
    await expect.poll(onTop).toBe(true);
    // The window goes before the key is up.
    await popout
      .getByRole('button', { name: 'İzlemeyi bırak' })
      .press('Enter')
      .catch(() => {});
    await expect.poll(titles).not.toContain('Can · KORVA');
  });
});

async function joinVoice(page: Page): Promise<void> {
  const room = page
    .getByRole('complementary', { name: 'Kanallar' })
    .getByRole('button', { name: 'Oyun', exact: true });
  await room.click();
  await expect(page.getByText('Ses bağlandı')).toBeVisible();
  // The first click joins, the second shows who is there.
  await room.click();
}

async function register(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name: 'Kaydol' }).click();
  await page.getByLabel('Kullanıcı adı').fill(name);
  await page.getByLabel('Şifre').fill(PASSWORD);
  await page.getByRole('button', { name: 'Devam et' }).click();
  await page.getByRole('button', { name: 'Kurulumu atla' }).click();
}

test('a second start shows the first window and hands over its link', async ({ desktop }) => {
  const { app, page, env } = desktop;
  await page.evaluate(() => {
    const links: string[] = [];
    Object.assign(window, { links });
    window.korva!.onDeepLink((link) => links.push(link));
  });
  await app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[0]!.hide());
  const command = path.join(root, 'node_modules/.bin/electron');
  const startWith = async (argument: string) => {
    const second = spawn(command, ['.', argument], { cwd: root, env, stdio: 'ignore' });
    expect(await once(second, 'exit')).toEqual([0, null]);
  };
  // The system's own start at login comes after the user's.
  const isTold = app.evaluate(
    ({ app: program }) => new Promise<void>((told) => program.once('second-instance', () => told())),
  );
  await startWith('--autostart');
  await isTold;
  expect(await isVisible(desktop)).toBe(false);
  await startWith('korva://davet/ABC');
  const links = () => page.evaluate(() => (window as unknown as { links: string[] }).links);
  await expect.poll(links).toEqual(['korva://davet/ABC']);
  expect(await isVisible(desktop)).toBe(true);
});

test('a link that comes when the window is gone waits for the next one', async ({ desktop }) => {
  const { app, page } = desktop;
  await page.evaluate(async () => {
    window.korva!.onDeepLink(() => {});
    await window.korva!.setAppPrefs({ closeToTray: false });
  });
  // As on macOS, the program outlives its window.
  const openAnother = () => app.evaluate(({ BrowserWindow }) => void new BrowserWindow({ show: false }));
  await Promise.all([app.waitForEvent('window'), openAnother()]);
  await Promise.all([page.waitForEvent('close'), page.evaluate(() => window.korva!.close()).catch(() => {})]);
  const count = () => app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows().length);
  await expect.poll(count).toBe(1);
  const [next] = await Promise.all([
    app.waitForEvent('window'),
    app.evaluate(({ app: program }) => program.emit('second-instance', {}, ['.', 'korva://davet/ABC'])),
  ]);
  await next.waitForURL('**/index.html');
  const link = next.evaluate(() => new Promise((resolve) => window.korva!.onDeepLink(resolve)));
  expect(await link).toBe('korva://davet/ABC');
});

test.describe('started at login', () => {
  test.use({ starts: ['--autostart', 'korva://davet/ABC'] });

  test('stays in the tray, and restarts as an ordinary start', async ({ desktop }) => {
    const { app, page } = desktop;
    expect(await isVisible(desktop)).toBe(false);
    await app.evaluate(({ app: program }) => {
      program.relaunch = (options) => void Object.assign(globalThis, { relaunched: options?.args });
      program.quit = () => {};
    });
    await page.evaluate(() => window.korva!.relaunch());
    const args = () => app.evaluate(() => (globalThis as unknown as { relaunched?: string[] }).relaunched);
    await expect.poll(args).toEqual(['.']);
    await app.evaluate(({ app: program }) => Reflect.deleteProperty(program, 'quit'));
  });
});

test.describe('started by a command that waits for its end', () => {
  test.use({ settings: { KORVA_RESTART_CODE: '75' } });

  test('leaves it to the command to start it again', async ({ desktop: { app, page } }) => {
    const ended = once(app.process(), 'exit');
    await page.evaluate(() => window.korva!.relaunch()).catch(() => {});
    expect(await ended).toEqual([75, null]);
  });
});

test('closes to the tray, whose menu brings it back and speaks both languages', async ({ desktop }) => {
  const { app, page } = desktop;
  await keepMenus(desktop);
  await page.evaluate(() => window.korva!.close());
  await expect.poll(() => isVisible(desktop)).toBe(false);
  await page.evaluate(() => window.korva!.setLanguage('en'));
  await expect.poll(() => menuLabels(desktop)).toContain('Open KORVA');
  await clickMenu(desktop, 'Open KORVA');
  await expect.poll(() => isVisible(desktop)).toBe(true);
  await page.evaluate(() => window.korva!.setLanguage('tr'));
  await expect.poll(() => menuLabels(desktop)).toContain('KORVA’yı aç');

  const ended = once(app.process(), 'exit');
  await page.evaluate(() => window.korva!.setAppPrefs({ closeToTray: false }));
  await page.evaluate(() => window.korva!.close()).catch(() => {});
  expect(await ended).toEqual([0, null]);
});

test.describe('as on macOS', () => {
  test.use({ settings: { KORVA_PLATFORM: 'darwin' } });
  test.beforeEach(needStage);

  test('leaves full screen before it goes to the tray', async ({ desktop: { app, page } }) => {
    await app.evaluate(({ BrowserWindow }) => {
      const steps: string[] = [];
      Object.assign(globalThis, { steps });
      const window = BrowserWindow.getAllWindows()[0]!;
      window.on('hide', () => steps.push('hide'));
      window.isFullScreen = () => true;
      window.setFullScreen = (on) => {
        steps.push(`full screen: ${on}`);
        window.emit('leave-full-screen');
      };
    });
    await page.evaluate(() => window.korva!.close());
    const steps = () => app.evaluate(() => (globalThis as unknown as { steps: string[] }).steps);
    await expect.poll(steps).toEqual(['full screen: false', 'hide']);
  });
});

test('mends three crashes and asks at the fourth', async ({ desktop }) => {
  const { app } = desktop;
  await app.evaluate(({ dialog }) => {
    const asked: unknown[] = [];
    Object.assign(globalThis, { asked });
    dialog.showMessageBox = async (...args: unknown[]) => {
      asked.push(args.at(-1));
      return { response: 0, checkboxChecked: false };
    };
  });
  const crash = () =>
    app.evaluate(async ({ BrowserWindow }) => {
      const { webContents } = BrowserWindow.getAllWindows()[0]!;
      await new Promise<void>((resolve) => {
        // In this order, because the news of an earlier load may still be on its way.
        webContents.once('render-process-gone', () => webContents.once('did-finish-load', () => resolve()));
        webContents.forcefullyCrashRenderer();
      });
    });
  const questions = () =>
    app.evaluate(() => (globalThis as unknown as { asked: { message: string }[] }).asked);
  for (let time = 0; time < 3; time++) await crash();
  expect(await questions()).toEqual([]);
  // The answer "try again" loads the page once more.
  await crash();
  expect(await questions()).toMatchObject([{ message: 'KORVA arayüzü art arda kapandı.' }]);
});

test('shares only the screen that was chosen, once', async ({ desktop: { page } }) => {
  const share = () =>
    page.evaluate(() =>
      navigator.mediaDevices.getDisplayMedia({ video: true }).then(
        (stream) => stream.getTracks().length,
        () => 'refused',
      ),
    );
  expect(await share()).toBe('refused');
  const [screen] = await page.evaluate(() => window.korva!.screenSources());
  await page.evaluate((id) => window.korva!.selectScreen({ id, audio: false }), screen!.id);
  expect(await share()).toBe(1);
  expect(await share()).toBe('refused');
});

test('lets only streams open a window, and remembers where', async ({ desktop }) => {
  const { app, page, folder } = desktop;
  const [popout] = await Promise.all([
    app.waitForEvent('window'),
    page.evaluate(() => {
      const opened = window.open('about:blank', 'korva-popout-ayse')!;
      opened.document.body.textContent = 'yayın';
    }),
  ]);
  await expect(popout.locator('body')).toHaveText('yayın');
  await page.evaluate(() => window.korva!.popoutPin('ayse', true));
  expect(await page.evaluate(() => window.korva!.popoutPinned('ayse'))).toBe(true);
  expect(JSON.parse(readFileSync(path.join(folder, 'popout.json'), 'utf8'))).toMatchObject({ pinned: true });

  await app.evaluate(({ shell }) => {
    shell.openExternal = async (url) => void Object.assign(globalThis, { opened: url });
  });
  await page.evaluate(() => void window.open('https://example.com/', '_blank'));
  const opened = () => app.evaluate(() => (globalThis as unknown as { opened?: string }).opened);
  await expect.poll(opened).toBe('https://example.com/');
  const count = () => app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows().length);
  expect(await count()).toBe(2);

  // What the page embeds must not make a window that looks like the program's own.
  await page.evaluate(() => {
    const frame = document.body.appendChild(document.createElement('iframe'));
    Object.assign(window, { foreign: frame.contentWindow!.open('about:blank', 'korva-popout-sahte') });
  });
  const isGone = () => page.evaluate(() => (window as unknown as { foreign: Window | null }).foreign?.closed);
  await expect.poll(isGone).not.toBe(false);
  expect(await count()).toBe(2);

  // The page filled it, and could close it.
  await app.evaluate(({ BrowserWindow }) =>
    BrowserWindow.getAllWindows()
      .find((window) => window.webContents.getURL().startsWith('app:'))!
      .webContents.forcefullyCrashRenderer(),
  );
  await expect.poll(count).toBe(1);
});

test('playing with a game controller is not being away', async ({ desktop: { app, page } }) => {
  await app.evaluate(({ powerMonitor }) => void (powerMonitor.getSystemIdleTime = () => 700));
  const idleSeconds = () => page.evaluate(() => window.korva!.idleSeconds());
  const [watcher] = await Promise.all([app.waitForEvent('window'), idleSeconds()]);
  await expect(watcher).toHaveTitle('KORVA gamepad');
  expect(await idleSeconds()).toBe(700);
  await watcher.evaluate(() => {
    const pad = { connected: true, index: 0, id: 'x', mapping: 'standard', axes: [0.9], buttons: [] };
    navigator.getGamepads = () => [null, pad as unknown as Gamepad];
  });
  await expect.poll(idleSeconds).toBe(0);
});

test('writes no secret to its log', async ({ desktop }) => {
  const { page } = desktop;
  const secret = 'Ab1_'.repeat(10) + 'xyz';
  await page.evaluate((token) => {
    window.korva!.diagLog([
      `ws://x/api/gateway?ticket=${token}&caps=a`,
      `korva://sifre/${token}`,
      'son satır',
    ]);
    console.error(`https://korva/sifre/${token}`);
  }, secret);
  await expect.poll(() => logOf(desktop)).toContain('son satır');
  await expect.poll(() => logOf(desktop)).toContain('console.error');
  expect(logOf(desktop)).not.toContain(secret);
  expect(logOf(desktop)).toContain('?ticket=<gizli>&caps=a');
});

test.describe('as on Windows', () => {
  test.use({ settings: { KORVA_PLATFORM: 'win32', KORVA_HELPER: path.join(root, 'stage/helper.mjs') } });
  test.beforeEach(needStage);

  test('brings an application’s sound to the page', async ({ desktop: { page } }) => {
    const heard = await page.evaluate(async () => {
      const port = new Promise<MessagePort>((resolve) =>
        addEventListener('message', ({ data, ports }) => data === 'korva-appaudio' && resolve(ports[0]!)),
      );
      // On a busy computer the recorder may take too long to start.
      while (!(await window.korva!.startAppAudio('window:1:0')));
      const bytes: number[] = [];
      (await port).onmessage = ({ data }: MessageEvent<Uint8Array>) => bytes.push(...data);
      while (bytes.length < 35) await new Promise((resolve) => setTimeout(resolve, 20));
      return bytes;
    });
    expect(heard).toEqual([0, 1, 2, 3, 4].flatMap((first) => [first, 1, 2, 3, 4, 5, 6]));
  });

  test('draws the people in the call over a game', async ({ desktop: { app, page } }) => {
    const name = '<img src=x onerror=alert(1)>';
    const [overlay] = await Promise.all([
      app.waitForEvent('window'),
      page.evaluate((text) => {
        const person = { avatar: null, color: '#123456', initials: 'A', muted: true, deafened: false };
        window.korva!.setOverlay({
          visible: true,
          corner: 'br',
          onlySpeaking: false,
          display: 'primary',
          members: [
            { ...person, id: '1', name: text, speaking: true },
            { ...person, id: '2', name: 'Bora', speaking: false },
          ],
        });
        window.korva!.minimize();
      }, name),
    ]);
    await expect(overlay.locator('.row .name')).toHaveText([name, 'Bora']);
    await expect(overlay.locator('.row.speaking')).toHaveCount(1);
    await expect(overlay.locator('img')).toHaveCount(0);
  });
});
