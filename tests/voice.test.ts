/** Friends talk in a voice channel, whatever breaks meanwhile and whatever they click. */
import { type Browser, expect, type Page, test } from '@playwright/test';
import { SERVER_MARK } from '../src/domain/frames.ts';
import type { Id, ServerPayload, Session, VoiceToken } from '../src/domain/records.ts';
import { Caller, startLiveKit } from '../src/server/rooms/testing.ts';
import { browserPath } from '../tools/browser.mjs';
import { PASSWORD } from './people.ts';
import { startServer } from './server-process.ts';

// As browsers are: a page in which nobody has clicked may make no sound by itself.
test.use({
  launchOptions: {
    executablePath: browserPath(),
    args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
  },
});

interface Friend extends Session {
  page: Page;
}

declare global {
  interface Window {
    /** Every track that the page has captured. */
    captured: MediaStreamTrack[];
    mendLine: () => void;
    crashes?: boolean;
    /** How late sounds are played after they came, in seconds: those of the last while. */
    lateness: () => Promise<number>;
  }
}

/** The fake microphone beeps, which would count as noise. */
const SETTINGS = {
  noise: 'off',
  vadAuto: false,
  vadThreshold: -90,
  binds: { leave: 'F9', camera: 'F8' },
};

type Server = Awaited<ReturnType<typeof startServer>>;

async function ask(server: Server, words: string, body: object = {}, token = ''): Promise<unknown> {
  const [method, path] = words.split(' ');
  const response = await fetch(server.url + path, {
    method,
    headers: { authorization: `Bearer ${token}` },
    ...(method !== 'GET' && { body: JSON.stringify(body) }),
  });
  expect(response.ok, words).toBe(true);
  const text = await response.text();
  return text && JSON.parse(text);
}

async function arrive(
  browser: Browser,
  server: Server,
  username: string,
  settings: object = {},
): Promise<Friend> {
  const account = { username, password: PASSWORD, display_name: username };
  const session = (await ask(server, 'POST /api/auth/register', account)) as Session;
  const context = await browser.newContext({ viewport: { width: 1440, height: 900 } });
  await context.addInitScript(
    ([token, settings]) => {
      localStorage.setItem('korva.token', token!);
      localStorage.setItem('korva.audio', settings!);
      window.captured = [];
      const { mediaDevices } = navigator;
      const capture = mediaDevices.getUserMedia.bind(mediaDevices);
      mediaDevices.getUserMedia = async (wish) => {
        const stream = await capture(wish);
        window.captured.push(...stream.getTracks());
        return stream;
      };
      const connections: RTCPeerConnection[] = [];
      window.RTCPeerConnection = class extends RTCPeerConnection {
        constructor(settings?: RTCConfiguration) {
          super(settings);
          connections.push(this);
        }
      };
      let before = [0, 0] as const;
      window.lateness = async () => {
        const reports = await Promise.all(connections.map((connection) => connection.getStats()));
        const voice = reports
          .flatMap((report) => [...report.values()])
          .find(({ type, kind }) => type === 'inbound-rtp' && kind === 'audio');
        const now = [voice.jitterBufferDelay, voice.jitterBufferEmittedCount] as const;
        const late = (now[0] - before[0]) / (now[1] - before[1]);
        before = now;
        return late;
      };
    },
    [session.token, JSON.stringify({ ...SETTINGS, ...settings })],
  );
  const page = await context.newPage();
  await page.goto(server.url);
  return { ...session, page };
}

const channel = ({ page }: Friend, name: string) =>
  page.getByRole('complementary', { name: 'Kanallar' }).getByRole('button', { name, exact: true });

/** Waits until so many others are heard, neither more nor fewer, by sounds that come from now on. */
const hears = ({ page }: Friend, count: number) =>
  page.evaluate(async (count) => {
    const context = new AudioContext();
    const meters = new Map<HTMLAudioElement, AnalyserNode>();
    const heard = new Set<HTMLAudioElement>();
    const samples = new Float32Array(2048);
    for (;;) {
      const players = [...document.querySelectorAll<HTMLAudioElement>('#korva-audio audio')];
      for (const player of players) {
        if (!meters.has(player)) {
          const meter = new AnalyserNode(context);
          context.createMediaStreamSource(player.srcObject as MediaStream).connect(meter);
          meters.set(player, meter);
        }
        meters.get(player)!.getFloatTimeDomainData(samples);
        const isPlaying = !player.paused && !player.muted && player.volume > 0;
        if (isPlaying && samples.some((sample) => Math.abs(sample) > 0.001)) heard.add(player);
      }
      if (players.length === count && players.every((player) => heard.has(player))) break;
      await new Promise(requestAnimationFrame);
    }
    await context.close();
  }, count);

