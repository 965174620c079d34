import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { setupAimedClicks } from './aimed-clicks.ts';

setupAimedClicks();

let clicked: string[];

// The clock goes on from test to test.
beforeAll(() => void vi.useFakeTimers({ toFake: ['performance'] }));
afterAll(() => void vi.useRealTimers());
beforeEach(() => {
  document.body.innerHTML = `
    <style>button { display: block; width: 200px; height: 40px }</style>
    <div id="list"><button>Oyun</button><button>Müzik</button></div>`;
  document.body.style.margin = '0';
  clicked = [];
  // What was before this test is long ago.
  vi.advanceTimersByTime(5000);
  document.body.onclick = ({ target }) => void clicked.push((target as Element).textContent);
});

const later = (ms: number) => vi.advanceTimersByTime(ms);

interface Hand {
  /** Beside the middle of the first button. */
  x?: number;
  y?: number;
  pointerType?: string;
}

function send(types: string[], { x = 0, y = 0, pointerType = 'mouse' }: Hand = {}): void {
  const place = { clientX: 100 + x, clientY: 20 + y, bubbles: true, cancelable: true };
  for (const type of types) {
    const event = type.startsWith('pointer')
      ? new PointerEvent(type, { ...place, pointerType, isPrimary: true })
      : new MouseEvent(type, { ...place, detail: 1 });
    Object.defineProperty(event, 'timeStamp', { value: performance.now() });
    document.elementFromPoint(place.clientX, place.clientY)!.dispatchEvent(event);
  }
}

const point = (hand?: Hand) => send(['pointerover', 'pointermove'], hand);
const press = (hand?: Hand) => send(['pointerdown', 'mousedown', 'pointerup', 'mouseup', 'click'], hand);

/** Changes the page; the browser tells what is under the pointer then. */
async function change(act: () => void): Promise<void> {
  act();
  await Promise.resolve();
  send(['pointerover']);
}

const somebodyComes = () =>
  change(() => document.getElementById('list')!.insertAdjacentHTML('afterbegin', '<button>Ece</button>'));
const dialogOpens = () =>
  change(() =>
    document.body.insertAdjacentHTML(
      'beforeend',
      '<div role="dialog" style="position: fixed; inset: 0"><button>Sil</button></div>',
    ),
  );
const makesPlace = () => change(() => document.querySelector('button')!.remove());
const finger: Hand = { pointerType: 'touch', x: 10 };

test.each<[string, () => unknown, string[]]>([
  ['a list that moves gives no click to the neighbour', async () => (await somebodyComes(), press()), []],
  [
    'until one can have seen it',
    async () => {
      await somebodyComes();
      later(450);
      press();
    },
    ['Ece'],
  ],
  [
    'one may go after the row that moved away',
    async () => {
      await somebodyComes();
      point({ y: 40 });
      press({ y: 40 });
    },
    ['Oyun'],
  ],
  [
    'what the wheel has brought is meant',
    async () => {
      send(['wheel']);
      await somebodyComes();
      press();
    },
    ['Ece'],
  ],
  [
    'so is what lay under a dialog that a key has closed',
    async () => {
      await dialogOpens();
      document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
      later(400);
      await change(() => document.querySelector('[role="dialog"]')!.remove());
      press();
    },
    ['Oyun'],
  ],
  [
    'however quick the hands are',
    async () => {
      await dialogOpens();
      document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
      point({ x: 2 });
      later(200);
      await change(() => document.querySelector('[role="dialog"]')!.remove());
      press();
    },
    ['Oyun'],
  ],
  [
    'a double click doesn’t answer the question that it opens',
    async () => {
      press();
      await dialogOpens();
      later(200);
      press({ x: 2 });
      later(450);
      press();
    },
    ['Oyun', 'Sil'],
  ],
  [
    'nor what takes the place of its button, under a finger either',
    async () => {
      press(finger);
      await makesPlace();
      later(200);
      press({ ...finger, y: 8 });
    },
    ['Oyun'],
  ],
  [
    'a finger that has written since is meant: the next message can be sent at once',
    async () => {
      press(finger);
      document.querySelector('button')!.remove();
      await Promise.resolve();
      document.body.dispatchEvent(new InputEvent('input', { bubbles: true }));
      later(200);
      press(finger);
    },
    ['Oyun', 'Müzik'],
  ],
  [
    'a double click doesn’t close what it has opened',
    () => {
      press();
      document.querySelector('button')!.setAttribute('aria-expanded', 'true');
      later(200);
      press();
      later(400);
      press();
    },
    ['Oyun', 'Oyun'],
  ],
  [
    'quick presses of one button all count',
    () => {
      for (let n = 0; n < 4; n++) {
        press({ x: n });
        later(60);
      }
    },
    ['Oyun', 'Oyun', 'Oyun', 'Oyun'],
  ],
  [
    'so do those on what moves with them',
    async () => {
      document.getElementById('list')!.dataset.ownMoves = '';
      point();
      press();
      await makesPlace();
      press();
    },
    ['Oyun', 'Müzik'],
  ],
])('%s', async (_, happens, expected) => {
  point();
  later(1000);
  await happens();
  expect(clicked).toEqual(expected);
});
