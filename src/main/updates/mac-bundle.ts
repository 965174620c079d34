/** The program's bundle on macOS, and the script that replaces it once the program has ended. */
import { spawn } from 'node:child_process';
import { accessSync, constants } from 'node:fs';
import path from 'node:path';

export const SWAP_WAIT_MS = 180_000;
const STEP_MS = 200;

export interface SwapPaths {
  bundle: string;
  staged: string;
  old: string;
}

/** The bundle that an executable runs from; nothing when the system runs it from a quarantine copy. */
export const bundlePath = (executable: string): string | undefined =>
  executable.includes('/AppTranslocation/')
    ? undefined
    : /^(.+\.app)\/Contents\/MacOS\/[^/]+$/.exec(executable)?.[1];

export const swapPaths = (bundle: string): SwapPaths => ({
  bundle,
  staged: path.join(path.dirname(bundle), '.KORVA-update.app'),
  old: path.join(path.dirname(bundle), '.KORVA-old.app'),
});

export function canReplace(bundle: string): boolean {
  try {
    accessSync(bundle, constants.W_OK);
    accessSync(path.dirname(bundle), constants.W_OK);
    return true;
  } catch {
    return false;
  }
}

export function spawnSwap(pid: number, paths: SwapPaths, isRelaunched: boolean, report: string): void {
  const { bundle, staged, old } = paths;
  const steps = SWAP_WAIT_MS / STEP_MS;
  const args = [String(pid), bundle, staged, old, isRelaunched ? '1' : '0', String(steps), report];
  spawn('/bin/sh', ['-c', SWAP_SCRIPT, 'korva-update', ...args], {
    detached: true,
    stdio: 'ignore',
    env: { PATH: '/usr/bin:/bin:/usr/sbin:/sbin' },
  }).unref();
}

export function parseSwapResult(text: string): { result: string; waitedMs: number } | undefined {
  const [, result, waited] = /^([a-z]+) (\d+)\n?$/.exec(text) ?? [];
  return result ? { result, waitedMs: Number(waited) } : undefined;
}

/** Never touches a bundle that runs, and never leaves the user without a program. */
export const SWAP_SCRIPT = `
pid=$1 bundle=$2 staged=$3 old=$4 relaunch=$5 limit=$6 report=$7
steps=0
write() { if [ -n "$report" ]; then echo "$1 $((steps * ${STEP_MS}))" > "$report"; fi; }

while kill -0 "$pid" 2> /dev/null; do
  if [ "$steps" -ge "$limit" ]; then write timeout; exit 1; fi
  steps=$((steps + 1))
  sleep 0.2
done
if ps -axwwo comm= | grep -qF -- "$bundle/Contents/MacOS/"; then write busy; exit 0; fi

result=failed
if [ -e "$staged" ]; then
  rm -rf "$old"
  if mv "$bundle" "$old"; then
    if mv "$staged" "$bundle"; then result=swapped; rm -rf "$old"; else mv "$old" "$bundle"; fi
  fi
fi
write "$result"
if [ "$relaunch" = 1 ]; then open "$bundle"; fi
[ "$result" = swapped ]
`;