/** Waits until the others have been silent for so long; the fake microphone beeps every second. */
const hearsSilence = ({ page }: Friend, seconds = 2) =>
  page.evaluate(async (seconds) => {
    const context = new AudioContext();
    const player = document.querySelector<HTMLAudioElement>('#korva-audio audio')!;
    const meter = new AnalyserNode(context, { fftSize: 32_768 });
    context.createMediaStreamSource(player.srcObject as MediaStream).connect(meter);
    const samples = new Float32Array(meter.fftSize);
    for (let heard = context.currentTime; context.currentTime - heard < seconds;) {
      await new Promise(requestAnimationFrame);
      meter.getFloatTimeDomainData(samples);
      if (samples.some((sample) => Math.abs(sample) > 0.001)) heard = context.currentTime;
    }
    await context.close();
  }, seconds);

const allHearEachOther = (friends: Friend[]) =>
  Promise.all(friends.map((friend) => hears(friend, friends.length - 1)));

const openMicrophones = ({ page }: Friend) =>
  page.evaluate(() => window.captured.filter(({ readyState }) => readyState === 'live').length);

/** Clicks these one right after the other, as nobody could with a mouse. */
async function clickAtOnce(friend: Friend, ...names: string[]): Promise<void> {
  await channel(friend, names[0]!).waitFor();
  await friend.page.evaluate((names) => {
    const buttons = [...document.querySelectorAll('button')];
    for (const name of names) buttons.find(({ textContent }) => textContent === name)!.click();
  }, names);
}

test('everybody hears everybody again by themselves', async ({ browser }, info) => {
  const server = await startServer(info.outputPath('data'), 'dist/page');
  const ayse = await arrive(browser, server, 'ayse');
  const can = await arrive(browser, server, 'can');
  const efe = await arrive(browser, server, 'efe');
  const friends = [ayse, can, efe];
  await channel(ayse, 'Oyun').click();
  await channel(can, 'Oyun').click();
  await allHearEachOther([ayse, can]);

  await ask(server, 'POST /trouble', { cutRooms: can.user.id });
  await ask(server, 'POST /trouble', { cut: ayse.user.id });
  await channel(efe, 'Oyun').click();
  await allHearEachOther(friends);

  await server.kill();
  await server.start();
  await allHearEachOther(friends);

  for (const friend of friends) await friend.page.keyboard.press('F9');
  for (const friend of friends) {
    await hears(friend, 0);
    await expect.poll(() => openMicrophones(friend)).toBe(0);
  }
  await server.kill();
});

test('whoever changes their mind, or is taken out, is where they should be', async ({ browser }, info) => {
  const server = await startServer(info.outputPath('data'), 'dist/page');
  const ayse = await arrive(browser, server, 'ayse');
  const can = await arrive(browser, server, 'can');
  await channel(ayse, 'Oyun').click();
  await clickAtOnce(can, 'Müzik', 'Oturma Odası', 'Oyun');
  await allHearEachOther([ayse, can]);
  await clickAtOnce(can, 'Müzik', 'Oyun');
  await hears(can, 1);
  await hears(ayse, 1);
  expect(await openMicrophones(can)).toBe(1);

  // On the way to another channel.
  const late = { on: 'POST /api/voice/token', of: can.user.id, hold: true };
  const { id } = (await ask(server, 'POST /trouble', late)) as { id: Id };
  await channel(can, 'Müzik').click();
  await ask(server, `GET /trouble/${id}`);
  const community = await can.page.evaluate(() => JSON.parse(localStorage.getItem('korva.last')!).server);
  const removal = `POST /api/servers/${community}/members/${can.user.id}/disconnect`;
  await ask(server, removal, {}, ayse.token);
  await expect(can.page.getByText('Ses kanalından çıkarıldın')).toBeVisible();
  await ask(server, `DELETE /trouble/${id}`);
  await hears(ayse, 0);
  expect(await openMicrophones(can)).toBe(0);
  await server.kill();
});

