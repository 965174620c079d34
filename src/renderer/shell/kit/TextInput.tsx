/*
 * Draws an input that takes all the usual props: `type` can be overridden, while `onChange` is
 * wrapped by `keepEmojiWhole`.
 */
import type { ComponentProps } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { keepEmojiWhole } from './keep-emoji-whole.ts';

export const TextInput = ({ className, onChange, ...rest }: ComponentProps<'input'>) => (
  <input
    type="text"
    {...rest}
    onChange={keepEmojiWhole(onChange)}
    className={joinClassNames('kit-input', className)}
  />
);
