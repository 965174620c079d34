/*
 * Draws amounts as casino chips: chipsFor splits an amount into values, and ChipStack piles up one
 * CasinoChip for each.
 */
import type { CSSProperties } from 'react';
import { joinClassNames } from '../../core/classes.ts';

/** Base, edge and label of each value. */
const CHIP_COLORS: Readonly<Record<number, readonly [base: string, edge: string, label: string]>> = {
  10: ['#eef0f3', '#2f6fd8', '#1b2b48'],
  25: ['#2f9d62', '#f2f4f5', '#ffffff'],
  100: ['#1d1f25', '#e7c15a', '#f6e3a6'],
  500: ['#7d3fc8', '#f2f4f5', '#ffffff'],
  1000: ['#e6a43a', '#2a1d08', '#2a1d08'],
  5000: ['#b8283c', '#f3d27a', '#fff3d6'],
};

interface CasinoChipProps {
  value: number;
  size?: number;
  className?: string;
  style?: CSSProperties;
}

export function CasinoChip({ value, size = 40, className, style }: CasinoChipProps) {
  // A value without colours of its own looks like a 100 but keeps its own number as label.
  const [base, edge, label] = CHIP_COLORS[value] ?? CHIP_COLORS[100]!;
  return (
    <svg
      viewBox="0 0 100 100"
      width={size}
      height={size}
      className={joinClassNames('casino-chip', className)}
      style={style}
      aria-hidden
    >
      <circle cx="50" cy="50" r="48" fill={base} />
      <circle cx="50" cy="50" r="41" fill="none" stroke={edge} strokeWidth="12" strokeDasharray="16 11.5" />
      <circle cx="50" cy="50" r="30" fill={base} stroke={edge} strokeOpacity="0.55" strokeWidth="2" />
      <text x="50" y="58" fill={label} fontSize={value >= 100 ? 24 : 27}>
        {value >= 1000 ? `${value / 1000}K` : value}
      </text>
    </svg>
  );
}

/**
 * Must stay in falling order: chipsFor goes through it once and never returns to a larger value.
 */
const VALUES = [5000, 1000, 500, 100, 25, 10];
const MOST_CHIPS = 5;
const RISE = 4;

/** The fewest chips for an amount, largest first; what five chips can't hold isn't shown. */
export function chipsFor(amount: number): number[] {
  const chips: number[] = [];
  let rest = amount;
  for (const value of VALUES) {
    // For 15,260 three 5000s leave 260, two 100s leave 60, and the fifth chip ends it. Under 10
    // the list stays empty.
    while (rest >= value && chips.length < MOST_CHIPS) {
      chips.push(value);
      rest -= value;
    }
  }
  return chips;
}

export function ChipStack({ amount, size = 30 }: { amount: number; size?: number }) {
  // Reversed, the smallest chip has place 0 at the bottom and the largest comes last, on top. 1035
  // puts 10, 25 and 1000 at 0, 4 and 8 px, in a box 38 px high at size 30.
  const chips = chipsFor(amount).toReversed();
  return (
    <span className="chip-stack" style={{ width: size, height: size + RISE * Math.max(0, chips.length - 1) }}>
      {chips.map((value, place) => (
        <CasinoChip
          key={place}
          value={value}
          size={size}
          style={{ bottom: place * RISE, animationDelay: `${30 * place}ms` }}
        />
      ))}
    </span>
  );
}
