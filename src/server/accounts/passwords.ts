/** Asking for the password again before something important. */
import type { Id } from '../../domain/records.ts';
import { forbidden } from '../core/errors.ts';
import type { Korva } from '../core/korva.ts';
import { passwordMatches } from '../core/secrets.ts';

export const PASSWORD_RULES = { min: 8, max: 256, message: 'Şifre 8–256 karakter olmalı.' };

/** Refuses a wrong password with 403: a 401 would read as an ended session. */
export async function requirePassword(korva: Korva, userId: Id, password: string): Promise<void> {
  korva.limits.take(`password ${userId}`, 10, 600);
  const read = () =>
    korva.db.get<{ password: string | null }>('SELECT password FROM users WHERE id = ?', userId)?.password;
  const stored = read();
  // Whoever knows the old password must not undo its change while that is under way.
  if (!(await passwordMatches(password, stored)) || read() !== stored) throw forbidden('Şifre yanlış.');
  korva.limits.forget(`password ${userId}`);
}
