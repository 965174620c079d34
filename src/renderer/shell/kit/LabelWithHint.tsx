import type { ReactNode } from 'react';

/** A label over a smaller hint, for tooltips and menu rows. */
export const LabelWithHint = ({ label, hint }: { label: ReactNode; hint: ReactNode }) => (
  <>
    {label}
    <small className="kit-label-hint">{hint}</small>
  </>
);
