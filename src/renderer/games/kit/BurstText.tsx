import { useState } from 'react';
import { joinClassNames } from '../../core/classes.ts';

export interface BurstTextProps {
  text: string;
  tone?: 'gold' | 'ember';
  /** What is celebrated: another id begins anew, the same one goes on. */
  id: string | number;
}

/** Celebrates something over the whole table. It is gone at its end, however long it stays mounted. */
export const BurstText = ({ text, tone = 'gold', id }: BurstTextProps) => (
  <div key={id} role="status" className={joinClassNames('burst', tone !== 'gold' && 'ember')}>
    <span>{text}</span>
  </div>
);

/**
 * What the last move is celebrated with: seen to its end, though the next one follows sooner, and not again by who comes
 * back to the table.
 */
export function MoveBurst({ burst }: { burst: BurstTextProps | null }) {
  const [old] = useState(burst?.id);
  const [shown, setShown] = useState(burst);
  if (burst && burst.id !== shown?.id) setShown(burst);
  return shown && shown.id !== old && <BurstText {...shown} />;
}
