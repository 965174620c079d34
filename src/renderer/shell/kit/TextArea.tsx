import type { ComponentProps } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { BareTextArea } from './BareTextArea.tsx';
import { keepEmojiWhole } from './keep-emoji-whole.ts';

/** The look of `TextInput` for texts of several lines. */
export const TextArea = ({ className, onChange, ...rest }: ComponentProps<'textarea'>) => (
  <BareTextArea
    rows={3}
    {...rest}
    onChange={keepEmojiWhole(onChange)}
    className={joinClassNames('kit-input', className)}
  />
);
