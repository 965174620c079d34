/**
 * Voice as a page has it: how soon somebody is heard after their click, and what being in a channel takes of the
 * processor, against a bare page that sends the same microphone; alone, and with each way of suppressing noise.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { build } from 'esbuild';
import { type Browser, chromium, type Page } from 'playwright-core';
import type { Channel, Me, ServerPayload, Session } from '../src/domain/records.ts';
import { createServer } from '../src/server/server.ts';
import { browserPath } from '../tools/browser.mjs';
import { median } from '../tools/measuring.ts';

const CLICKS = 5;
const ROUNDS = 3;
const MEASURED_MS = 5000;
/** Of full scale. */
const VOICE = 0.2;
/**
 * A peak of about 16 out of 32,767: very quiet, yet not a file of zeros.
 */
const SILENCE = 0.0005;
const NOISE_MODES = ['off', 'standard', 'rnnoise'] as const;

/**
 * Each measurement gets freshly started browsers and closes them when done; the two servers and
 * the folder last for the whole run and go in `finally`, also when a measurement fails.
 */
export async function run(): Promise<Record<string, number>> {
  const folder = mkdtempSync(path.join(tmpdir(), 'korva-bench-'));
  const server = await createServer({ pageFolder: 'dist/page' });
  const bare = await barePage(folder);
  // Starts a browser whose microphone is a file with the hum at this loudness, and which grants
  // the microphone without asking.
  const begin = (loudness: number) => {
    const sound = path.join(folder, `${loudness}.wav`);
    writeFileSync(sound, hum(loudness));
    return chromium.launch({
      executablePath: browserPath(),
      args: [
        '--use-fake-device-for-media-stream',
        '--use-fake-ui-for-media-stream',
        `--use-file-for-fake-audio-capture=${sound}`,
      ],
    });
  };
  try {
    const clicks = await clickToHeard(server.url, await begin(VOICE), await begin(VOICE));
    const used: Record<string, number[]> = {};
    // By turns: a busy computer is busy for all.
    for (let round = 0; round < ROUNDS; round += 1) {
      for (const way of ['bare', 'processed'] as const) {
        const talk = (browser: Browser) => sendBare(server.url, bare, browser, way === 'processed');
        (used[way] ??= []).push(await processorShare(await begin(SILENCE), talk));
      }
      for (const noise of NOISE_MODES) {
        const talk = async (browser: Browser) => {
          const page = await arrive(server.url, browser, noise);
          await join(page);
        };
        (used[noise] ??= []).push(await processorShare(await begin(SILENCE), talk));
      }
    }
    // The figures below divide by this share: medians of 0.12 for a mode and 0.10 for the bare
    // page give 1.2.
    const base = median(used.bare!);
    return {
      'seconds from the click to being heard': median(clicks),
      'silent in a channel, no suppression / a bare page (at most 1.5)': median(used.off!) / base,
      'of that what the browser takes to let a page process it at all': median(used.processed!) / base,
      'with the browser’s own / a bare page': median(used.standard!) / base,
      'with RNNoise / a bare page': median(used.rnnoise!) / base,
    };
  } finally {
    await bare.close();
    await server.close();
    rmSync(folder, { recursive: true });
  }
}

/** One listens, the other comes and goes. */
async function clickToHeard(url: string, listening: Browser, talking: Browser): Promise<number[]> {
  const listener = await arrive(url, listening, 'off');
  const talker = await arrive(url, talking, 'off');
  await join(listener);
  const seconds: number[] = [];
  for (let click = 0; click < CLICKS; click += 1) {
    const start = performance.now();
    // Doesn't wait for the page to say that it is connected: the clock runs from the click until
    // packets reach the listener, and waiting here could make it run longer.
    await join(talker, false);
    await listener.waitForFunction(() => (window as unknown as Listening).isHearing(), undefined, {
      polling: 20,
    });
    seconds.push((performance.now() - start) / 1000);
    await talker.getByRole('button', { name: 'Bağlantıyı kes' }).first().click();
    // Packets come every 20 ms.
    const isSilent = async () => !(await (window as unknown as Listening).isHearing());
    // Looks only twice a second: about 25 packets would come between two looks, so an unchanged
    // count means that the talker has gone. With looks 20 ms apart a short gap would pass for
    // silence, and late packets could end the next round too soon.
    await listener.waitForFunction(isSilent, undefined, { polling: 500 });
  }
  await listening.close();
  await talking.close();
  return seconds;
}

