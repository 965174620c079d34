#!/usr/bin/env node
/**
 * Stands in for Electron's program where its binary can't be had: runs the same host in Node, with Chromium
 * for its pages. Takes the same arguments, and Playwright's launcher drives it like the real one.
 */
import { readFileSync } from 'node:fs';
import inspector from 'node:inspector';
import Module, { createRequire } from 'node:module';
import path from 'node:path';
import { app } from './app.ts';
import * as electron from './electron.ts';
import { answerRequests } from './requests.ts';

const args = process.argv.slice(2);
process.argv = [process.argv[1]!, ...args];
Object.assign(process, { defaultApp: true, resourcesPath: path.dirname(process.argv[0]!) });
Object.defineProperty(process, 'versions', {
  value: { ...process.versions, electron: 'stage', chrome: 'stage' },
});

const modules = Module as unknown as { _load(name: string, ...rest: unknown[]): unknown };
const load = modules._load;
// A copy, because the launcher of the tests replaces functions in it.
const provided = { ...electron };
modules._load = (name, ...rest) => (name === 'electron' ? provided : load.call(Module, name, ...rest));
const require = createRequire(path.join(process.cwd(), 'stage.js'));

let program = '';
const scripts: string[] = [];
for (let at = 0; at < args.length && !program; at++) {
  const [, name, value] = /^--([\w-]+)=?(.*)$/.exec(args[at]!) ?? [];
  if (args[at] === '-r') scripts.push(args[++at]!);
  else if (name === 'inspect') inspector.open(Number(value), '127.0.0.1');
  else if (name) app.commandLine.appendSwitch(name, value);
  else program = path.resolve(args[at]!);
}

const description = JSON.parse(readFileSync(path.join(program, 'package.json'), 'utf8')) as {
  name: string;
  productName?: string;
  version: string;
  main: string;
};
app.name = description.productName ?? description.name;
app.version = description.version;
app.programFolder = program;

for (const script of scripts) require(script);
require(path.join(program, description.main));
// The host's own first steps, such as choosing its folder, come before the browser starts.
setImmediate(() => void app.start(answerRequests));
process.on('SIGTERM', () => app.quit());
process.on('SIGINT', () => app.quit());
