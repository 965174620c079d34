import { useContext, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';
import { holdWork } from '../../core/unfinished.ts';
import { Button, prefersReducedMotion } from '../kit/index.ts';
import './settings-frame.css';
import { SettingsDirtyContext } from './unsaved.ts';

interface UnsavedBarProps {
  /** There is something to save. Only then the bar shows, and the frame lets nobody leave the page. */
  dirty: boolean;
  busy?: boolean;
  /** What was typed can't be saved as it is. */
  disabled?: boolean;
  /** Why it couldn't be saved: the field itself may be out of sight. */
  error?: string;
  onReset(): void;
  onSave(): void;
  className?: string;
}

/** At the end of a page that is saved as a whole. */
export function UnsavedBar({
  dirty,
  busy,
  disabled,
  error,
  onReset,
  onSave,
  className = 'mt-6',
}: UnsavedBarProps) {
  const { setDirty, nudge = 0 } = useContext(SettingsDirtyContext) ?? {};
  const [key] = useState(() => ({}));
  const [seen, setSeen] = useState({ dirty, nudge });
  // Refusals from before these changes aren't about them.
  if (dirty !== seen.dirty) setSeen({ dirty, nudge });
  const nudges = dirty ? nudge - seen.nudge : 0;
  const bar = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    setDirty?.(key, dirty);
    return () => setDirty?.(key, false);
  }, [setDirty, key, dirty]);

  useEffect(() => (dirty ? holdWork(() => true) : undefined), [dirty]);

  useLayoutEffect(() => {
    if (nudges > 0 && bar.current) shake(bar.current);
  }, [nudges]);

  if (!dirty) return null;
  return (
    <div
      ref={bar}
      data-under-toasts
      role="status"
      className={joinClassNames('unsaved-bar', nudges > 0 && 'nudged', className)}
    >
      <span className={joinClassNames('min-w-0 grow basis-45', error && 'text-danger-text')}>
        {error ??
          (nudges > 0
            ? translate('Dikkat — kaydedilmemiş değişikliklerin var!')
            : translate('Kaydedilmemiş değişiklikler var.'))}
      </span>
      <span className="flex gap-2">
        <Button variant="ghost" size="sm" disabled={busy} onClick={onReset}>
          {translate('Sıfırla')}
        </Button>
        <Button size="sm" disabled={disabled} busy={busy && translate('Kaydediliyor…')} onClick={onSave}>
          {translate('Değişiklikleri kaydet')}
        </Button>
      </span>
    </div>
  );
}

function shake(bar: Element): void {
  for (const animation of bar.getAnimations()) animation.cancel();
  if (prefersReducedMotion()) return;
  const places = [0, -7, 6, -4, 2, 0].map((x) => ({ transform: `translateX(${x}px)` }));
  bar.animate(places, { duration: 320, easing: 'cubic-bezier(0.23, 1, 0.32, 1)' });
}
