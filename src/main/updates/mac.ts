/**
 * Updates on macOS: reads what the release server offers, fetches and checks the disk image, and swaps the new
 * program in after this one has ended.
 */
import { readFileSync, rmSync } from 'node:fs';
import { app, net } from 'electron';
import { diag } from '../diag.ts';
import { windowMode } from '../host.ts';
import { machine, userFile } from '../machine.ts';
import { runTool, wordsOf } from '../run-tool.ts';
import { SERVER } from '../settings.ts';
import { bundlePath, canReplace, parseSwapResult, spawnSwap, SWAP_WAIT_MS, swapPaths } from './mac-bundle.ts';
import { stageDmg } from './mac-image.ts';
import { failedVersion } from './markers.ts';
import { logDownloaded, setManual, setStatus, updateStatus } from './status.ts';
import type { SystemUpdates } from './updater.ts';
import { downloadVerified } from './verified-download.ts';
import { newer } from './versions.ts';

/**
 * Failed tries for one version before it is left to the user. The count lives in memory, so a new
 * start begins again at none.
 */
const MAC_MAX_ATTEMPTS = 2;
const ANSWER_MS = 30_000;
const MAC_RELEASE = `${SERVER}/api/releases/mac`;

/**
 * What pickMacRelease lets through: the size is a positive whole number of bytes, and the digest
 * is 64 lowercase hex digits, the form that downloadVerified compares with.
 */
interface Release {
  version: string;
  size: number;
  sha256: string;
}

/**
 * Undefined when the program doesn't run from a bundle that can be replaced; then nothing is
 * fetched, and swap does nothing.
 */
const bundle = bundlePath(process.execPath);
const attempts = new Map<string, number>();
/** The check that runs, and whether the user waits for it. */
let checking: Promise<void> | undefined;
let isAwaited = false;
/**
 * Keeps the quit that install() causes from starting a second swap in the will-quit handler.
 * forgetInstall clears it, so a later quit can swap again.
 */
let isSwapStarted = false;
/** Ends when the leftovers of an earlier update are gone. */
let cleanup: Promise<unknown> = Promise.resolve();

export const macUpdates: SystemUpdates = {
  firstCheckMs: 3000,
  stuckMs: SWAP_WAIT_MS + 10_000,
  // The removal of leftovers is only started here; prepareMac waits for it. An update that is
  // ready but was never asked for is swapped in at quit, without starting the program again.
  setup() {
    reportSwap();
    if (bundle) cleanup = removeLeftovers(bundle);
    app.on('will-quit', () => {
      const status = updateStatus();
      if (status.state !== 'ready' || isSwapStarted || !bundle) return;
      diag('update.install', { version: status.version, reason: 'quit', mode: windowMode() });
      swap(false);
    });
  },
  check: checkMac,
  // The swap has to be started first, while this process still lives: it gets this process's id
  // and waits for it to end.
  install() {
    swap(true);
    app.quit();
  },
  forgetInstall: () => void (isSwapStarted = false),
};

/** One at a time; a check that the user asks for joins the one that runs. */
function checkMac(isAsked: boolean): Promise<void> {
  // findMac reads this only when it fails, so a user who joins an automatic check halfway still
  // sees its error.
  isAwaited ||= isAsked;
  checking ??= findMac().finally(() => {
    checking = undefined;
    isAwaited = false;
  });
  return checking;
}

/** The entry for a processor, when it is complete. */
function pickMacRelease(description: unknown, arch: string): Release | undefined {
  // Object() turns null or a missing entry into an empty object, so a malformed answer gives
  // undefined fields and no release instead of an exception.
  const { version, size, sha256 } = Object(Object(description)[arch]) as Record<keyof Release, unknown>;
  const isComplete =
    typeof version === 'string' &&
    /^\d+\.\d+\.\d+$/.test(version) &&
    Number.isSafeInteger(size) &&
    (size as number) > 0 &&
    typeof sha256 === 'string' &&
    /^[0-9a-f]{64}$/.test(sha256);
  return isComplete ? { version, size: size as number, sha256 } : undefined;
}