test('in the rooms of a LiveKit server too, only who is shown in the channel hears and is heard', async ({
  browser,
}, info) => {
  // Korva finds out within seconds who doesn't belong there: until then it is up to the pages.
  const livekit = await startLiveKit(
    { key: 'korva', secret: 'only for this test' },
    (call) => call === 'RemoveParticipant' && new Promise(() => {}),
  );
  const server = await startServer(info.outputPath('data'), 'dist/page', livekit);
  const ayse = await arrive(browser, server, 'ayse');
  const can = await arrive(browser, server, 'can');
  await channel(ayse, 'Oyun').click();
  await channel(can, 'Oyun').click();
  await allHearEachOther([ayse, can]);

  const community = await ayse.page.evaluate(() => JSON.parse(localStorage.getItem('korva.last')!).server);
  const { channels } = (await ask(server, `GET /api/servers/${community}`, {}, ayse.token)) as ServerPayload;
  const place = { channel_id: channels.find(({ name }) => name === 'Oyun')!.id };
  const tokenOf = async ({ token }: Session) =>
    (await ask(server, 'POST /api/voice/token', place, token)) as VoiceToken;
  const enter = async ({ url, token }: VoiceToken) => {
    const caller = await Caller.enter(url, token, 5);
    await caller.talk();
    return caller;
  };
  const register = async (username: string) =>
    (await ask(server, 'POST /api/auth/register', { username, password: PASSWORD })) as Session;
  const [banned, hidden] = [await register('efe'), await register('gizem')];
  const old = await tokenOf(banned);
  await ask(server, `PUT /api/servers/${community}/bans/${banned.user.id}`, {}, ayse.token);
  const strangers = [await enter(old), await enter(await tokenOf(hidden))];
  await allHearEachOther([ayse, can]);
  expect(strangers.map(({ received }) => received)).toEqual([0, 0]);
  for (const caller of strangers) caller.leave();
  await server.kill();
  livekit.close();
});

test('a page that joins before anybody has clicked in it is heard, and hears', async ({ browser }, info) => {
  const server = await startServer(info.outputPath('data'), 'dist/page');
  const ayse = await arrive(browser, server, 'ayse');
  const can = await arrive(browser, server, 'can');
  await channel(ayse, 'Oyun').click();
  // Asked from outside, the page would count as clicked: it looks itself.
  await can.page.addInitScript(() => {
    const look = () => {
      const button = [...document.querySelectorAll('button')].find((one) => one.textContent === 'Oyun');
      const player = document.querySelector<HTMLAudioElement>('#korva-audio audio');
      if (player && player.currentTime > 0) {
        console.log(navigator.userActivation.hasBeenActive ? 'clicked' : 'hears');
        return;
      }
      if (!player) button?.click();
      requestAnimationFrame(look);
    };
    look();
  });
  const heard = can.page.waitForEvent('console', (message) => message.text() === 'hears');
  await can.page.reload();
  await heard;
  await hears(ayse, 1);
  await server.kill();
});

test('a camera is seen by others, and the page may load what blurs its background', async ({
  browser,
}, info) => {
  const server = await startServer(info.outputPath('data'), 'dist/page');
  const ayse = await arrive(browser, server, 'ayse', { cameraBlur: 'strong' });
  const can = await arrive(browser, server, 'can');
  await channel(ayse, 'Oyun').click();
  await expect(ayse.page.getByText('Ses bağlandı')).toBeVisible();
  await ayse.page.keyboard.press('F8');
  // Without a graphics card, blurring the first picture takes a busy computer its time.
  await can.page.getByLabel('Kamerası açık').waitFor({ timeout: 0 });
  await expect(ayse.page.getByText('Arka plan bulanıklığı açılamadı')).toBeHidden();
  expect(await ayse.page.evaluate(() => 'SelfieSegmentation' in window)).toBe(true);
  await ayse.page.keyboard.press('F8');
  await expect(can.page.getByLabel('Kamerası açık')).toBeHidden();
  expect(await openMicrophones(ayse)).toBe(1);
  await server.kill();
});

