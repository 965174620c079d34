#!/usr/bin/env node
/**
 * Plays the Windows program that records sound, watches keys and reads media sessions. It notes what it is told in
 * the file KORVA_HELPER_LOG; what it says in each mode is fixed, so that tests know it.
 */
import { appendFileSync } from 'node:fs';

const [, , mode, ...args] = process.argv;
const note = (text) =>
  process.env.KORVA_HELPER_LOG && appendFileSync(process.env.KORVA_HELPER_LOG, `${text}\n`);
const say = (text) => process.stdout.write(text);
const pause = (ms) => new Promise((resolve) => setTimeout(resolve, ms));
const { ppid } = process;
/** Keeps running until it is ended, or left behind. */
const stay = () => setInterval(() => process.ppid === ppid || process.exit(), 500);

/** Sound by window: 1 plays, 2 stays silent, 3 ends at once. */
async function record(window) {
  if (window === '3') {
    process.stderr.write('{"device":"ho');
    await pause(20);
    process.stderr.write('parlör"}\npencere yok\n');
    process.exitCode = 2;
    return;
  }
  stay();
  for (let at = 0; window === '1' && at < 5; at++) {
    say(Buffer.from([at, 1, 2, 3, 4, 5, 6]));
    await pause(10);
  }
}

const song = {
  title: 'Gülpembe',
  artist: 'Barış Manço',
  album: 'Sözüm Meclisten Dışarı',
  thumb: '',
  thumb_type: '',
};

/** A browser first, then a music program, its cover, a line that is none, and silence; letters come in pieces. */
async function playMusic() {
  const tab = { ...song, app: 'Chrome', title: 'Video' };
  const player = { ...song, app: 'Spotify.exe' };
  const covered = { ...player, thumb: 'aGk=', thumb_type: 'image/png' };
  const lines = [[tab, player], [player], [covered], 'yarım', []].map((line) => `${JSON.stringify(line)}\n`);
  for (const byte of Buffer.from(lines.join(''))) {
    say(Buffer.from([byte]));
    if (byte === 10) await pause(30);
  }
  stay();
}

/** Presses every key that it is told to watch, once, and never lets go. */
function watchKeys() {
  const down = new Set();
  process.stdin.on('data', (data) => {
    for (const line of String(data).trim().split('\n')) {
      note(line);
      for (const id of line.split(' ').slice(1)) {
        if (!down.has(id)) say(`d ${id}\n`);
        down.add(id);
      }
    }
  });
  process.stdin.on('end', () => process.exit(0));
}

note([mode, ...args].join(' '));
if (mode === '--hwnd') await record(args[0]);
if (mode === '--media') await playMusic();
if (mode === '--keys') watchKeys();
if (mode === '--windows') say(process.env.KORVA_HELPER_WINDOWS ?? '');
