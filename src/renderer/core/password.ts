import { PASSWORD_MAX, PASSWORD_MIN } from '../../domain/limits.ts';

/** 8 to 256 characters as people count them: an emoji is one. */
export function isPasswordSizeValid(password: string): boolean {
  const length = [...password].length;
  return length >= PASSWORD_MIN && length <= PASSWORD_MAX;
}
