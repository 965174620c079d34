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

/** The seconds left; nothing without a deadline. */
export function SecondsLeft({ deadlineAt }: { deadlineAt: number | null }) {
  const seconds = useCountdown(deadlineAt);
  if (seconds === null) return null;
  return <span className={joinClassNames('clock', seconds < LATE_SECONDS && 'late')}>{seconds}s</span>;
}
