/*
 * Counts the set bits of two masks and shows each count that isn't zero.
 */
import type { Bits } from '../../../domain/records.ts';

/** How much is allowed and denied: "+2 −1". */
export const OverwriteBitCount = ({ allow, deny }: { allow: Bits; deny: Bits }) => (
  <span className="end overwrite-count">
    {allow !== 0 && <b className="text-link">+{countBits(allow)}</b>}
    {deny !== 0 && <b className="text-danger-text">−{countBits(deny)}</b>}
  </span>
);

/**
 * 5 is "101" in binary; without its zeros "11" is left, so 2.
 */
const countBits = (bits: Bits): number => bits.toString(2).replaceAll('0', '').length;
