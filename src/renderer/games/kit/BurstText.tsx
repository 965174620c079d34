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
