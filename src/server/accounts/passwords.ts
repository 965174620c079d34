/** Asking for the password again before something important. */
import type { Id } from '../../domain/records.ts';
import { forbidden } from '../core/errors.ts';
import type { Korva } from '../core/korva.ts';
import { passwordMatches } from '../core/secrets.ts';

export const PASSWORD_RULES = { min: 8, max: 256, message: 'Şifre 8–256 karakter olmalı.' };

/** Refuses a wrong password with 403: a 401 would read as an ended session. */
export async function requirePassword(korva: Korva, userId: Id, password: string): Promise<void> {
  korva.limits.take(`password ${userId}`, 10, 600);
  const row = korva.db.get<{ password: string | null }>('SELECT password FROM users WHERE id = ?', userId);
  if (!(await passwordMatches(password, row?.password))) throw forbidden('Şifre yanlış.');
  korva.limits.forget(`password ${userId}`);
}
