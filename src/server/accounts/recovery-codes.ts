/**
 * Codes for when the password is forgotten or the authenticator lost. They are shown once, so a new set ends the earlier
 * one only when it is sure to have arrived: otherwise a lost answer would leave somebody with codes that are dead.
 */
import type { Id, SecurityState } from '../../domain/records.ts';
import { columnsOf } from '../core/database.ts';
import { now } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { hashRecoveryCode, hashToken, newCode } from '../core/secrets.ts';

/** Ten new codes. They go out with a new token, whose first use shows that they have arrived. */
export async function makeRecoveryCodes(korva: Korva, userId: Id, token: string): Promise<string[]> {
  // "R4T8W-2HCN6"
  const codes = Array.from({ length: 10 }, () => `${newCode(5)}-${newCode(5)}`);
  const hashes = await Promise.all(codes.map((code) => hashRecoveryCode(code, userId)));
  korva.change(() => {
    korva.db.run('DELETE FROM recovery_codes WHERE user_id = ? AND awaited_by IS NOT NULL', userId);
    for (const hash of hashes) {
      korva.db.insert('recovery_codes', {
        user_id: userId,
        hash,
        created_at: now(),
        awaited_by: hashToken(token),
      });
    }
  });
  return codes;
}

/** The codes that went out with this token have arrived: the earlier ones end. */
export function endOldRecoveryCodes({ db }: Korva, tokenHash: string): void {
  const row = db.get<{ user_id: Id }>('SELECT user_id FROM recovery_codes WHERE awaited_by = ?', tokenHash);
  if (!row) return;
  db.run('DELETE FROM recovery_codes WHERE user_id = ? AND awaited_by IS NULL', row.user_id);
  db.run('UPDATE recovery_codes SET awaited_by = NULL WHERE user_id = ?', row.user_id);
}

type CodeCount = Omit<SecurityState, 'mfa_enabled'>;

/** Of those that are sure to have arrived. */
export const countRecoveryCodes = ({ db }: Korva, userId: Id): CodeCount =>
  db.get<CodeCount>(
    `SELECT ${columnsOf<CodeCount>({
      recovery_codes_remaining: 'count(*)',
      recovery_codes_created_at: 'max(created_at)',
    })} FROM recovery_codes WHERE user_id = ? AND awaited_by IS NULL`,
    userId,
  )!;

/** True for a right code, which is good once. */
export async function spendRecoveryCode(korva: Korva, userId: Id, code: string): Promise<boolean> {
  // On paper O looks like 0, and I like 1. The first of each are in no new code, but in older ones.
  const readings = new Set([code, code.replace(/o/gi, '0').replace(/[iıİ]/gi, '1')]);
  for (const reading of readings) {
    const hash = await hashRecoveryCode(reading, userId);
    const isRight = korva.change(() => {
      const row = korva.db.get<{ awaited_by: string | null }>(
        'SELECT awaited_by FROM recovery_codes WHERE user_id = ? AND hash = ?',
        userId,
        hash,
      );
      if (row?.awaited_by) endOldRecoveryCodes(korva, row.awaited_by);
      return korva.db.run('DELETE FROM recovery_codes WHERE user_id = ? AND hash = ?', userId, hash) > 0;
    });
    if (isRight) return true;
  }
  return false;
}
