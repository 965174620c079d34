/**
 * What friends hear and see of each other, beside a plain connection from page to page: how late a voice comes, also
 * after it was muted, and how true a shared text is.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { chromium, type Page } from 'playwright-core';
import { createServer } from '../src/server/server.ts';
import { browserPath } from '../tools/browser.mjs';
import { arrive, join } from './voice.ts';

const MUTES = 3;
const MUTED_MS = 1000;
/** Until a text that rests is as sharp as it gets. */
const SHARP_AFTER_MS = 8000;

/**
 * `giveSenses` puts these on the page's `window`, where each `evaluate` finds them; functions of
 * this module can't be called from there.
 */
interface Senses {
  /** ms; of the stream that this element plays. */
  lateness(element: HTMLMediaElement): Promise<number>;
  /** dB; the more, the truer. */
  likeness(video: HTMLVideoElement): number;
  /** Sends the microphone or the screen to itself. */
  direct(kind: 'audio' | 'video'): Promise<HTMLVideoElement>;
}

export async function run(): Promise<Record<string, number>> {
  const server = await createServer({ pageFolder: 'dist/page' });
  const args = ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'];
  const browser = await chromium.launch({ executablePath: browserPath(), args });
  // Both scripts run before those of the page, so the choice of mode and the false microphone and
  // screen are there when the page first asks for them.
  const friend = (mode: string) =>
    arrive(server.url, browser, 'off', async (page) => {
      await page.addInitScript(
        (share) => localStorage.setItem('korva.share', share),
        JSON.stringify({ mode }),
      );
      await page.addInitScript(giveSenses);
    });
  const hear = async (page: Page) => {
    const player = page.locator('#korva-audio audio');
    // An audio element without controls is never visible, so waiting for the default state would
    // not end.
    await player.waitFor({ state: 'attached' });
    return player.evaluate((element) => (window as unknown as Senses).lateness(element as HTMLAudioElement));
  };
  try {
    const figures: Record<string, number> = {};
    const [talker, listener] = [await friend('motion'), await friend('motion')];
    // Both ends are in the talker's page and no server lies between them. This is the figure to
    // hold the next ones against: what they have more comes from the way through the channel.
    figures['ms from mouth to ear, page to page'] = await talker.evaluate(async () => {
      const { direct, lateness } = window as unknown as Senses;
      return lateness(await direct('audio'));
    });
    await join(listener);
    await join(talker);
    figures['ms from mouth to ear in a channel'] = await hear(listener);
    // The button has the same name in both states: the first click mutes, the second lets the
    // voice through again. The second wait gives it time to come back before the next round or the
    // measurement.
    for (let mute = 0; mute < MUTES; mute += 1) {
      await talker.getByRole('button', { name: 'Sustur' }).click();
      await wait(MUTED_MS);
      await talker.getByRole('button', { name: 'Sustur' }).click();
      await wait(MUTED_MS);
    }
    figures[`after ${MUTES} mutes`] = await hear(listener);
    // The time is handed over as an argument, as the constants of this module don't exist in the
    // page.
    figures['dB by which a text is true, page to page'] = await talker.evaluate(async (sharpAfter) => {
      const { direct, likeness } = window as unknown as Senses;
      const video = await direct('video');
      await new Promise((resolve) => setTimeout(resolve, sharpAfter));
      return likeness(video);
    }, SHARP_AFTER_MS);
    await talker.close();
    await listener.getByRole('button', { name: 'Oturma Odası', exact: true }).click();
    for (const mode of ['motion', 'detail']) {
      const sharer = await friend(mode);
      await join(sharer);
      await sharer.getByRole('button', { name: 'Ekranını yayınla' }).first().click();
      await sharer.getByRole('button', { name: 'Yayına başla' }).click();
      // Browsers may slow down pages in the background, and here the viewer has to draw the video.
      await listener.bringToFront();
      const watch = listener.getByRole('button', { name: /yayınını izle/ });
      await watch.first().click();
      const video = listener.locator('.stream-viewer video').first();
      await video.waitFor();
      await wait(SHARP_AFTER_MS);
      figures[`shared as “${mode}”`] = await video.evaluate((element) =>
        (window as unknown as Senses).likeness(element as HTMLVideoElement),
      );
      await sharer.getByRole('button', { name: 'Bağlantıyı kes' }).first().click();
      // Otherwise the next round could find the old video and measure that one.
      await video.waitFor({ state: 'detached' });
      await sharer.close();
    }
    return figures;
  } finally {
    await browser.close();
    await server.close();
  }
}

