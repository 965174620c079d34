import { useRef } from 'react';
import type { SignInAnswer } from '../../../domain/records.ts';
import { ApiError, isAnswerLost, restApi } from '../../core/api/index.ts';

/**
 * For what signs in after it has made an account or changed a password. When it has done so and the answer was lost, the
 * next attempt is refused: the name is taken, or the code used. Then the same name and password sign in as always.
 */
export function useLostSignIn() {
  const lost = useRef<string>(undefined);
  return async (
    username: string,
    password: string,
    ask: () => Promise<SignInAnswer>,
  ): Promise<SignInAnswer> => {
    const attempt = JSON.stringify([username, password]);
    try {
      return await ask();
    } catch (failure) {
      if (isAnswerLost(failure)) lost.current = attempt;
      else if (lost.current === attempt) {
        return restApi.login(username, password).catch((error: unknown) => {
          throw error instanceof ApiError && error.status === 401 ? failure : error;
        });
      }
      throw failure;
    }
  };
}
