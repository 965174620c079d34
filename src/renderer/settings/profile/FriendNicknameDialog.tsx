/*
 * Lets the user give a friend a name that is kept in the note about that person. Saving an empty
 * text and pressing reset both store null, which removes the name.
 */
import { useState } from 'react';
import { NICKNAME_MAX } from '../../../domain/limits.ts';
import type { User } from '../../../domain/records.ts';
import { saveNote, useUserNote } from '../../core/people/index.ts';
import { translate } from '../../core/translate.ts';
import { Field, FormDialog, TextInput, toast } from '../../shell/kit/index.ts';

interface Props {
  user: User;
  open: boolean;
  onClose(): void;
}

/** What I call a friend. */
export function FriendNicknameDialog({ user, ...dialog }: Props) {
  // A missing note and a missing nickname both become an empty text, so the comparison below
  // works: nothing typed, or only spaces added, leaves saving disabled.
  const current = useUserNote(user.id)?.nickname ?? '';
  // Takes the saved name only on mounting; a later change doesn't overwrite what is being typed.
  const [text, setText] = useState(current);
  const [error, setError] = useState<string>();

  // The toast comes after the await, so a failed save skips it and the rejection goes to
  // FormDialog.
  const save = async (nickname: string | null) => {
    await saveNote(user.id, { nickname });
    toast(nickname ? translate('Takma ad: {name}', { name: nickname }) : translate('Takma ad kaldırıldı'));
  };

  return (
    <FormDialog
      {...dialog}
      title={translate('Arkadaş takma adı')}
      description={translate('{name} senin listende bu adla görünür. Yalnızca sen görürsün.', {
        name: user.display_name,
      })}
      disabled={text.trim() === current}
      other={current ? { label: translate('Sıfırla'), run: () => save(null) } : undefined}
      errorText={translate('Takma ad kaydedilemedi.')}
      onError={setError}
      run={() => save(text.trim() || null)}
    >
      <Field label={translate('Takma ad')} error={error}>
        {(id) => (
          <TextInput
            id={id}
            data-autofocus
            maxLength={NICKNAME_MAX}
            placeholder={user.display_name}
            value={text}
            onChange={(event) => setText(event.target.value)}
          />
        )}
      </Field>
    </FormDialog>
  );
}