test('friends see each other, and come and go by the keyboard alone', async ({ browser }, info) => {
  const server = await startServer(info.outputPath('data'), 'dist/page');
  const ayse = await arrive(browser, server, 'ayse');
  const can = await arrive(browser, server, 'can');
  const press = async ({ page }: Friend, name: string) => {
    const button = page.getByRole('main').getByRole('button', { name });
    await button.focus();
    await button.press('Enter');
  };
  for (const friend of [ayse, can]) {
    await channel(friend, 'Oyun').press('Enter');
    await friend.page.getByText('Ses bağlandı').waitFor();
    // Once I'm in, the same key shows the channel.
    await channel(friend, 'Oyun').press('Enter');
  }
  await press(can, 'Kamerayı aç');
  const picture = ayse.page.getByRole('main').locator('video');
  await expect
    .poll(() => picture.evaluate((video: HTMLVideoElement) => video.currentTime))
    .toBeGreaterThan(0);

  await press(can, 'Bağlantıyı kes');
  await expect(picture).toBeHidden();
  await expect(can.page.getByRole('region', { name: '#genel' })).toBeVisible();
  await channel(can, 'Oyun').press('Enter');
  await allHearEachOther([ayse, can]);
  await server.kill();
});

test('friends hear what the settings say', async ({ browser }, info) => {
  const server = await startServer(info.outputPath('data'), 'dist/page');
  const ayse = await arrive(browser, server, 'ayse');
  const can = await arrive(browser, server, 'can');
  await channel(ayse, 'Oyun').click();
  await channel(can, 'Oyun').click();
  await allHearEachOther([ayse, can]);
  const { keyboard } = ayse.page;
  await keyboard.press('Control+,');

  await ayse.page.getByRole('button', { name: /^Giriş cihazı/ }).click();
  await ayse.page.getByRole('menuitemradio', { name: 'Fake Audio Input 2' }).click();
  const microphones = () =>
    ayse.page.evaluate(() =>
      window.captured.filter(({ readyState }) => readyState === 'live').map(({ label }) => label),
    );
  await expect.poll(microphones).toEqual(['Fake Audio Input 2']);
  await hears(can, 1);

  const volume = ayse.page.getByRole('slider', { name: 'Giriş sesi' });
  await volume.press('Home');
  await hearsSilence(can);
  await volume.press('End');
  await hears(can, 1);

  await ayse.page.getByRole('radio', { name: /^Bas-konuş/ }).click();
  await hearsSilence(can);
  await ayse.page.getByRole('button', { name: 'Bas-konuş kısayolunu değiştir' }).click();
  await keyboard.press('b');
  await keyboard.down('b');
  await hears(can, 1);
  await keyboard.up('b');
  await hearsSilence(can);
  await ayse.page.getByRole('radio', { name: /^Ses etkinliği/ }).click();
  await hears(can, 1);

  await ayse.page.getByRole('button', { name: 'Bas-sustur kısayolunu ata' }).click();
  await keyboard.press('n');
  await keyboard.down('n');
  await hearsSilence(can);
  await keyboard.up('n');
  await hears(can, 1);
  await server.kill();
});

test('who was muted is heard as soon as before', async ({ browser }, info) => {
  const server = await startServer(info.outputPath('data'), 'dist/page');
  const ayse = await arrive(browser, server, 'ayse');
  const can = await arrive(browser, server, 'can');
  await channel(ayse, 'Oyun').click();
  await channel(can, 'Oyun').click();
  await allHearEachOther([ayse, can]);
  for (let times = 0; times < 3; times++) {
    await ayse.page.getByRole('button', { name: 'Sustur' }).click();
    await hearsSilence(can, 1);
    await ayse.page.getByRole('button', { name: 'Sustur', pressed: true }).click();
    await hears(can, 1);
  }
  const lateness = () => can.page.evaluate(() => window.lateness());
  // From now on. A busy computer needs a moment; what piles up in pauses goes away much more slowly.
  await lateness();
  await expect.poll(lateness, { timeout: 5000 }).toBeLessThan(0.4);
  await server.kill();
});