/**
 * `arrive` puts this on the page's window. Asking moves the mark that the next answer is compared
 * with, so two who ask by turns would take news from each other.
 */
interface Listening {
  /** Sound has arrived since the last time. */
  isHearing(): Promise<boolean>;
}

/**
 * Shared by the sign-ups of this process so that user names don't repeat: `bench.ses1`, then
 * `bench.ses2`.
 */
let count = 0;

/**
 * Opens the page as a newly registered person, but joins no channel. The scripts and stored values
 * are registered before `goto`, since they must be there when the page's own code starts;
 * `prepare` too gets the page before it has loaded anything.
 */
export async function arrive(
  url: string,
  browser: Browser,
  noise: string,
  prepare?: (page: Page) => Promise<unknown>,
): Promise<Page> {
  const { token } = await signUp(url);
  const page = await browser.newPage({ viewport: { width: 1440, height: 900 } });
  await page.addInitScript('globalThis.__name = (work) => work');
  await prepare?.(page);
  await page.addInitScript((stored) => Object.assign(localStorage, stored), {
    'korva.prefs': '{}',
    'korva.token': token,
    'korva.audio': JSON.stringify({ noise, vadAuto: false, vadThreshold: -90 }),
  });
  await page.addInitScript(() => {
    const connections: RTCPeerConnection[] = [];
    const Connection = window.RTCPeerConnection;
    // Takes the place of the browser's class, so that connections which the page makes later are
    // kept in the list that `isHearing` goes through.
    window.RTCPeerConnection = class extends Connection {
      constructor(...settings: ConstructorParameters<typeof Connection>) {
        super(...settings);
        connections.push(this);
      }
    };
    let before = 0;
    (window as unknown as Listening).isHearing = async () => {
      let packets = 0;
      for (const connection of connections) {
        for (const report of (await connection.getStats()).values()) {
          if (report.type === 'inbound-rtp' && report.kind === 'audio') packets += report.packetsReceived;
        }
      }
      // Compares the sum over all connections with that of the last call: sums of 0, 14 and 14
      // answer no, yes, no.
      const isNew = packets > before;
      before = packets;
      return isNew;
    };
  });
  await page.goto(url);
  return page;
}

export async function join(page: Page, isWaited = true): Promise<void> {
  await page.getByRole('button', { name: 'Oturma Odası', exact: true }).click();
  if (isWaited) await page.getByText('Ses bağlandı').waitFor();
}

/** How much of a processor the whole browser takes while nobody speaks. */
async function processorShare(browser: Browser, talk: (browser: Browser) => Promise<void>): Promise<number> {
  await talk(browser);
  const devtools = await browser.newBrowserCDPSession();
  const used = async () => {
    const { processInfo } = await devtools.send('SystemInfo.getProcessInfo');
    // Each process reports the seconds it has used so far, so only the difference of two sums
    // tells something. Work on several cores adds up, and the share can exceed 1.
    return processInfo.reduce((sum, { cpuTime }) => sum + cpuTime, 0);
  };
  // Until everything that comes with the start is done.
  await wait(3000);
  const [before, start] = [await used(), performance.now()];
  await wait(MEASURED_MS);
  // Divides by the time that really passed, as timers can fire late: 4.0 s used before and 4.6 s
  // after, 5 s apart, give 0.12.
  const share = ((await used()) - before) / ((performance.now() - start) / 1000);
  await browser.close();
  return share;
}

