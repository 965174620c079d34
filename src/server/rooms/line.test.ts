import { expect, test } from 'vitest';
import { Line } from './line.ts';

const PACKET = 1200;

/** When the page's clock begins anew, as it does every twelve days. */
const CLOCK_END = 790_000;

/** A line with a queue, and a page that wants 7.5 Mbit/s through it and tells what comes, by a clock of its own. */
function connect() {
  const line = new Line();
  let [now, freeAt, debt, count] = [1000, 0, 0, 0];
  const onTheWay: { number: number; at: number | undefined }[] = [];
  let missing: typeof onTheWay = [];
  /** The longest that a packet waited in the last second. */
  return function send(seconds: number, carries = 100_000_000, loses = 0) {
    let longest = 0;
    for (const end = now + seconds * 1000; now < end; now += 5) {
      for (debt += Math.min(7_500_000, line.limit) / 200; debt > 0; debt -= PACKET * 8) {
        const number = (line.mark() >> 8) & 0xffff;
        const asked = line.ask(number, now);
        freeAt = Math.max(now, freeAt) + (asked * 8000) / carries;
        line.sent(number, PACKET, now);
        const isLost = freeAt - now > 250 || ++count % 100 < loses * 100;
        if (!isLost) freeAt = Math.max(now, freeAt) + (PACKET * 8000) / carries;
        if (now > end - 1000) longest = Math.max(longest, freeAt - now);
        onTheWay.push({ number, at: isLost ? undefined : freeAt + 777_020 });
      }
      if (now % 100) continue;
      // Only what comes shows what is missing before it.
      const newest = onTheWay.findLastIndex(({ at = Infinity }) => at <= now + 777_000);
      const told = onTheWay.splice(0, newest + 1);
      for (const { number, at } of told) line.arrived(number, at && at % CLOCK_END);
      // After something older has come late, pages tell again of what is missing since then.
      missing = [...missing, ...told.filter(({ at }) => at === undefined)].slice(-1000);
      if (now % 1000 === 0) for (const { number } of missing) line.arrived(number, undefined);
      line.judge(now);
    }
    return { limit: line.limit, longest };
  };
}

test('what a line takes is found when it is full, and again when it is wide', () => {
  const send = connect();
  expect(send(5).limit).toBe(Infinity);
  for (const carries of [4_000_000, 800_000]) {
    send(5, carries);
    for (let second = 0; second < 20; second++) {
      const { limit, longest } = send(1, carries);
      expect(limit).toBeGreaterThan(carries * 0.6);
      expect(longest).toBeLessThan(200);
    }
  }
  expect(send(15).limit).toBeGreaterThan(7_500_000);
});

test('a line that only loses packets isn’t narrow, unless it loses very many', () => {
  expect(connect()(20, undefined, 0.1).limit).toBe(Infinity);
  expect(connect()(20, undefined, 0.4).limit).toBeLessThan(7_500_000);
});

test('a line that was cut is as wide as before when it is back', () => {
  const send = connect();
  send(5);
  send(3, undefined, 1);
  expect(send(2).limit).toBe(Infinity);
});
