/*
 * A controlled text field for the reason of a moderation step. The dialog around it holds the text
 * and gets it back as typed, blanks included, so trimming is left to whoever sends it.
 */
import { REASON_MAX } from '../../../domain/limits.ts';
import { translate } from '../../core/translate.ts';
import { Field, TextInput } from '../../shell/kit/index.ts';

interface ModerationReasonFieldProps {
  value: string;
  onChange(reason: string): void;
}

export const ModerationReasonField = ({ value, onChange }: ModerationReasonFieldProps) => (
  <Field label={translate('Neden')} hint={translate('İsteğe bağlı. Denetim kaydında görünür.')}>
    {(id) => (
      <TextInput
        id={id}
        data-autofocus
        maxLength={REASON_MAX}
        placeholder={translate('Ör. reklam, kurallara uymadı')}
        value={value}
        onChange={(event) => onChange(event.target.value)}
      />
    )}
  </Field>
);
