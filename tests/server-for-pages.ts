/** One real server for all page tests of a run; each test makes its own people in it. */
import type { TestProject } from 'vitest/node';
import { createServer } from '../src/server/server.ts';

export default async function setup(project: TestProject): Promise<() => Promise<void>> {
  const server = await createServer({ withTrouble: true, anyOrigin: true, log: console.error });
  project.provide('serverUrl', server.url);
  return () => server.close();
}
