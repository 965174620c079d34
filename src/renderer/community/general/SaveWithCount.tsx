/*
 * Lays out the hint, the count of characters and the submit button that end a form; it holds no
 * state and has no click handler, so it must stand inside the form that it submits.
 */
import type { ReactNode } from 'react';
import { translate } from '../../core/translate.ts';
import { Button } from '../../shell/kit/index.ts';

interface Props {
  hint: ReactNode;
  /** Of the text, and how long it may be. */
  length: number;
  /**
   * Only shown beside the length; the caller's text field has to keep to it.
   */
  max: number;
  /**
   * Independent of isBusy, which puts the waiting text on the button.
   */
  disabled: boolean;
  isBusy: boolean;
}

/** Ends a section with a text. */
export const SaveWithCount = ({ hint, length, max, disabled, isBusy }: Props) => (
  <>
    <div className="flex justify-between gap-6">
      <p className="kit-hint">{hint}</p>
      <span className="text-small leading-[18px] text-muted tabular-nums">
        {length}/{max}
      </span>
    </div>
    <Button
      type="submit"
      size="sm"
      className="mt-1 justify-self-start"
      disabled={disabled}
      busy={isBusy && translate('Kaydediliyor…')}
    >
      {translate('Kaydet')}
    </Button>
  </>
);
