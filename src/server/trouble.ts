/** Lets tests have the real server misbehave: lost connections, late or lost answers, refused requests. */
import type { Readable } from 'node:stream';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { SERVER_MARK } from '../domain/frames.ts';
import type { Id } from '../domain/records.ts';
import { findSession } from './accounts/sessions.ts';
import { readJson } from './core/body.ts';
import { tick } from './core/clock.ts';
import { newId } from './core/ids.ts';
import type { Korva } from './core/korva.ts';
import { cutRooms } from './rooms/rooms.ts';

export interface TroubleRule {
  /** "POST /api/channels": what the request's method and path begin with. */
  on: string;
  /** Whose requests, where several tests share a server; without it everybody's. */
  of?: Id;
  /** Answers this status without doing anything. */
  status?: number;
  /** Goes with the status: what another server would have, such as GIFs. */
  answer?: object | string;
  /** Goes with the status: it is a proxy that answers, or a hotel's sign-in page. */
  isForeign?: boolean;
  /** Does the work, and holds the answer back until the trouble ends. */
  hold?: boolean;
  /** Does the work, and in place of the answer sends what nobody understands. */
  drop?: boolean;
  /** How many requests; all until the end when missing. */
  times?: number;
}

interface MadeTrouble {
  id: Id;
  /** When a request has met it. What is held back is done by then. */
  met: Promise<void>;
  end: () => void;
}

export interface Trouble {
  /** The first that fits a request is the one that it meets. */
  add: (rule: TroubleRule) => MadeTrouble;
  /** Cuts the gateway connections, of one person or of all. */
  cut: (userId?: string) => void;
  /** Cuts the connections to media rooms, of one person or of all; sound and picture go on. */
  cutRooms: (userId?: string) => void;
  /** Lets all that comes over somebody's open gateway connections come so many milliseconds later. */
  slow: (userId: string, delay: number) => void;
  /** Does at once what waits for the clock, so that tests need not. */
  tick: () => void;
  /** All is well again. */
  end: () => void;
}

interface Running extends MadeTrouble {
  rule: TroubleRule;
  left: number;
  meet: () => void;
  over: Promise<void>;
}

export function makeTrouble(app: FastifyInstance, korva: Korva, isOn: boolean): Trouble {
  const running = new Map<Id, Running>();
  const trouble: Trouble = {
    add(rule) {
      const [met, meet] = signal();
      const [over, finish] = signal();
      const id = newId();
      const end = () => {
        running.delete(id);
        finish();
      };
      const made = { id, rule, left: rule.times ?? Infinity, met, meet, over, end };
      running.set(id, made);
      return made;
    },
    cut(userId) {
      for (const connection of korva.hub.all()) {
        if (!userId || connection.userId === userId) connection.socket.terminate();
      }
    },
    cutRooms: (userId) => cutRooms(korva, userId),
    slow(userId, delay) {
      for (const { socket } of korva.hub.of(userId)) {
        const send = socket.send.bind(socket) as (...message: unknown[]) => void;
        socket.send = (...message: unknown[]) => void setTimeout(send, delay, ...message);
      }
    },
    tick: () => tick(korva),
    end: () => running.forEach(({ end }) => end()),
  };
  if (!isOn) return trouble;

  const fits = ({ method, url, headers }: FastifyRequest, { rule: { on, of }, left }: Running) =>
    left > 0 &&
    `${method} ${url}`.startsWith(on) &&
    (!of || findSession(korva, headers.authorization)?.user.id === of);
  const answersLate = new WeakMap<FastifyRequest, Running>();

  app.addHook('onRequest', async (request, reply) => {
    const found = [...running.values()].find((one) => fits(request, one));
    if (!found) return;
    found.left -= 1;
    if (!found.rule.status) return void answersLate.set(request, found);
    if (found.rule.isForeign) reply.removeHeader(SERVER_MARK);
    await reply.status(found.rule.status).send(found.rule.answer);
    found.meet();
  });
  app.addHook('onSend', async (request) => {
    const found = answersLate.get(request);
    if (!found) return;
    found.meet();
    if (found.rule.hold) await found.over;
    if (!found.rule.drop) return;
    // Not just an end: browsers would send the request once more by themselves.
    request.raw.socket.end('?\r\n\r\n');
    await new Promise(() => {});
  });

  // Page tests run in a browser and ask over the network.
  app.post('/trouble', async (request, reply) => {
    const asked = (await readJson(request.body as Readable, 10_000)) as TroubleRule & {
      cut?: string;
      cutRooms?: string;
      slow?: string;
      delay?: number;
    };
    if (asked.cut) trouble.cut(asked.cut);
    else if (asked.cutRooms) trouble.cutRooms(asked.cutRooms);
    else if (asked.slow) trouble.slow(asked.slow, asked.delay ?? 0);
    else return reply.send({ id: trouble.add(asked).id });
    return reply.status(204).send();
  });
  app.get<{ Params: { id: Id } }>('/trouble/:id', async ({ params }, reply) => {
    await running.get(params.id)?.met;
    return reply.status(204).send();
  });
  app.delete<{ Params: { id: Id } }>('/trouble/:id', async ({ params }, reply) => {
    running.get(params.id)?.end();
    return reply.status(204).send();
  });
  return trouble;
}

/** A promise, and what fulfils it. */
function signal(): [Promise<void>, () => void] {
  let fulfil!: () => void;
  return [new Promise((resolve) => (fulfil = resolve)), () => fulfil()];
}
