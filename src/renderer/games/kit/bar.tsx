/** The bar under the felt. */
import { translate } from '../../core/translate.ts';
import { joinClassNames } from '../../core/classes.ts';
import type { Id } from '../../../domain/records.ts';
import { useCountdown } from './clocks.ts';
import { usePlayerInfo } from './players.ts';

/** Whose turn it is, in words. */
export function TurnText({ userId, isMine }: { userId: Id; isMine: boolean }) {
  const { name } = usePlayerInfo(userId);
  return (
    <span className={joinClassNames('line', isMine && 'mine')}>
      {isMine ? translate('Sıra sende') : translate('Sıra {name} adlı oyuncuda', { name })}
    </span>
  );
}

const LATE_SECONDS = 5;

interface SecondsLeftProps {
  deadlineAt: number | null;
  /** The whole time limit, in milliseconds: it begins after a pause that the deadline covers too. */
  total?: number;
}

/** The seconds left; nothing without a deadline. */
export function SecondsLeft({ deadlineAt, total = Infinity }: SecondsLeftProps) {
  const left = useCountdown(deadlineAt);
  if (left === null) return null;
  const seconds = Math.min(left, total / 1000);
  return (
    <span className={joinClassNames('clock seconds', seconds < LATE_SECONDS && 'late')}>
      {translate('{n} sn', { n: seconds })}
    </span>
  );
}
