/** A share needs fine timers for even pictures; on Windows the helper asks the system for them. */
import { diag } from '../diag.ts';
import { news } from '../host.ts';
import { hasHelper, isWindows, machine } from '../machine.ts';
import { runTool, wordsOf } from '../run-tool.ts';

let wanted = false;
let applied = false;
let busy = false;

export const setupTimerResolution = (): void =>
  void news.on('voice', (now, before) => {
    if (now.sharing !== before.sharing) honorTimerResolution(now.sharing);
  });

function honorTimerResolution(on: boolean): void {
  wanted = on;
  if (isWindows()) void sync();
}

/** Quick changes end in one run for the last wish. */
async function sync(): Promise<void> {
  if (busy) return;
  busy = true;
  let isFine = true;
  while (isFine && applied !== wanted) {
    applied = wanted;
    const err = await ask(wanted);
    diag('share.timer', { on: applied, err });
    isFine = err === undefined;
  }
  busy = false;
}

/** Has the helper ask the system. Returns what went wrong, if anything did. */
async function ask(on: boolean): Promise<string | undefined> {
  if (!hasHelper()) return 'yardımcı yok';
  const args = ['--timer', String(process.pid), on ? 'on' : 'off'];
  return runTool(machine.helperPath, args, { timeout: 5000 }).then(
    () => undefined,
    (error: unknown) => wordsOf(error),
  );
}