async function findMac(): Promise<void> {
  const arch = machine.arch === 'arm64' ? 'arm64' : 'x64';
  let description: Record<string, unknown>;
  try {
    // A server that never answers would end all later checks.
    const response = await net.fetch(MAC_RELEASE, {
      headers: { 'cache-control': 'no-cache' },
      signal: AbortSignal.timeout(ANSWER_MS),
    });
    if (!response.ok) throw new Error(`HTTP ${response.status}`);
    description = Object(await response.json());
  } catch (error) {
    diag('update.error', wordsOf(error));
    if (isAwaited) setStatus({ state: 'error', message: wordsOf(error) });
    return;
  }
  // The processor's own entry goes before the general version. An answer of only { version:
  // '1.5.0' } still names a newer version, which then ends as manual because there is nothing to
  // verify it with.
  const version = Object(description[arch]).version ?? description.version;
  if (typeof version !== 'string' || !version || !newer(version, app.getVersion())) return;
  const status = updateStatus();
  // Already offered by hand; only a different version gets past this.
  if (status.state === 'manual' && status.version === version) return;

  const release = pickMacRelease(description, arch);
  const isAutomatic =
    release?.version === version &&
    bundle !== undefined &&
    version !== failedVersion() &&
    (attempts.get(version) ?? 0) < MAC_MAX_ATTEMPTS &&
    canReplace(bundle);
  // Not awaited: the check ends here while the download goes on. prepareMac sets the downloading
  // state before its first wait, so the updater's later checks already see it.
  if (isAutomatic) void prepareMac(release, `${MAC_RELEASE}/${arch}`, bundle);
  else setManual(version);
}

async function prepareMac(release: Release, url: string, target: string): Promise<void> {
  const { version } = release;
  const image = userFile('update.dmg');
  const show = (percent: number) => setStatus({ state: 'downloading', version, percent });
  diag('update.available', version);
  show(0);
  try {
    // The cleanup deletes the same staged path that stageDmg fills; if it ran late, it would take
    // the new bundle with it.
    await cleanup;
    await downloadVerified(url, image, release, show);
    await stageDmg(image, swapPaths(target), version);
    logDownloaded(version);
    setStatus({ state: 'ready', version });
  } catch (error) {
    const attempt = (attempts.get(version) ?? 0) + 1;
    attempts.set(version, attempt);
    diag('update.error', { version, attempt, error: wordsOf(error, 500) });
    // Idle lets the next regular check try again: the first failure ends here, the second in
    // setManual.
    if (attempt < MAC_MAX_ATTEMPTS) setStatus({ state: 'idle' });
    else setManual(version);
  }
  rmSync(image, { force: true });
}

function swap(isRelaunched: boolean): void {
  if (!bundle) return;
  isSwapStarted = true;
  spawnSwap(process.pid, swapPaths(bundle), isRelaunched, userFile('update-swap-result'));
}

function reportSwap(): void {
  const file = userFile('update-swap-result');
  try {
    const text = readFileSync(file, 'utf8');
    // Removed before it is parsed, so a result is logged once even when it can't be read.
    rmSync(file);
    diag('update.swap', parseSwapResult(text) ?? { raw: text.slice(0, 100) });
  } catch {
    // Nothing was swapped.
  }
}

/**
 * A failure is only logged, so the promise doesn't reject; otherwise prepareMac would count it as
 * a failed attempt at the update.
 */
async function removeLeftovers(target: string): Promise<void> {
  const { staged, old } = swapPaths(target);
  await runTool('rm', ['-rf', staged, old], { timeout: 120_000 }).catch((error: unknown) =>
    diag('update.cleanup-failed', wordsOf(error)),
  );
}
