import { translate } from '../../core/translate.ts';
import { Button } from '../../shell/kit/index.ts';

interface Props {
  /** Of the text, and how long it may be. */
  length: number;
  max: number;
  disabled: boolean;
  isBusy: boolean;
}

/** Ends a section with a text. */
export const SaveWithCount = ({ length, max, disabled, isBusy }: Props) => (
  <div className="flex items-center justify-end gap-4">
    <span className="text-small text-muted tabular-nums">
      {length}/{max}
    </span>
    <Button type="submit" size="sm" disabled={disabled} busy={isBusy && translate('Kaydediliyor…')}>
      {translate('Kaydet')}
    </Button>
  </div>
);
