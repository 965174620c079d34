/*
 * A small form for naming a new or existing profile. It hands over a trimmed name that isn't
 * empty, or cancels by button or Escape; closing it is up to the parent.
 */
import { type SyntheticEvent, useEffect, useEffectEvent, useRef, useState } from 'react';
import { translate } from '../../../core/translate.ts';
import { Button, TextInput } from '../../../shell/kit/index.ts';

interface Props {
  initial: string;
  /** What the button says that takes the name. */
  submit: string;
  onSubmit(name: string): void;
  onCancel(): void;
}

/** Takes the place of a row while its profile gets a name. */
export function ProfileNameForm({ initial, submit, onSubmit, onCancel }: Props) {
  const [name, setName] = useState(initial);
  const form = useRef<HTMLFormElement>(null);
  const send = (event: SyntheticEvent) => {
    event.preventDefault();
    if (name.trim()) onSubmit(name.trim());
  };
  // Calls the latest onCancel, though the listener below is attached only once.
  const cancel = useEffectEvent(onCancel);
  useEffect(() => {
    // Nothing around it may take the key.
    const onKey = (event: KeyboardEvent) => {
      // While an input method is composing text, Escape belongs to it and mustn't close the form.
      if (event.key !== 'Escape' || event.isComposing) return;
      event.stopPropagation();
      cancel();
    };
    // A native listener on the form hears the key before React's handlers, which run from the
    // root, so stopping it here keeps it from them too.
    const element = form.current;
    element?.addEventListener('keydown', onKey);
    return () => element?.removeEventListener('keydown', onKey);
  }, []);
  return (
    <form ref={form} data-esc-layer className="profile-name" onSubmit={send}>
      <TextInput
        autoFocus
        aria-label={translate('Profil adı')}
        placeholder={translate('Profil adı (ör. Yayın gecesi)')}
        maxLength={32}
        value={name}
        onChange={({ target }) => setName(target.value)}
      />
      <div>
        <Button variant="ghost" onClick={onCancel}>
          {translate('Vazgeç')}
        </Button>
        <Button type="submit" disabled={!name.trim()}>
          {submit}
        </Button>
      </div>
    </form>
  );
}
