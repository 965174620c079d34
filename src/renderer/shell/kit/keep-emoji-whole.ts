import type { ChangeEvent, ChangeEventHandler } from 'react';

type TextControl = HTMLInputElement | HTMLTextAreaElement;

/** A browser ends a text at the field's limit, also within an emoji: what is left of that goes. */
export const keepEmojiWhole =
  <Control extends TextControl>(onChange: ChangeEventHandler<Control> | undefined) =>
  (event: ChangeEvent<Control>): void => {
    const field = event.currentTarget;
    const { value, maxLength } = field;
    const isCut = value.length === maxLength && /[\u200d\ud800-\udbff]$/.test(value);
    if (isCut)
      field.value = value.replace(/(?:\p{Extended_Pictographic}\ufe0f?\u200d|[\ud800-\udbff])+$/u, '');
    onChange?.(event);
  };