/** Runs in a page: its microphone beeps at every other full second, and its screen is a page of text. */
function giveSenses(): void {
  // Beeps start where the clock is a multiple of this, so the remainder at which one is heard is
  // its lateness. This holds only below two seconds: a beep 2100 ms late would read as 100.
  const PERIOD = 2000;
  const BEEPS = 5;
  // Draws the same picture each time, so `likeness` can make the original anew instead of having
  // it sent. 54 lines of 20 px fill the height of 1080.
  const screen = (): HTMLCanvasElement => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 1920, height: 1080 });
    const pen = canvas.getContext('2d')!;
    pen.fillStyle = '#1e1e1e';
    pen.fillRect(0, 0, canvas.width, canvas.height);
    pen.font = '14px monospace';
    for (let line = 0; line < 54; line += 1) {
      pen.fillStyle = ['#6a9955', '#d4d4d4', '#569cd6', '#ce9178'][line % 4]!;
      pen.fillText(
        `${line} const answer = await ask('POST /api/messages', { content }); // `.repeat(3),
        8,
        18 + line * 20,
      );
    }
    return canvas;
  };
  const microphone = (): MediaStream => {
    const context = new AudioContext();
    const output = new MediaStreamAudioDestinationNode(context, { channelCount: 1 });
    // A microphone is never quite silent; without this one the context would stand still between the beeps.
    const hiss = new ConstantSourceNode(context, { offset: 1e-5 });
    hiss.connect(output);
    hiss.start();
    setInterval(() => {
      const tone = new OscillatorNode(context, { frequency: 800 });
      tone.connect(output);
      // Reckoned anew from the clock for each beep, so errors don't add up: at 1500 ms into the
      // period the tone starts in 0.5 s.
      const start = context.currentTime + (PERIOD - (Date.now() % PERIOD)) / 1000;
      tone.start(start);
      tone.stop(start + 0.2);
    }, PERIOD);
    return output.stream;
  };
  const shared = (): MediaStream => {
    const canvas = screen();
    const pen = canvas.getContext('2d')!;
    // A canvas gives its stream a new frame only when something is drawn on it. Drawing it onto
    // itself keeps frames coming while the picture stays the same.
    setInterval(() => pen.drawImage(canvas, 0, 0), 33);
    return canvas.captureStream(30);
  };
  navigator.mediaDevices.getUserMedia = async () => microphone();
  navigator.mediaDevices.getDisplayMedia = async () => shared();
  const senses: Senses = {
    async lateness(element) {
      const context = new AudioContext();
      // The 256 samples are about 5 ms of sound at 48 kHz, looked at about every 2 ms, which
      // bounds how exact the result can be.
      const ear = new AnalyserNode(context, { fftSize: 256 });
      context.createMediaStreamSource(element.srcObject as MediaStream).connect(ear);
      const samples = new Float32Array(ear.fftSize);
      const late: number[] = [];
      // Starts at now, so a beep that is already sounding is passed over: its beginning was
      // missed.
      let heardAt = Date.now();
      while (late.length < BEEPS) {
        await new Promise((resolve) => setTimeout(resolve, 2));
        ear.getFloatTimeDomainData(samples);
        if (!samples.some((sample) => Math.abs(sample) > 0.05)) continue;
        // A sound counts as a new beep only after more than 500 ms of quiet, so the 200 ms of one
        // tone give a single figure. Heard 80 ms after a full period, it adds 80.
        if (Date.now() - heardAt > PERIOD / 4) late.push(Date.now() % PERIOD);
        heardAt = Date.now();
      }
      await context.close();
      // The median, so one beep that was held up doesn't change the result.
      return late.sort((a, b) => a - b)[Math.floor(BEEPS / 2)]!;
    },
    likeness(video) {
      const [wanted, seen] = [screen(), screen()].map((canvas, index) => {
        const pen = canvas.getContext('2d')!;
        // The first canvas stays the original; the second is covered by the video, scaled to the
        // same size.
        if (index) pen.drawImage(video, 0, 0, canvas.width, canvas.height);
        return pen.getImageData(0, 0, canvas.width, canvas.height).data;
      }) as [Uint8ClampedArray, Uint8ClampedArray];
      let error = 0;
      for (let at = 0; at < wanted.length; at += 1) error += (wanted[at]! - seen[at]!) ** 2;
      // Peak signal-to-noise ratio. Opacity is 255 in both pictures and never differs, so only
      // three of four bytes count. A mean squared error of 65.025 gives 65025 / 65.025 = 1000,
      // which is 30 dB; equal pictures give Infinity.
      return 10 * Math.log10(255 ** 2 / (error / (wanted.length * 0.75)));
    },
    async direct(kind) {
      const [here, there] = [new RTCPeerConnection(), new RTCPeerConnection()];
      // The two ends are in one page, so candidates are handed over directly. The last event has
      // none, which ends the search.
      here.onicecandidate = ({ candidate }) => candidate && there.addIceCandidate(candidate);
      there.onicecandidate = ({ candidate }) => candidate && here.addIceCandidate(candidate);
      // Muted, so that it may play without a click. It serves for sound too, as `lateness` only
      // takes its stream.
      const video = Object.assign(document.createElement('video'), { muted: true, autoplay: true });
      // Has to be set up before the descriptions are exchanged, as the track arrives during that.
      const hasCome = new Promise<void>((resolve) => {
        there.ontrack = ({ track }) => {
          video.srcObject = new MediaStream([track]);
          resolve();
        };
      });
      const stream = kind === 'audio' ? microphone() : shared();
      here.addTrack(stream.getTracks()[0]!, stream);
      // Without an argument the browser makes the fitting description itself: an offer here, and
      // an answer there once the offer is set. Hence the order of these four steps.
      await here.setLocalDescription();
      await there.setRemoteDescription(here.localDescription!);
      await there.setLocalDescription();
      await here.setRemoteDescription(there.localDescription!);
      await hasCome;
      return video;
    },
  };
  Object.assign(window, senses);
}
