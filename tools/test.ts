/**
 * Runs every check and test, and tells as each of them ends. A red run closes with what failed and how to run it alone;
 * the last line is always `N passed, N failed`. With names behind it (`npm test -- types unit`) only those steps run.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdirSync, readFileSync, rmSync } from 'node:fs';
import path from 'node:path';
import { createInterface } from 'node:readline';

const root = path.join(import.meta.dirname, '..');
/** A package's script. Its command would need a shell on Windows, which trips over blanks in the folder's name. */
const installed = (script: string) => path.join('node_modules', script);
const results = path.join(root, '.cache', 'results');
const report = (name: string) => path.join(results, `${name}.json`);

interface Outcome {
  passed: number;
  failures: Failure[];
}

interface Failure {
  what: string;
  /** Runs it alone. */
  command: string;
}

interface Step {
  name: string;
  run: () => Promise<Outcome>;
  /** How many tests have passed so far. */
  done?: number;
}

/** All at once: none of them keeps more than two processors busy. */
const steps: Step[] = [
  check(
    'types',
    ...['page', 'node', 'tests'].map((project) => [
      installed('typescript/bin/tsc'),
      '-p',
      `tsconfig.${project}.json`,
    ]),
  ),
  check('lint', [installed('oxlint/bin/oxlint')]),
  check('format', [installed('oxfmt/bin/oxfmt'), '--check']),
  check('texts', ['--import', 'tsx', 'tools/texts.ts']),
  tests('unit', readUnitReport, [
    installed('vitest/vitest.mjs'),
    'run',
    '--reporter=verbose',
    '--reporter=json',
    `--outputFile.json=${report('unit')}`,
  ]),
  tests('end-to-end', readEndToEndReport, [
    installed('@playwright/test/cli.js'),
    'test',
    '--reporter=list,json',
  ]),
];

const wholeStep = (name: string): Failure => ({ what: name, command: `npm test -- ${name}` });

function check(name: string, ...commands: string[][]): Step {
  const run = async (): Promise<Outcome> => {
    const runs = await Promise.all(commands.map((args) => execute(args)));
    if (runs.every(({ code }) => code === 0)) return { passed: 1, failures: [] };
    // Two of them may find the same fault; its further lines are indented.
    tell([...new Set(runs.flatMap(({ output }) => output.split(/\n(?=\S)/)))].join('\n'));
    return { passed: 0, failures: [wholeStep(name)] };
  };
  return { name, run };
}

/** A test runner; one that fails without a failed test (it crashed, say) counts as one failure. */
function tests(name: string, read: (report: never) => Outcome, args: string[]): Step {
  const step: Step = { name, run, done: 0 };
  async function run(): Promise<Outcome> {
    rmSync(report(name), { force: true });
    const { code, output } = await execute(args, step);
    if (code !== 0) tell(output);
    const outcome: Outcome = existsSync(report(name))
      ? read(JSON.parse(readFileSync(report(name), 'utf8')) as never)
      : { passed: 0, failures: [] };
    return code === 0 || outcome.failures.length ? outcome : { ...outcome, failures: [wholeStep(name)] };
  }
  return step;
}

interface UnitReport {
  numPassedTests: number;
  testResults: {
    name: string;
    status: string;
    assertionResults: { status: string; fullName: string }[];
  }[];
}

function readUnitReport({ numPassedTests, testResults }: UnitReport): Outcome {
  const failures = testResults.flatMap(({ name, status, assertionResults }) => {
    const file = path.relative(root, name).replaceAll('\\', '/');
    const failed = assertionResults.filter((test) => test.status === 'failed');
    const command = `npx vitest run ${file}`;
    // A file that can't be loaded has no tests.
    if (!failed.length && status === 'failed') return [{ what: file, command }];
    return failed.map(({ fullName }) => ({ what: `${file}: ${fullName}`, command }));
  });
  return { passed: numPassedTests, failures };
}

interface Suite {
  suites?: Suite[];
  specs: { ok: boolean; title: string; file: string; line: number }[];
}

function readEndToEndReport({ stats, suites }: { stats: Record<string, number>; suites: Suite[] }): Outcome {
  const specsOf = (suite: Suite): Suite['specs'] => [
    ...suite.specs,
    ...(suite.suites ?? []).flatMap(specsOf),
  ];
  const failures = suites
    .flatMap(specsOf)
    .filter(({ ok }) => !ok)
    .map(({ title, file, line }) => ({
      what: `tests/${file}: ${title}`,
      command: `npx playwright test ${file}:${line}`,
    }));
  return { passed: stats.expected! + stats.flaky!, failures };
}

/** Runs Node. What a runner says of tests that pass is only counted. */
async function execute(args: string[], step?: Step): Promise<{ code: number | null; output: string }> {
  const child = spawn(process.execPath, args, {
    cwd: root,
    env: { ...process.env, NO_COLOR: '1', PLAYWRIGHT_JSON_OUTPUT_NAME: report('end-to-end') },
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  const lines: string[] = [];
  for (const input of [child.stdout, child.stderr])
    createInterface({ input }).on('line', (line) => {
      if (step && /^\s*(✓|√|ok) /.test(line)) step.done! += 1;
      else lines.push(line);
    });
  const [code] = (await once(child, 'close')) as [number | null];
  return { code, output: lines.join('\n') };
}

mkdirSync(results, { recursive: true });
const wanted = process.argv.slice(2);
const unknown = wanted.filter((name) => !steps.some((step) => step.name === name));
if (unknown.length) {
  console.error(`Not a step: ${unknown.join(', ')}. There are ${steps.map((step) => step.name).join(', ')}.
One test file runs with \`npx vitest run FILE\`, one of those in tests/ with \`npx playwright test FILE\`.`);
  process.exit(1);
}
const chosen = steps.filter((step) => !wanted.length || wanted.includes(step.name));
const running = new Set(chosen);
const started = performance.now();
const seconds = () => `${Math.round((performance.now() - started) / 1000)} s`;

const names = chosen.map((step) => step.name).join(', ');
console.log(`Running ${names}${chosen.some((step) => step.done === 0) ? ': about three minutes' : ''}`);

const onScreen = process.stdout.isTTY;
/** What still runs: in a terminal one line that changes, elsewhere a line now and then. */
const progress = setInterval(
  () => {
    const left = [...running].map(({ name, done }) => (done ? `${name} (${done} passed)` : name)).join(', ');
    process.stdout.write(onScreen ? `\x1b[2K${seconds()}: ${left}\r` : `  ${seconds()}: ${left}\n`);
  },
  onScreen ? 1000 : 30_000,
);

function tell(text: string): void {
  console.log(onScreen ? `\x1b[2K${text}` : text);
}

const outcomes = await Promise.all(
  chosen.map(async (step) => {
    const outcome = await step.run();
    running.delete(step);
    const { passed, failures } = outcome;
    const count = step.done === undefined ? '' : `, ${passed} passed`;
    tell(`${failures.length ? '✗' : '✓'} ${step.name} (${seconds()}${count})`);
    return outcome;
  }),
);
clearInterval(progress);

const failures = outcomes.flatMap((outcome) => outcome.failures);
if (failures.length) tell('\nFailed, each with what runs it alone:');
for (const { what, command } of failures) tell(`- ${what}\n    ${command}`);
tell(`\n${outcomes.reduce((sum, { passed }) => sum + passed, 0)} passed, ${failures.length} failed`);
process.exitCode = failures.length ? 1 : 0;
