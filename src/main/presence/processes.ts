/** The programs that run, as each system lists them. */
import { app } from 'electron';
import type { WindowedProcess } from '../../bridge/korva.ts';
import { diag } from '../diag.ts';
import { isMac, isWindows } from '../machine.ts';
import { runPowerShell, runTool, wordsOf } from '../run-tool.ts';

const SCAN_TIMEOUT_MS = 8000;

/** Never offered as a game: parts of the system, and this program. */
const IGNORED = new Set([
  'explorer.exe',
  'applicationframehost.exe',
  'textinputhost.exe',
  'systemsettings.exe',
  'shellexperiencehost.exe',
  'searchhost.exe',
  'startmenuexperiencehost.exe',
  'lockapp.exe',
  'korva.exe',
  'taskmgr.exe',
  'cmd.exe',
  'powershell.exe',
  'windowsterminal.exe',
  'conhost.exe',
  'electron.exe',
]);

/** Names in lower case: files on Windows, bare names elsewhere. */
export async function processNames(): Promise<string[]> {
  // The last arguments ask for names without a heading, which would count as a program.
  const [tool, ...args] = isWindows()
    ? // Otherwise it answers in the console's old alphabet, which lacks letters.
      ['cmd', '/d', '/c', 'chcp 65001 >nul & tasklist /fo csv /nh']
    : ['ps', isMac() ? '-axco' : '-eo', 'comm='];
  try {
    const output = await runTool(tool!, args, { timeout: SCAN_TIMEOUT_MS, maxBuffer: 8 * 1024 * 1024 });
    const names = output
      .split(/\r?\n/)
      .map((line) => (isWindows() ? (line.split('"')[1] ?? '') : line.trim()));
    return names.filter(Boolean).map((name) => name.toLowerCase());
  } catch (error) {
    diag('activity.scan-failed', wordsOf(error));
    return [];
  }
}

/** What the user can choose from when adding a game. */
export async function windowedProcesses(): Promise<WindowedProcess[]> {
  if (!isWindows()) {
    const names = new Set(await processNames());
    return [...names]
      .filter((name) => !name.startsWith('['))
      .toSorted()
      .slice(0, 300)
      .map((exe) => ({ exe, title: '' }));
  }
  const windows = new Map<string, string>();
  for (const { ProcessName, MainWindowTitle } of await listWindows()) {
    const exe = `${ProcessName.toLowerCase()}.exe`;
    if (!IGNORED.has(exe) && !windows.has(exe)) windows.set(exe, MainWindowTitle.slice(0, 120));
  }
  return [...windows].map(([exe, title]) => ({ exe, title }));
}

async function listWindows(): Promise<{ ProcessName: string; MainWindowTitle: string }[]> {
  const command =
    'Get-Process | Where-Object { $_.MainWindowHandle -ne 0 -and $_.MainWindowTitle } | ' +
    'Select-Object ProcessName, MainWindowTitle | ConvertTo-Json -Compress';
  try {
    const output = await runPowerShell(command, { timeout: 10_000, maxBuffer: 4 * 1024 * 1024 });
    // A single one comes without a list around it.
    return [JSON.parse(output)].flat();
  } catch {
    return [];
  }
}

/** A program's icon as a PNG in Base64; only Windows has one to give. */
export async function iconOf(exe: string): Promise<string | undefined> {
  if (!isWindows()) return undefined;
  const command = "(Get-Process -Name ($env:KORVA_EXE -replace '\\.exe$') | Select-Object -First 1).Path";
  try {
    const file = await runPowerShell(command, { timeout: 8000, env: { KORVA_EXE: exe } });
    const icon = file ? await app.getFileIcon(file, { size: 'large' }) : undefined;
    return icon && !icon.isEmpty() ? icon.toPNG().toString('base64') : undefined;
  } catch {
    return undefined;
  }
}