test('whoever was away is on the air again only if they want to, and hears what they asked for on a dying line', async ({
  browser,
}, info) => {
  const server = await startServer(info.outputPath('data'), 'dist/page');
  const ayse = await arrive(browser, server, 'ayse');
  const can = await arrive(browser, server, 'can');
  const { page } = ayse;
  await channel(ayse, 'Oyun').click();
  await channel(can, 'Oyun').click();
  await allHearEachOther([ayse, can]);

  await page.getByRole('button', { name: 'Sağırlaştır' }).first().click();
  await hearsSilence(ayse);
  await page.evaluate(() => {
    const { send } = WebSocket.prototype;
    WebSocket.prototype.send = () => {};
    window.mendLine = () => (WebSocket.prototype.send = send);
  });
  await page.getByRole('button', { name: 'Sağırlaştır', pressed: true }).first().click();
  await page.evaluate(() => window.mendLine());
  await ask(server, 'POST /trouble', { cutRooms: ayse.user.id });
  await hears(ayse, 1);

  // As after a sleep of the computer.
  await page.evaluate(() => {
    const now = Date.now.bind(Date);
    Date.now = () => now() + 240_000;
  });
  await ask(server, 'POST /trouble', { cut: ayse.user.id });
  await hears(can, 0);
  await expect.poll(() => openMicrophones(ayse)).toBe(0);
  await page.getByRole('button', { name: 'Tekrar katıl' }).click();
  await allHearEachOther([ayse, can]);
  await server.kill();
});

test('a page that crashes comes back into the call, and one that is closed doesn’t', async ({
  browser,
}, info) => {
  const server = await startServer(info.outputPath('data'), 'dist/page');
  const ayse = await arrive(browser, server, 'ayse');
  const can = await arrive(browser, server, 'can');
  const { page } = ayse;
  await page.addInitScript(() => {
    // A page that crashes learns nothing of its end.
    window.addEventListener('pagehide', (event) => window.crashes && event.stopImmediatePropagation(), true);
  });
  await page.reload();
  await channel(ayse, 'Oyun').click();
  await channel(can, 'Oyun').click();
  await hears(can, 1);
  await page.evaluate(() => (window.crashes = true));
  await page.reload();
  await allHearEachOther([ayse, can]);
  await page.reload();
  await hears(can, 0);
  await server.kill();
});

test('a page that an update makes start anew comes back into the call, muted as it was', async ({
  browser,
}, info) => {
  const server = await startServer(info.outputPath('data'), 'dist/page');
  const ayse = await arrive(browser, server, 'ayse');
  const { page } = ayse;
  await channel(ayse, 'Oyun').click();
  await expect(page.getByText('Ses bağlandı')).toBeVisible();
  await page.getByRole('button', { name: 'Sustur' }).first().click();
  await page.getByRole('button', { name: 'Sağırlaştır' }).first().click();
  await page.getByRole('button', { name: 'Yayınla' }).click();
  // Browsers without speakers can't always begin with it.
  await page.getByRole('switch', { name: 'Sistem sesini de paylaş' }).click();
  await page.getByRole('button', { name: 'Yayına başla' }).click();
  await expect(page.getByRole('button', { name: /^Yayın: / })).toBeVisible();

  // The old page's files are gone, and there is a new one.
  await page.route(/NotificationSettings.*js/, (route) => route.abort());
  await page.route(`${server.url}/`, (route) =>
    route.request().isNavigationRequest()
      ? route.continue()
      : route.fulfill({ body: 'new', headers: { [SERVER_MARK]: '1' } }),
  );
  await page.getByRole('button', { name: 'Kullanıcı ayarları' }).click();
  await page.getByText('Bildirimler', { exact: true }).click();
  // The share would end by it: that is for its owner to say.
  const reloaded = page.waitForEvent('load');
  await page.getByRole('button', { name: 'Yenile' }).click();
  await reloaded;
  await expect(page.getByText('Ses bağlandı')).toBeVisible();
  await expect(page.getByText('Yayının durdu')).toBeVisible();
  // Who hears again doesn't speak by that.
  await page.getByRole('button', { name: 'Sağırlaştır', pressed: true }).first().click();
  await expect(page.getByRole('button', { name: 'Sağırlaştır', pressed: false }).first()).toBeVisible();
  await expect(page.getByRole('button', { name: 'Sustur', pressed: true }).first()).toBeVisible();
  await server.kill();
});
