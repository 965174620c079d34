/*
 * Shows the two dice as CSS cubes and rolls them in whenever the count of throws changes. The
 * result is always in the resting style, so the animation is only decoration: it starts some full
 * turns away and ends exactly on the face already set. Each die remembers the last throw it has
 * seen, which keeps other renders from rolling it again.
 */
import { useEffect, useRef } from 'react';
import { DICE_ROLL_MS } from '../../../../domain/games/emlak-board.ts';
import { translate } from '../../../core/translate.ts';
import { prefersReducedMotion } from '../../kit/index.ts';
import { DIE_PIPS, DIE_ROTATIONS, EMLAK_DIE_SIZE } from './layout.ts';

interface EmlakDiceProps {
  dice: readonly [number, number] | null;
  /** Rises with every throw. */
  rolls: number;
}

/**
 * Nothing is drawn before the first throw. The label on the group reads out both numbers, as the
 * faces themselves are hidden from screen readers.
 */
export const EmlakDice = ({ dice, rolls }: EmlakDiceProps) =>
  dice && (
    <div role="img" aria-label={translate('Zarlar: {a} ve {b}', { a: dice[0], b: dice[1] })} className="dice">
      <RollingDie n={dice[0]} rolls={rolls} k={0} />
      <RollingDie n={dice[1]} rolls={rolls} k={1} />
    </div>
  );

/** Where each face lies on the cube. */
const FACES: readonly (readonly [n: number, turn: string])[] = [
  [1, ''],
  [6, 'rotateY(180deg)'],
  [2, 'rotateY(90deg)'],
  [5, 'rotateY(-90deg)'],
  [3, 'rotateX(90deg)'],
  [4, 'rotateX(-90deg)'],
];

interface RollingDieProps {
  n: number;
  rolls: number;
  /** 0 comes from the left, 1 from the right. */
  k: 0 | 1;
}

function RollingDie({ n, rolls, k }: RollingDieProps) {
  const die = useRef<HTMLSpanElement>(null);
  const cube = useRef<HTMLSpanElement>(null);
  // Starts with the current count, so a die that is mounted in the middle of a game lies still and
  // doesn't replay an old throw.
  const seen = useRef(rolls);
  const [x, y] = DIE_ROTATIONS[n]!;
  // Extra degrees are added to the angles that bring face n to the front. With none added this is
  // the resting pose.
  const turned = (moreX: number, moreY: number) => `rotateX(${x + moreX}deg) rotateY(${y + moreY}deg)`;
  const rest = turned(0, 0);

  // Has no dependency list and so runs after each render; the comparison with seen lets only a new
  // throw through. The count is stored before the check for reduced motion, so a skipped roll
  // isn't caught up on later.
  useEffect(() => {
    if (seen.current === rolls) return;
    seen.current = rolls;
    if (prefersReducedMotion()) return;
    // Ends 60 ms before DICE_ROLL_MS is over, so the dice lie still by then.
    const duration = DICE_ROLL_MS - 60;
    const some = () => Math.round(2 * Math.random());
    // The added angles are whole turns: 720, 1080 or 1440 degrees about x and 360, 720 or 1080
    // about y. The cube thus spins through full turns and stops on the right face. Anything but
    // multiples of 360 would make it start from another pose.
    const start = turned(720 + 360 * some(), 360 + 360 * some());
    const easing = 'cubic-bezier(0.2, 0.7, 0.25, 1)';
    cube.current!.animate([{ transform: start }, { transform: rest }], { duration, easing });
    // Builds one keyframe. The sideways distance is mirrored for die 0, so a left of 9 starts it
    // at -9cqw and die 1 at 9cqw; up is negated because y grows downwards in CSS.
    const at = (offset: number, left: number, up: number, scale = 1, opacity = 1) => ({
      offset,
      opacity,
      translate: `${k ? left : -left}cqw ${-up}cqw`,
      scale: String(scale),
    });
    // The die flies in, touches down at 78% of the time, hops by 0.7cqw and rests at the end. It
    // moves the outer span while the cube inside turns, so the two animations don't overwrite each
    // other.
    die.current!.animate(
      [at(0, 9, 9, 1.25, 0.4), at(0.55, 0, 2.2, 1.08), at(0.78, 0, 0), at(0.88, 0, 0.7), at(1, 0, 0)],
      { duration, easing: 'ease-out' },
    );
  });

  return (
    <span ref={die} className="die">
      <span ref={cube} style={{ transform: rest }}>
        {FACES.map(([face, turn]) => (
          <DieFace key={face} n={face} turn={turn} />
        ))}
      </span>
    </span>
  );
}

/**
 * The face is turned first and then pushed out by half the edge along its own axis. In the other
 * order all six would lie in the same plane.
 */
const DieFace = ({ n, turn }: { n: number; turn: string }) => (
  <svg
    viewBox="0 0 100 100"
    style={{ transform: `${turn} translateZ(${EMLAK_DIE_SIZE / 2}cqw)` }}
    aria-hidden
  >
    <rect width={100} height={100} rx={18} />
    {DIE_PIPS[n]!.map(([cx, cy]) => (
      <circle key={`${cx} ${cy}`} cx={cx} cy={cy} r={9.5} fill={n === 1 ? '#c8343a' : '#221a12'} />
    ))}
  </svg>
);
