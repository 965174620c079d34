/** Asking for the password again before something important. */
import { PASSWORD_MAX, PASSWORD_MIN } from '../../domain/limits.ts';
import type { Id } from '../../domain/records.ts';
import { forbidden } from '../core/errors.ts';
import type { Korva } from '../core/korva.ts';
import { passwordMatches } from '../core/secrets.ts';

export const PASSWORD_RULES = {
  min: PASSWORD_MIN,
  max: PASSWORD_MAX,
  message: 'Şifre 8–256 karakter olmalı.',
};

/** Refuses wrong passwords with 403: a 401 would read as an ended session. Of several, one has to be right. */
export async function requirePassword(korva: Korva, userId: Id, ...passwords: string[]): Promise<void> {
  korva.limits.take(`password ${userId}`, 10, 600);
  for (const password of passwords) {
    if (await isPasswordOf(korva, userId, password)) return korva.limits.forget(`password ${userId}`);
  }
  throw forbidden('Şifre yanlış.');
}

/**
 * False also when the password is changed meanwhile: whoever knows only the old one must not slip past that. Takes as
 * long for somebody who doesn't exist.
 */
export async function isPasswordOf(korva: Korva, userId: Id | undefined, password: string): Promise<boolean> {
  const stored = storedPassword(korva, userId);
  return (await passwordMatches(password, stored)) && storedPassword(korva, userId) === stored;
}

/** The hash of the password. */
export const storedPassword = ({ db }: Korva, userId: Id | undefined): string | null =>
  db.get<{ password: string | null }>('SELECT password FROM users WHERE id = ?', userId ?? null)?.password ??
  null;
