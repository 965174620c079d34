/** Friends talk in a voice channel, whatever breaks meanwhile. */
import { type Browser, type Page, test } from '@playwright/test';
import type { Session } from '../src/domain/records.ts';
import { isBuilt } from '../src/renderer/core/is-built.ts';
import { PASSWORD } from './people.ts';
import { startServer } from './server-process.ts';

test.skip(!isBuilt.voice);

interface Friend extends Session {
  page: Page;
}

/** The fake microphone beeps, which noise suppression would take for noise. */
const SETTINGS = { noise: 'off', vadAuto: false, vadThreshold: -90, binds: { leave: 'F9' } };

async function arrive(browser: Browser, url: string, username: string): Promise<Friend> {
  const answer = await fetch(`${url}/api/auth/register`, {
    method: 'POST',
    body: JSON.stringify({ username, password: PASSWORD, display_name: username }),
  });
  const session = (await answer.json()) as Session;
  const context = await browser.newContext({ viewport: { width: 1440, height: 900 } });
  await context.addInitScript(
    ([token, settings]) => {
      localStorage.setItem('korva.token', token!);
      localStorage.setItem('korva.audio', settings!);
    },
    [session.token, JSON.stringify(SETTINGS)],
  );
  const page = await context.newPage();
  await page.goto(url);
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

const allHearEachOther = (friends: Friend[]) =>
  Promise.all(friends.map((friend) => hears(friend, friends.length - 1)));

test('everybody hears everybody again by themselves', async ({ browser }, info) => {
  const server = await startServer(info.outputPath('data'), 'dist/page');
  const trouble = (what: object) =>
    fetch(`${server.url}/trouble`, { method: 'POST', body: JSON.stringify(what) });
  const friends: Friend[] = [];
  for (const name of ['ayse', 'can', 'efe']) friends.push(await arrive(browser, server.url, name));
  const [ayse, can] = friends as [Friend, Friend];

  for (const friend of friends) await channel(friend, 'Oyun').click();
  await allHearEachOther(friends);

  await trouble({ cutRooms: can.user.id });
  await trouble({ cut: ayse.user.id });
  await allHearEachOther(friends);

  await server.kill();
  await server.start();
  await allHearEachOther(friends);
  await server.kill();
});
