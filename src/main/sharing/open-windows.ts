/** The windows that can be shared, and which program each belongs to. */
import { desktopCapturer } from 'electron';
import { hasHelper, machine } from '../machine.ts';
import { runPowerShell, runTool } from '../run-tool.ts';
import type { OpenWindow } from './game-families.ts';

/** By window id. A window whose program wasn't found isn't asked about again. */
const exeOf = new Map<string, string | undefined>();
let lookup: Promise<Map<string, string>> | undefined;

export async function windows(): Promise<OpenWindow[]> {
  const sources = await desktopCapturer.getSources({
    types: ['window'],
    thumbnailSize: { width: 0, height: 0 },
  });
  const ids = sources.map(({ id }) => id);
  for (const id of exeOf.keys()) if (!ids.includes(id)) exeOf.delete(id);
  const unknown = ids.filter((id) => !exeOf.has(id));
  if (unknown.length) {
    // Callers that come at the same time share one lookup. It can be older than a window that it doesn't know.
    const isShared = lookup !== undefined;
    lookup ??= findPrograms().finally(() => (lookup = undefined));
    const found = await lookup;
    for (const id of unknown) {
      const program = found.get(id.split(':')[1]!);
      if (program || !isShared) exeOf.set(id, program);
    }
  }
  return sources.map(({ id, name }) => ({ id, title: name, exe: exeOf.get(id) }));
}

/** Programs in lower case by window handle. */
async function findPrograms(): Promise<Map<string, string>> {
  const maxBuffer = 2 * 1024 * 1024;
  const none = () => '';
  if (hasHelper()) {
    const options = { timeout: 5000, maxBuffer };
    const listed = parse(await runTool(machine.helperPath, ['--windows'], options).catch(none));
    if (listed.size) return listed;
  }
  const command =
    'Get-Process | Where-Object { $_.MainWindowHandle -ne 0 } | ' +
    'ForEach-Object { "$($_.MainWindowHandle.ToInt64())`t$($_.ProcessName).exe" }';
  return parse(await runPowerShell(command, { timeout: 8000, maxBuffer }).catch(none));
}

function parse(output: string): Map<string, string> {
  const lines = output.split('\n').map((line) => line.trim().split('\t'));
  return new Map(
    lines.filter(([handle, exe]) => handle && exe).map(([handle, exe]) => [handle!, exe!.toLowerCase()]),
  );
}
