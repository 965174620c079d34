/** Korva in Safari's engine, as Debian has it. */
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { onPath } from '../tools/browser.mjs';
import { visit } from './first-visit.ts';
import { lastingPort } from './lasting-port.ts';
import { expect, test } from './people.ts';

// Drives WebKit over the WebDriver protocol with plain HTTP requests. openWebKit starts a virtual
// screen, then the driver on it, then a session, and returns find, run and close, which send their
// requests through one shared helper. The test hands that object to visit and then measures a
// small layout of its own in the same page. Where either program is missing, nothing here runs.
test.skip(!onPath('WebKitWebDriver') || !onPath('Xvfb'), 'Safari’s engine isn’t on this computer.');

test('somebody signs in with Safari, reads to the end, writes and sends a photo', async ({
  korva,
}, testInfo) => {
  const browser = await openWebKit(korva.url);
  await visit(korva, browser, testInfo.outputPath('tatil.jpg'));

  // Half as large as its own pixels. When a button and its tooltip's wrapper go, the rest takes their place.
  await browser.run(`
    const row = document.createElement('div');
    row.style.cssText = 'display: flex; position: fixed; left: 0; width: 300px; zoom: 0.5';
    row.innerHTML =
      '<p id="marks" style="display: flex; margin-left: auto">' +
      '<span class="contents"><button><svg style="display: inline" width="100"></svg></button></span><b>Son</b></p>';
    document.body.append(row);`);
  const box = () =>
    browser.run<DOMRect>(`return document.querySelector('#marks > b').getBoundingClientRect().toJSON()`);
  // The row is 300px wide at zoom 0.5, so the text that the auto margin pushes to its right edge
  // ends at 300 × 0.5 = 150.
  expect((await box()).right).toBe(150);
  await browser.run(`document.querySelector('#marks > .contents').remove()`);
  expect((await box()).right).toBe(150);
  await browser.close();
});

/** What WebDriver calls the field that names an element. */
const ELEMENT = 'element-6066-11e4-a52e-4f735466cecf';

/** A window on a screen that nobody sees. */
async function openWebKit(address: string) {
  const started: ChildProcess[] = [];
  // Reads the list only when it runs, so one handler, set before the first spawn, covers both
  // children.
  const stop = () => started.forEach((child) => child.kill('SIGKILL'));
  // A failed test must not leave them behind.
  process.once('exit', stop);
  const screen = spawn('Xvfb', ['-displayfd', '1', '-screen', '0', '1280x800x24'], {
    stdio: ['ignore', 'pipe', 'ignore'],
  });
  started.push(screen);
  // Xvfb picks a display and writes its number to descriptor 1: "99" becomes ":99". The driver
  // needs it in its environment, so it starts after this.
  const display = `:${String(await once(screen.stdout, 'data')).trim()}`;
  const port = lastingPort();
  const env = { ...process.env, DISPLAY: display };
  started.push(spawn('WebKitWebDriver', [`--port=${port}`], { env, stdio: 'ignore' }));

  async function call<Answer>(words: string, body?: object): Promise<Answer> {
    const [method, path] = words.split(' ');
    // Without a body JSON.stringify gives undefined, and the request goes out with none, as fetch
    // demands of a GET.
    const response = await fetch(`http://127.0.0.1:${port}${path}`, { method, body: JSON.stringify(body) });
    const { value } = (await response.json()) as { value: Answer };
    if (!response.ok) throw new Error(`${words}: ${JSON.stringify(value)}`);
    return value;
  }
  await expect(() => call('GET /status')).toPass();
  const { sessionId } = await call<{ sessionId: string }>('POST /session', {
    capabilities: { alwaysMatch: {} },
  });
  const session = `/session/${sessionId}`;
  await call(`POST ${session}/url`, { url: address });

  return {
    async find(selector: string) {
      const found: Record<string, string> = {};
      // Each try writes the element's id into found, from where type reads it.
      const look = async () =>
        Object.assign(
          found,
          await call(`POST ${session}/element`, { using: 'css selector', value: selector }),
        );
      await expect(look, selector).toPass();
      const type = (text: string) => call(`POST ${session}/element/${found[ELEMENT]}/value`, { text });
      // In WebDriver a file field takes its path as typed text.
      return { type, choose: type };
    },
    run: <Answer>(script: string) => call<Answer>(`POST ${session}/execute/sync`, { script, args: [] }),
    async close() {
      await call(`DELETE ${session}`);
      // Only after the session has ended: if that fails, the exit handler is still there to kill
      // the children.
      process.off('exit', stop);
      stop();
    },
  };
}
