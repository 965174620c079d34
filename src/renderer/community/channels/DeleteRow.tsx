import { Button } from '../../shell/kit/index.ts';
import { SettingRow } from '../../shell/settings-frame/index.ts';

interface Props {
  title: string;
  /** What goes with it. */
  hint: string;
  onDelete(): void;
}

/** At the end of what can be deleted; asks first. */
export const DeleteRow = ({ title, hint, onDelete }: Props) => (
  <section className="mt-7 border-t border-line pt-2">
    <SettingRow
      title={title}
      hint={hint}
      control={
        <Button variant="quiet-danger" size="sm" onClick={onDelete}>
          {title}
        </Button>
      }
    />
  </section>
);
