/** Takes the program out of a disk image and makes sure that it is the one that was announced. */
import { mkdtemp, readdir, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { runTool } from '../run-tool.ts';
import { BUNDLE_ID } from '../settings.ts';
import type { SwapPaths } from './mac-bundle.ts';

const run = (timeout: number, tool: string, ...args: string[]) => runTool(tool, args, { timeout });

/** Leaves the new bundle beside the running one, or nothing. */
export async function stageDmg(image: string, { bundle, staged }: SwapPaths, version: string): Promise<void> {
  try {
    await copyOut(image, staged);
    await verifyBundle(staged, version);
    await verifySigner(staged, bundle);
    // The system would ask about a program from the internet, which the user has trusted already.
    await run(30_000, 'xattr', '-dr', 'com.apple.quarantine', staged).catch(() => {});
  } catch (error) {
    // Not by Node: the framework shows it the program's archive as a folder, which it can't empty.
    await run(120_000, 'rm', '-rf', staged).catch(() => {});
    throw error;
  }
}

async function copyOut(image: string, staged: string): Promise<void> {
  const mount = await mkdtemp(path.join(tmpdir(), 'korva-dmg-'));
  try {
    const options = ['-nobrowse', '-readonly', '-noautoopen', '-noverify', '-mountpoint', mount];
    await run(120_000, 'hdiutil', 'attach', image, ...options);
    const program = (await readdir(mount)).find((name) => name.endsWith('.app'));
    if (!program) throw new Error('dmg: içinde .app yok');
    await run(120_000, 'rm', '-rf', staged);
    await run(300_000, 'ditto', path.join(mount, program), staged);
  } finally {
    await run(60_000, 'hdiutil', 'detach', mount, '-force').catch(() => {});
    await rm(mount, { recursive: true, force: true }).catch(() => {});
  }
}

async function verifyBundle(bundle: string, version: string): Promise<void> {
  const read = async (key: string) => {
    const list = path.join(bundle, 'Contents/Info.plist');
    return (await run(10_000, 'plutil', '-extract', key, 'raw', '-o', '-', list)).trim();
  };
  const id = await read('CFBundleIdentifier');
  if (id !== BUNDLE_ID) throw new Error(`paket: beklenmeyen kimlik ${id}`);
  const found = await read('CFBundleShortVersionString');
  if (found !== version) throw new Error(`paket: sürüm ${found}, beklenen ${version}`);
  await run(120_000, 'codesign', '--verify', '--deep', '--strict', bundle);
}

/**
 * Anybody can sign a program: the new one has to come from whoever signed the running one. A build that its maker
 * signed for this computer only names nobody to compare with.
 */
async function verifySigner(bundle: string, running: string): Promise<void> {
  const requirements = await run(10_000, 'codesign', '-d', '-r-', running).catch(() => '');
  const signer = /designated => (?!cdhash)(.+)/.exec(requirements)?.[1];
  if (signer) await run(120_000, 'codesign', '--verify', '-R', `=${signer}`, bundle);
}
