/**
 * How many people this server carries in one voice channel, all talking at once and hearing each other, and how much
 * of a processor that takes: the people are a process of their own, which this file is too. Then how a shared picture
 * and the voice beside it come over lines that lose packets or are narrow.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { setTimeout as wait } from 'node:timers/promises';
import { AccessToken } from 'livekit-server-sdk';
import { chromium, type Page } from 'playwright-core';
import { Caller, startLiveKit } from '../src/server/rooms/testing.ts';
import { createServer as createKorva } from '../src/server/server.ts';
import { browserPath } from '../tools/browser.mjs';
import { startRelay, type Line } from '../tools/relay.ts';
import { arrive, join } from './voice.ts';

const STEPS = [15, 30, 40, 50];
const MEASURED_MS = 4000;
/** Each voice sends a packet so often. */
const VOICE_MS = 20;
/** Of one processor: with more people it would be full, and they could not even enter any more. */
const FULL = 0.8;

interface Heard {
  received: number;
  lost: number;
}

export const run = async (): Promise<Record<string, number>> => ({
  ...(await countPeople()),
  ...(await shareOverLines()),
});

async function countPeople(): Promise<Record<string, number>> {
  const keys = { key: 'bench', secret: 'only for this measurement' };
  const rooms = await startLiveKit(keys);
  const people = fork(import.meta.filename);
  await once(people, 'message');
  const ask = async (question: object) => {
    people.send(question);
    return ((await once(people, 'message')) as [Heard])[0];
  };
  let carried = 0;
  let share = 0;
  for (const count of STEPS) {
    const names = Array.from({ length: count - carried }, (_, index) => String(carried + index));
    const tokens = names.map((identity) => {
      const token = new AccessToken(keys.key, keys.secret, { identity });
      token.addGrant({ roomJoin: true, room: 'bench' });
      return token.toJwt();
    });
    await ask({ url: rooms.address, tokens: await Promise.all(tokens) });
    // Until the last newcomers are heard by everybody.
    await wait(2000);
    await ask({});
    const [before, start] = [process.cpuUsage(), performance.now()];
    await wait(MEASURED_MS);
    const { user, system } = process.cpuUsage(before);
    const used = (user + system) / 1000 / (performance.now() - start);
    const { received, lost } = await ask({});
    // On a busy computer it may be the people who are too slow: then there may be room for more.
    const due = (count * (count - 1) * MEASURED_MS) / VOICE_MS;
    if (lost || received < due * 0.9) break;
    [carried, share] = [count, used];
    if (used > FULL) break;
  }
  people.kill();
  rooms.close();
  return {
    'people who all talk at once and lose nothing': carried,
    'processors used for them': share,
    'processors used for each of them': share / carried,
  };
}

const LINE_MS = 10_000;
/** Until pages have found out what a line takes now. */
const SETTLING_MS = 4000;
const NARROW = 4000;
/** Of the bitrate that the sharer chose, 7.5 Mbit/s. */
const FULL_QUALITY = 0.9 * 7_500_000;
const LONGEST_MS = 40_000;

/** Since the connection began. */
interface Figures {
  /** Pictures. */
  sent: number;
  seen: number;
  /** Bits a second that the picture may take. */
  quality: number;
  /** Sound that was made up because the real one didn't come in time. */
  missing: number;
  heard: number;
}

