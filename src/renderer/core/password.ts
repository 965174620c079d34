export const PASSWORD_MAX = 256;

/** 8 to 256 characters as people count them: an emoji is one. */
export function isPasswordSizeValid(password: string): boolean {
  const length = [...password].length;
  return length >= 8 && length <= PASSWORD_MAX;
}
