/** Runs a program of the system to its end: without a window, with a limit on time and output. */
import { execFile } from 'node:child_process';

interface ToolOptions {
  /** Milliseconds. */
  timeout: number;
  /** The most bytes it may print. */
  maxBuffer?: number;
  /** Added to the environment. Values from outside go this way, never into the command. */
  env?: Record<string, string>;
}

/** What it printed; rejects when it fails, with its own words where it has some. */
export function runTool(
  name: string,
  args: string[],
  { timeout, maxBuffer, env }: ToolOptions,
): Promise<string> {
  return new Promise((resolve, reject) => {
    const options = {
      timeout,
      maxBuffer: maxBuffer ?? 1024 * 1024,
      windowsHide: true,
      env: { ...process.env, ...env },
    };
    execFile(name, args, options, (error, stdout, stderr) => {
      if (error) reject(new Error(stderr.trim() || error.message, { cause: error }));
      else resolve(stdout);
    });
  });
}

/** Windows only. Without its first words PowerShell would answer in the console's old alphabet. */
export async function runPowerShell(command: string, options: ToolOptions): Promise<string> {
  const full = `[Console]::OutputEncoding = [Text.Encoding]::UTF8; ${command}`;
  const output = await runTool('powershell', ['-NoProfile', '-NonInteractive', '-Command', full], options);
  return output.trim();
}

/** An error in a few words, for the log. */
export const wordsOf = (error: unknown, length = 200): string =>
  (error instanceof Error ? error.message : String(error)).slice(0, length);