/** One friend shares a picture that never rests, and talks; the other looks on. */
async function shareOverLines(): Promise<Record<string, number>> {
  const server = await createKorva({ pageFolder: 'dist/page' });
  const relay = await startRelay(Number(new URL(server.url).port), 2);
  const args = ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'];
  const browsers = await Promise.all(
    relay.ports.map(() => chromium.launch({ executablePath: browserPath(), args })),
  );
  const pages = await Promise.all(
    browsers.map((browser, index) =>
      arrive(server.url, browser, 'off', (page) => page.addInitScript(liveOnLine, relay.ports[index]!)),
    ),
  );
  const [sharer, viewer] = pages as [Page, Page];
  const setLine = (line: Line, end: 0 | 1) => relay.set(relay.ports[end]!, line);
  const look = async () => {
    const [here, there] = await Promise.all(pages.map((page) => page.evaluate('figures()')));
    return { ...(there as Figures), sent: (here as Figures).sent, quality: (here as Figures).quality };
  };
  const watch = async () => {
    const before = await look();
    await wait(LINE_MS);
    const after = await look();
    const more = (figure: keyof Figures) => after[figure] - before[figure];
    return {
      seen: (100 * more('seen')) / more('sent'),
      rate: (1000 * more('seen')) / LINE_MS,
      missing: (100 * more('missing')) / more('heard'),
    };
  };
  const untilFull = async () => {
    const start = performance.now();
    while ((await look()).quality < FULL_QUALITY && performance.now() - start < LONGEST_MS) await wait(200);
    return (performance.now() - start) / 1000;
  };

  const figures: Record<string, number> = {};
  try {
    for (const page of pages) await join(page);
    await sharer.getByRole('button', { name: 'Ekranını yayınla' }).first().click();
    await sharer.getByRole('button', { name: 'Yayına başla' }).click();
    await viewer.getByRole('button', { name: 'Oturma Odası', exact: true }).click();
    await viewer
      .getByRole('button', { name: /yayınını izle/ })
      .first()
      .click();
    figures['seconds until a share has its full quality'] = await untilFull();
    for (const end of [0, 1] as const) {
      const [whose, way] = end ? ['viewer', 'down'] : ['sharer', 'up'];
      setLine({ [way]: { loses: 0.05 } }, end);
      await wait(SETTLING_MS);
      figures[`${whose} loses 5 %: % of the pictures seen (at least 90)`] = (await watch()).seen;
      setLine({ [way]: { carries: NARROW } }, end);
      await wait(SETTLING_MS);
      const { rate, missing } = await watch();
      figures[`${whose} has 4 Mbit/s: pictures a second (at least 15)`] = rate;
      figures[`${whose} has 4 Mbit/s: % of the voice missing (at most 1)`] = missing;
      setLine({}, end);
      figures[`${whose}’s line wide again: seconds to full quality (at most 15)`] = await untilFull();
    }
  } finally {
    await Promise.all(browsers.map((browser) => browser.close()));
    relay.close();
    await server.close();
  }
  return figures;
}

/** Runs in a page: it reaches the room through this port, and shares a picture that changes everywhere, all the time. */
function liveOnLine(port: number): void {
  const connections = new Set<RTCPeerConnection>();
  const setRemoteDescription: (
    this: RTCPeerConnection,
    description: RTCSessionDescriptionInit,
  ) => Promise<void> = RTCPeerConnection.prototype.setRemoteDescription;
  RTCPeerConnection.prototype.setRemoteDescription = function ({ type, sdp }: RTCSessionDescriptionInit) {
    connections.add(this);
    return setRemoteDescription.call(this, { type, sdp: sdp?.replace(/\d+(?= typ host)/g, String(port)) });
  };
  navigator.mediaDevices.getDisplayMedia = async () => {
    const [noise, screen] = [64, 1280].map((width) =>
      Object.assign(document.createElement('canvas'), { width, height: (width * 9) / 16 }),
    ) as [HTMLCanvasElement, HTMLCanvasElement];
    const pencil = noise.getContext('2d')!;
    const picture = pencil.createImageData(noise.width, noise.height);
    setInterval(() => {
      for (let at = 0; at < picture.data.length; at += 4) {
        picture.data.fill(90 + 70 * Math.random(), at, at + 3);
        picture.data[at + 3] = 255;
      }
      pencil.putImageData(picture, 0, 0);
      screen.getContext('2d')!.drawImage(noise, 0, 0, screen.width, screen.height);
    }, 33);
    return screen.captureStream(30);
  };
  Object.assign(window, {
    async figures(): Promise<Figures> {
      const figures: Figures = { sent: 0, seen: 0, quality: 0, missing: 0, heard: 0 };
      for (const connection of connections) {
        for (const part of (await connection.getStats()).values()) {
          if (part.type === 'outbound-rtp' && part.kind === 'video') {
            figures.sent += part.framesSent;
            figures.quality = part.targetBitrate;
          }
          if (part.type === 'inbound-rtp' && part.kind === 'video') figures.seen += part.framesDecoded;
          if (part.type === 'inbound-rtp' && part.kind === 'audio') {
            figures.missing += part.concealedSamples - part.silentConcealedSamples;
            figures.heard += part.totalSamplesReceived;
          }
        }
      }
      return figures;
    },
  });
}

/** In the people's process: lets more of them in, or tells what they have heard since the last time. */
const callers: Caller[] = [];
process.on('message', async ({ url, tokens = [] }: { url: string; tokens?: string[] }) => {
  const newcomers = await Promise.all(tokens.map((token) => Caller.enter(url, token, STEPS.at(-1))));
  await Promise.all(newcomers.map((caller) => caller.talk()));
  callers.push(...newcomers);
  const heard: Heard = { received: 0, lost: 0 };
  for (const caller of callers) {
    heard.received += caller.received;
    heard.lost += caller.lost;
    Object.assign(caller, { received: 0, lost: 0 });
  }
  process.send!(heard);
});
if (process.send) process.on('disconnect', () => process.exit());
process.send?.('ready');
