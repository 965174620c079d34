/** Korva in Firefox, as Debian has it. */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { createInterface } from 'node:readline';
import type { Readable } from 'node:stream';
import { WebSocket } from 'ws';
import type { Me, ServerPayload } from '../src/domain/records.ts';
import { onPath } from '../tools/browser.mjs';
import { visit } from './first-visit.ts';
import { expect, type Person, test } from './people.ts';

test.skip(!onPath('firefox-esr'), 'Firefox isn’t on this computer.');

test('somebody signs in with Firefox, reads to the end, writes, sends a photo and hears who comes', async ({
  korva,
  person,
}, info) => {
  // Two friends have pages driven by Playwright, while Firefox signs in as a third account that
  // visit registers. The voice channel is looked up through can's session, because visit hands no
  // token back.
  const can = await person('can');
  const ece = await person('ece');
  const firefox = await openFirefox(korva.url, info.outputPath('profile'));
  await visit(korva, firefox, info.outputPath('tatil.jpg'));

  const me = await can.ask<Me>('GET /api/me');
  const { channels } = await can.ask<ServerPayload>(`GET /api/servers/${me.servers[0]!.id}`);
  const { name } = channels.find(({ kind }) => kind === 'voice')!;
  // The text must match exactly. If no button has it, click fails on undefined, which comes back
  // as exceptionDetails and makes run reject.
  await firefox.run(
    `[...document.querySelectorAll('button')].find(({ textContent }) => textContent === '${name}').click()`,
  );
  // The friends come one after the other, and the count includes those already there: 1 once can
  // has joined, 2 once ece has too.
  for (const [friend, count] of [
    [can, 1],
    [ece, 2],
  ] as const) {
    await joinVoice(friend, name);
    // The script loops in the page every 20 ms and has no end of its own, so the test's time limit
    // stops it when nobody is heard. A player enters the set once, when it isn't paused and one of
    // its samples exceeds 0.001 either way, so a silent player doesn't count.
    await firefox.run(hears(count));
  }

  // Whoever closes the page has left at once.
  await firefox.leave();
  const inVoice = async () =>
    (await can.ask<ServerPayload>(`GET /api/servers/${me.servers[0]!.id}`)).voice_states;
  // Two of the three are left. This has to be seen before close, or killing the browser could be
  // what ended the third one's stay.
  await expect.poll(inVoice).toHaveLength(2);
  await firefox.close();
});

async function joinVoice({ page }: Person, name: string): Promise<void> {
  // The fake microphone beeps, which would count as noise.
  await page.evaluate(() =>
    localStorage.setItem('korva.audio', '{"noise":"off","vadAuto":false,"vadThreshold":-90}'),
  );
  // The settings have to be stored before the reload, so that the page starts with them.
  await page.reload();
  await page
    .getByRole('complementary', { name: 'Kanallar' })
    .getByRole('button', { name, exact: true })
    .click();
}

/** Ends when so many others are heard. */
const hears = (count: number) => `
  const context = new AudioContext();
  const heard = new Set();
  const meters = new Map();
  const samples = new Float32Array(2048);
  while (heard.size < ${count}) {
    for (const player of document.querySelectorAll('#korva-audio audio')) {
      if (!meters.has(player)) {
        const meter = new AnalyserNode(context);
        context.createMediaStreamSource(player.srcObject).connect(meter);
        meters.set(player, meter);
      }
      meters.get(player).getFloatTimeDomainData(samples);
      if (!player.paused && samples.some((sample) => Math.abs(sample) > 0.001)) heard.add(player);
    }
    await new Promise((resolve) => setTimeout(resolve, 20));
  }
  await context.close();`;

const SETTINGS = {
  // A microphone and a sound device, also where there are none, and nobody is asked.
  'media.navigator.streams.fake': true,
  'media.navigator.permission.disabled': true,
  'media.cubeb.force_mock_context': true,
  // The server is on this computer.
  'media.peerconnection.ice.loopback': true,
  'media.peerconnection.ice.obfuscate_host_addresses': false,
  // It needs nothing from elsewhere.
  'network.proxy.type': 1,
};