/** A page that does nothing but send the microphone; if wanted through an audio context, which leaves it as it is. */
async function barePage(folder: string): Promise<{ url: string; close(): Promise<void> }> {
  const pageFolder = path.join(folder, 'page');
  mkdirSync(path.join(pageFolder, 'assets'), { recursive: true });
  await build({
    stdin: {
      contents: `import { Room } from 'livekit-client';
        window.talk = async (url, token, isProcessed) => {
          const room = new Room();
          await room.connect(url, token);
          if (!isProcessed) return room.localParticipant.setMicrophoneEnabled(true);
          const microphone = await navigator.mediaDevices.getUserMedia({ audio: true });
          const context = new AudioContext({ sampleRate: 48000 });
          await context.resume();
          const sent = new MediaStreamAudioDestinationNode(context, { channelCount: 1 });
          context.createMediaStreamSource(microphone).connect(sent);
          await room.localParticipant.publishTrack(sent.stream.getAudioTracks()[0], { source: 'microphone' });
        };`,
      resolveDir: import.meta.dirname,
    },
    bundle: true,
    minify: true,
    format: 'esm',
    outfile: path.join(pageFolder, 'assets/page.js'),
  });
  const html = '<!doctype html><script type="module" src="./assets/page.js"></script>';
  writeFileSync(path.join(pageFolder, 'index.html'), html);
  return createServer({ pageFolder });
}

/**
 * Gets the voice address and token from the app's server, as a new person there, but opens the
 * bare page with them. The page stays open and goes on sending after this returns, until the
 * browser is closed.
 */
async function sendBare(
  url: string,
  bare: { url: string },
  browser: Browser,
  isProcessed: boolean,
): Promise<void> {
  const { token, voiceChannel } = await signUp(url);
  const room = await ask<{ url: string; token: string }>(url, 'POST /api/voice/token', token, {
    channel_id: voiceChannel.id,
  });
  const page = await browser.newPage({ viewport: { width: 1440, height: 900 } });
  await page.goto(bare.url);
  await page.waitForFunction('window.talk');
  // The list is written into the call as JSON and spread into its three arguments. `evaluate`
  // waits for the promise of `talk`, so measuring doesn't begin before the microphone is
  // published.
  await page.evaluate(`window.talk(...${JSON.stringify([room.url, room.token, isProcessed])})`);
}

/**
 * Counts on a new account being in a server already, with a voice channel in the first one;
 * nothing here creates either.
 */
async function signUp(url: string): Promise<{ token: string; voiceChannel: Channel }> {
  count += 1;
  const account = { username: `bench.ses${count}`, password: 'uzun bir şifre' };
  const { token } = await ask<Session>(url, 'POST /api/auth/register', undefined, account);
  const { servers } = await ask<Me>(url, 'GET /api/me', token);
  const { channels } = await ask<ServerPayload>(url, `GET /api/servers/${servers[0]!.id}`, token);
  return { token, voiceChannel: channels.find(({ kind }) => kind === 'voice')! };
}

async function ask<Answer>(url: string, words: string, token?: string, body?: object): Promise<Answer> {
  const [method, address] = words.split(' ');
  // The body is left out altogether when none is given, because `fetch` refuses one with GET.
  const response = await fetch(url + address, {
    method,
    headers: token ? { authorization: `Bearer ${token}` } : {},
    ...(body && { body: JSON.stringify(body) }),
  });
  return (await response.json()) as Answer;
}

/** Two seconds that the microphone hears again and again: of beeps the page would draw each. */
function hum(loudness: number): Buffer {
  const rate = 48_000;
  const samples = 2 * rate;
  // A header of 44 bytes, then 2 bytes for each sample: 96,000 samples make 192,044 bytes.
  const file = Buffer.alloc(44 + 2 * samples);
  file.write('RIFF', 0);
  file.writeUInt32LE(36 + 2 * samples, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16);
  // Uncompressed samples, then one channel. The numbers after them are samples per second, bytes
  // per second, bytes per sample and bits per sample, and must agree with what the loop writes.
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(rate, 24);
  file.writeUInt32LE(2 * rate, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write('data', 36);
  file.writeUInt32LE(2 * samples, 40);
  for (let at = 0; at < samples; at += 1) {
    // 220 Hz for two seconds is 440 whole waves, so the end meets the beginning without a jump
    // when the file repeats.
    const wave = Math.sin((2 * Math.PI * 220 * at) / rate);
    // A loudness of 0.2 gives a peak of about 6,553; well above 1 the value would no longer fit in
    // 16 bits and the write would throw.
    file.writeInt16LE(Math.round(32_767 * loudness * wave), 44 + 2 * at);
  }
  return file;
}
