/*
 * Signs in with a language on the server that differs from the page's, and waits until the page
 * has corrected it.
 */
import { expect, onTestFinished, test } from 'vitest';
import { as, serverUrl, signUp } from '../../../../tests/pages.ts';
import type { Me } from '../../../domain/records.ts';
import { apiConfig } from '../api/index.ts';
import { ClientStore } from '../store/index.ts';
import { setupEmailStatusSync } from './index.ts';

test('a server without e-mail hears of the interface’s language too: it names channels in it', async () => {
  apiConfig.baseUrl = serverUrl;
  // Has to listen before signing in, because the `ready` frame starts the correction.
  onTestFinished(setupEmailStatusSync());
  const { token, user } = await signUp();
  await as(token, 'PATCH /api/me', { lang: 'en' });
  await ClientStore.getState().signIn(token, user);
  onTestFinished(() => ClientStore.getState().signOut());
  await expect.poll(async () => ((await as(token, 'GET /api/me')) as Me).lang).toBe('tr');
});
