/** Lets only the program's own page call the host. Every channel is registered here. */
import { ipcMain, type IpcMainEvent, type IpcMainInvokeEvent } from 'electron';
import type { RequestAnswers, SendChannel } from '../bridge/channels.ts';
import { machine } from './machine.ts';

export const RENDERER_URL = machine.pageUrl ?? 'app://korva/index.html';
/** The program's own pages come from here. */
const APP_ORIGINS = new Set(['app://korva', originOf(RENDERER_URL)]);

const MOST_REPORTS = 200;
const reported = new Set<string>();
let reject: (channel: string, url: string) => void = () => {};

/** What is called for the first refusal of each channel and address. */
export const setIpcRejectLogger = (logger: typeof reject): void => void (reject = logger);

export function isAppUrl(url: string | undefined): boolean {
  const origin = originOf(url?.replace(/^blob:/, '') ?? '');
  return origin !== null && APP_ORIGINS.has(origin);
}

export function onIpc(channel: SendChannel, listener: (...args: unknown[]) => void): void {
  ipcMain.on(channel, (event, ...args: unknown[]) => {
    if (validSender(event, channel)) listener(...args);
  });
}

export function handleIpc<C extends keyof RequestAnswers>(
  channel: C,
  handler: (...args: unknown[]) => RequestAnswers[C] | Promise<RequestAnswers[C]>,
): void {
  ipcMain.handle(channel, (event, ...args: unknown[]) => {
    if (!validSender(event, channel)) throw new Error('izin yok');
    return handler(...args);
  });
}

function validSender({ senderFrame }: IpcMainEvent | IpcMainInvokeEvent, channel: string): boolean {
  if (senderFrame && senderFrame.parent === null && isAppUrl(senderFrame.url)) return true;
  const url = (senderFrame?.url ?? '').slice(0, 200);
  const key = `${channel} ${url}`;
  if (reported.size <= MOST_REPORTS && !reported.has(key)) {
    reported.add(key);
    reject(channel, url);
  }
  return false;
}

/** The URL class calls every origin of a scheme of our own "null", so it's put together by hand. */
function originOf(url: string): string | null {
  if (!URL.canParse(url)) return null;
  const { protocol, host } = new URL(url);
  return `${protocol}//${host}`;
}
