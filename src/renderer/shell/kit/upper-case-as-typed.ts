import type { ChangeEvent, CompositionEvent } from 'react';

/**
 * For codes, which are latin letters whatever the language. Phones compose every word, and write it again when it's
 * changed under them.
 */
export const upperCaseAsTyped = (onChange: (text: string) => void) => ({
  onChange: ({ target, nativeEvent }: ChangeEvent<HTMLInputElement>) =>
    onChange((nativeEvent as InputEvent).isComposing ? target.value : target.value.toUpperCase()),
  onCompositionEnd: ({ currentTarget }: CompositionEvent<HTMLInputElement>) =>
    onChange(currentTarget.value.toUpperCase()),
});
