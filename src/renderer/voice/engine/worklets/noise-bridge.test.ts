/*
 * Drives a Bridge by hand, with a plain object in place of the port to the worker. Frames that the
 * bridge sends pile up until a test answers them, so each test decides how late the worker is.
 * Negated samples tell the sounds apart: -0.5 is filtered, 0.5 is the microphone, 0 is silence.
 */
import { expect, test } from 'vitest';
import { Bridge } from './noise-bridge.ts';
import type { BlockMessage, BridgeToPage, BridgeToWorker, WorkerToBridge } from './noise-messages.ts';

const OPTIONS = {
  capacity: 48,
  prefill: 6,
  maxPrefill: 18,
  stallLimit: 188,
  strikeWindow: 3750,
  shrinkAfter: 3750,
};

/** A running bridge. `answer` gives back the oldest blocks that the worker has, made negative. */
function startBridge() {
  const reports: BridgeToPage[] = [];
  const held: BlockMessage[] = [];
  const link = {
    postMessage: (message: BridgeToWorker) => message.type === 'frame' && held.push(message),
    onmessage: undefined as unknown as (event: { data: WorkerToBridge }) => void,
  };
  const bridge = new Bridge(OPTIONS, (report) => reports.push(report));
  // The link has to come first: without one the bridge ignores being made active.
  bridge.receive({ link: link as unknown as MessagePort });
  bridge.receive({ active: true });
  const input = new Float32Array(128).fill(0.5);
  const output = new Float32Array(128);
  const answer = (count = held.length) => {
    for (const message of held.splice(0, count)) {
      message.buffer.forEach((sample, i) => (message.buffer[i] = -sample));
      link.onmessage({ data: message });
    }
  };
  /** Returns the last sample that came out. */
  const play = (blocks = 1, isAnswered = false): number => {
    for (let i = 0; i < blocks; i++) {
      bridge.process([[input]], [[output]]);
      if (isAnswered) answer();
    }
    return output[127]!;
  };
  return { bridge, link, held, reports, play, answer };
}

test('it is silent until enough blocks wait, then plays what the worker made', () => {
  const { play, reports } = startBridge();
  expect(play(6, true)).toBe(0);
  // The seventh block is the first to be played; the fade takes 144 samples, so full level comes
  // in the eighth.
  expect(play(10, true)).toBe(-0.5);
  expect(reports).toEqual([]);
});

test('blocks from before a reset are never heard', () => {
  const { bridge, play, held, answer } = startBridge();
  play(8);
  const late = held.splice(0);
  bridge.receive({ active: true });
  // Eight late blocks would be enough to start playing, as the prefill is 6. Only their older
  // epoch keeps them out.
  held.push(...late);
  answer();
  expect(play(20)).toBe(0);
  answer();
  expect(play(3)).toBe(-0.5);
});

test('a worker that no longer answers is given up, and the microphone goes on as it is', () => {
  const { play, reports } = startBridge();
  play(20, true);
  // Exactly the stall limit, which is still allowed; the next block exceeds it. Running dry is
  // reported meanwhile, so only faults are looked at.
  play(188);
  expect(reports.filter(({ type }) => type === 'fault')).toEqual([]);
  play();
  expect(reports.at(-1)).toMatchObject({ type: 'fault', reason: 'worker-stalled' });
  expect(play(2)).toBe(0.5);
});

test('each time it runs dry more blocks have to wait; at the most, the third time ends it', () => {
  const { play, answer, reports } = startBridge();
  for (let times = 0; times < 7; times++) {
    // So many that it starts to play, then none.
    play(20);
    answer();
    play(20);
    answer();
  }
  // The prefill grows from 6 by 3 up to 18. Then two strikes report 18 again and the third is the
  // fault; a failed bridge reports nothing more, so the remaining rounds add nothing.
  expect(reports.map((report) => ('prefill' in report ? report.prefill : report.reason))).toEqual([
    9,
    12,
    15,
    18,
    18,
    18,
    'worker-underrun',
  ]);
});
