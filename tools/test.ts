/**
 * Runs every check and test, and closes with one line: `N passed, N failed`. With names behind it
 * (`npm test -- types unit`) only those steps.
 */
import { spawn } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync, rmSync } from 'node:fs';
import path from 'node:path';

const root = path.join(import.meta.dirname, '..');
/** A package's script. Its command would need a shell on Windows, which trips over blanks in the folder's name. */
const installed = (script: string) => path.join('node_modules', script);
const results = path.join(root, '.cache', 'results');

interface Count {
  passed: number;
  failed: number;
}

interface Step {
  name: string;
  run: () => Promise<Count>;
}

/** All at once: none of them keeps more than two processors busy. */
const steps: Step[] = [
  ...['page', 'node', 'tests'].map((project) =>
    check('types', installed('typescript/bin/tsc'), '-p', `tsconfig.${project}.json`),
  ),
  check('lint', installed('oxlint/bin/oxlint')),
  check('format', installed('oxfmt/bin/oxfmt'), '--check'),
  check('texts', '--import', 'tsx', 'tools/texts.ts'),
  {
    name: 'unit',
    run: () => tests('unit', [installed('vitest/vitest.mjs'), 'run', '--reporter=dot', '--reporter=json']),
  },
  {
    name: 'end-to-end',
    run: () => tests('end-to-end', [installed('@playwright/test/cli.js'), 'test', '--reporter=list,json']),
  },
];

function check(name: string, ...args: string[]): Step {
  return {
    name,
    async run() {
      const { code, output } = await execute(args);
      if (code !== 0) console.log(`\n${name} failed:\n${output}`);
      return code === 0 ? { passed: 1, failed: 0 } : { passed: 0, failed: 1 };
    },
  };
}

/** Runs a test runner; a run that fails without a failed test (it crashed, say) counts as one failure. */
async function tests(name: string, args: string[]): Promise<Count> {
  const file = path.join(results, `${name}.json`);
  rmSync(file, { force: true });
  const where = name === 'unit' ? [`--outputFile.json=${file}`] : [];
  const { code, output } = await execute([...args, ...where], { PLAYWRIGHT_JSON_OUTPUT_NAME: file });
  console.log(output);
  const count = existsSync(file) ? readCount(JSON.parse(readFileSync(file, 'utf8')) as Report) : none;
  return code !== 0 && count.failed === 0 ? { ...count, failed: 1 } : count;
}

interface Report {
  numPassedTests?: number;
  numFailedTests?: number;
  stats?: { expected: number; flaky: number; unexpected: number };
}

const none: Count = { passed: 0, failed: 0 };

const readCount = ({ stats, numPassedTests = 0, numFailedTests = 0 }: Report): Count =>
  stats
    ? { passed: stats.expected + stats.flaky, failed: stats.unexpected }
    : { passed: numPassedTests, failed: numFailedTests };

/** Runs Node. */
function execute(
  args: string[],
  env: Record<string, string> = {},
): Promise<{ code: number | null; output: string }> {
  return new Promise((resolve) => {
    const child = spawn(process.execPath, args, {
      cwd: root,
      env: { ...process.env, ...env },
      stdio: ['ignore', 'pipe', 'pipe'],
    });
    let output = '';
    const collect = (chunk: Buffer) => void (output += chunk.toString());
    child.stdout.on('data', collect);
    child.stderr.on('data', collect);
    child.on('close', (code) => resolve({ code, output }));
  });
}

mkdirSync(results, { recursive: true });
const wanted = process.argv.slice(2);
const chosen = steps.filter((step) => !wanted.length || wanted.includes(step.name));
const total = { ...none };
for (const { passed, failed } of await Promise.all(chosen.map((step) => step.run()))) {
  total.passed += passed;
  total.failed += failed;
}
console.log(`\n${total.passed} passed, ${total.failed} failed`);
process.exitCode = total.failed ? 1 : 0;
