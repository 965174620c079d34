/** Lets tests have the real server misbehave: lost connections, late or lost answers, refused requests. */
import type { Readable } from 'node:stream';
import { setTimeout as wait } from 'node:timers/promises';
import type { FastifyInstance } from 'fastify';
import { readJson } from './core/body.ts';
import { tick } from './core/clock.ts';
import type { Korva } from './core/korva.ts';

export interface TroubleRule {
  /** "POST /api/channels": what the request's method and path begin with. */
  on: string;
  /** Answers this status without doing anything. */
  status?: number;
  /** Does the work, and answers so many milliseconds later. */
  delay?: number;
  /** Does the work, and drops the connection in place of the answer. */
  drop?: boolean;
  /** How many requests; all until `end` when missing. */
  times?: number;
  /** Whose trouble it is, where several tests share a server. */
  by?: string;
}

export interface Trouble {
  add: (rule: TroubleRule) => void;
  /** Cuts the gateway connections, of one person or of all. */
  cut: (userId?: string) => void;
  /** Does at once what waits for the clock, so that tests need not. */
  tick: () => void;
  /** All is well again, or what this one has made. */
  end: (by?: string) => void;
}

export function makeTrouble(app: FastifyInstance, korva: Korva, isOn: boolean): Trouble {
  let rules: TroubleRule[] = [];
  const trouble: Trouble = {
    add: (rule) => void rules.push({ ...rule }),
    cut(userId) {
      for (const connection of korva.hub.all()) {
        if (!userId || connection.userId === userId) connection.socket.terminate();
      }
    },
    tick: () => tick(korva),
    end: (by) => void (rules = rules.filter((rule) => by !== undefined && rule.by !== by)),
  };
  if (!isOn) return trouble;

  const take = (words: string, which: (rule: TroubleRule) => unknown): TroubleRule | undefined => {
    const rule = rules.find((r) => words.startsWith(r.on) && which(r) && r.times !== 0);
    if (rule?.times) rule.times--;
    return rule;
  };
  app.addHook('onRequest', async (request, reply) => {
    const rule = take(`${request.method} ${request.url}`, (r) => r.status);
    if (rule) await reply.status(rule.status!).header('access-control-allow-origin', '*').send();
  });
  app.addHook('onSend', async (request) => {
    const rule = take(`${request.method} ${request.url}`, (r) => r.delay || r.drop);
    if (rule?.delay) await wait(rule.delay);
    if (rule?.drop) request.raw.socket.destroy();
  });
  // Page tests run in a browser and ask over the network.
  app.post('/trouble', async (request, reply) => {
    const asked = (await readJson(request.body as Readable, 10_000)) as Partial<TroubleRule> & {
      cut?: string | true;
    };
    if (asked.cut) trouble.cut(asked.cut === true ? undefined : asked.cut);
    else if (asked.on) trouble.add(asked as TroubleRule);
    else trouble.end(asked.by);
    return reply.status(204).send();
  });
  return trouble;
}
