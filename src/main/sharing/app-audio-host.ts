/**
 * Runs in a process of its own: starts the helper that records one application, and passes its sound straight to
 * the page's port, so that a busy host can't make it stutter.
 */
import { spawn } from 'node:child_process';
import type { MessagePortMain } from 'electron';

/** What the host hears from this process. */
export type AppAudioNews =
  | { t: 'spawn' }
  | { t: 'data' }
  | { t: 'error'; err: string }
  | { t: 'stderr'; text: string }
  | { t: 'exit'; code: number | null };

const { parentPort } = process;
const tell = (news: AppAudioNews) => parentPort.postMessage(news);

parentPort.once('message', ({ data, ports }) => {
  const { exe, hwnd } = Object(data) as Record<string, unknown>;
  const [port] = ports;
  if (port && typeof exe === 'string' && typeof hwnd === 'string') {
    record(exe, hwnd, port);
  } else {
    tell({ t: 'error', err: 'geçersiz başlatma iletisi' });
    process.exitCode = 1;
    setTimeout(() => process.exit(), 50);
  }
});

function record(exe: string, hwnd: string, port: MessagePortMain): void {
  const helper = spawn(exe, ['--hwnd', hwnd], { stdio: ['ignore', 'pipe', 'pipe'], windowsHide: true });
  let hasSound = false;
  helper.on('spawn', () => tell({ t: 'spawn' }));
  helper.on('error', (error) => tell({ t: 'error', err: error.message }));
  helper.stdout.on('error', () => {});
  helper.stderr.on('error', () => {});
  helper.stderr.setEncoding('utf8').on('data', (text: string) => tell({ t: 'stderr', text }));
  helper.stdout.on('data', (chunk: Buffer) => {
    if (!hasSound) tell({ t: 'data' });
    hasSound = true;
    port.postMessage(chunk);
  });
  helper.on('close', (code) => {
    tell({ t: 'exit', code });
    port.close();
    // The last messages still have to leave.
    setTimeout(() => process.exit(0), 50);
  });
  parentPort.on('message', ({ data }) => {
    if (Object(data).t === 'stop') helper.kill();
  });
}