async function openFirefox(address: string, profile: string) {
  mkdirSync(profile, { recursive: true });
  // Each entry is written as JSON and loses its outer brackets: ["network.proxy.type",1] becomes
  // user_pref("network.proxy.type",1);
  const lines = Object.entries(SETTINGS).map(
    (setting) => `user_pref(${JSON.stringify(setting).slice(1, -1)});`,
  );
  // Firefox reads user.js when it starts, so it has to be there before spawn.
  writeFileSync(path.join(profile, 'user.js'), lines.join('\n'));
  // Port 0 lets the system choose a free one, so runs side by side don't collide. The chosen port
  // is announced on stderr, the one stream that is kept.
  const firefox = spawn('firefox-esr', ['--headless', '--remote-debugging-port=0', '--profile', profile], {
    stdio: ['ignore', 'ignore', 'pipe'],
  });
  const stop = () => firefox.kill('SIGKILL');
  // A failed test must not leave it behind.
  process.once('exit', stop);
  const socket = new WebSocket(`${await addressIn(firefox.stderr)}/session`);
  await once(socket, 'open');

  // Answers find their question by id. Entries stay after they are answered, because the size of
  // the map is the next id: 0, 1, 2 and so on. Removing them would give an id out twice.
  const waiting = new Map<number, (answer: Answer) => void>();
  socket.on('message', (data: Buffer) => {
    const answer = JSON.parse(data.toString()) as Answer;
    // Messages without a known id, such as events, find no entry here and are passed over.
    waiting.get(answer.id)?.(answer);
  });
  async function ask<Result = unknown>(method: string, params: object): Promise<Result> {
    const id = waiting.size;
    // The entry is made before sending, so the answer can't come too early, and a second call made
    // meanwhile gets another id.
    const answered = new Promise<Answer>((resolve) => waiting.set(id, resolve));
    socket.send(JSON.stringify({ id, method, params }));
    const { result, message } = await answered;
    if (message) throw new Error(`${method}: ${message}`);
    return result as Result;
  }
  // The socket was opened without a session, and the commands below need one.
  await ask('session.new', { capabilities: {} });
  const { contexts } = await ask<{ contexts: { context: string }[] }>('browsingContext.getTree', {});
  const { context } = contexts[0]!;
  // This returns once the document is parsed, perhaps before the page has drawn anything. That is
  // why find polls.
  await ask('browsingContext.navigate', { context, url: address, wait: 'interactive' });

  interface Evaluated {
    result: { value: unknown; sharedId?: string };
    exceptionDetails?: { text: string };
  }
  /** In the page, as the body of a function. */
  async function evaluate(script: string): Promise<Evaluated['result']> {
    const { result, exceptionDetails } = await ask<Evaluated>('script.callFunction', {
      functionDeclaration: `async () => { ${script} }`,
      awaitPromise: true,
      target: { context },
    });
    // An error thrown by the script is still a successful answer to the command, so the check for
    // message in ask doesn't catch it.
    if (exceptionDetails) throw new Error(exceptionDetails.text);
    return result;
  }
  return {
    async find(selector: string) {
      // An element comes back with a sharedId. While nothing matches, the result is null and has
      // none.
      const look = async () => (await evaluate(`return document.querySelector('${selector}')`)).sharedId;
      await expect.poll(look, selector).toBeDefined();
      const element = { sharedId: await look() };
      return {
        async type(text: string) {
          // The field is looked up again by its selector, so typing also works after the page has
          // replaced the element. Only choose depends on the element found at first.
          await evaluate(`document.querySelector('${selector}').focus()`);
          // The text is split by code points, each with a press and a release: 'ay' gives four
          // actions. Keys like Enter are single characters too and need no case of their own.
          const actions = [...text].flatMap((value) => [
            { type: 'keyDown', value },
            { type: 'keyUp', value },
          ]);
          await ask('input.performActions', { context, actions: [{ type: 'key', id: 'keys', actions }] });
        },
        choose: (file: string) => ask('input.setFiles', { context, element, files: [file] }),
      };
    },
    run: async <Value>(script: string) => (await evaluate(script)).value as Value,
    leave: () => ask('browsingContext.navigate', { context, url: 'about:blank', wait: 'complete' }),
    async close() {
      socket.close();
      process.off('exit', stop);
      stop();
      // The exit event can't come before this listener, since it isn't emitted within kill itself.
      // After it the profile is no longer in use.
      await once(firefox, 'exit');
    },
  };
}

interface Answer {
  id: number;
  result?: unknown;
  message?: string;
}

/** Firefox tells on which port it listens. */
async function addressIn(output: Readable): Promise<string> {
  for await (const line of createInterface(output)) {
    const address = /listening on (ws:\S+)/.exec(line)?.[1];
    if (address) return address;
  }
  // The output has ended without the line, so Firefox stopped before it listened.
  throw new Error('Firefox has ended.');
}
