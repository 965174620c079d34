/*
 * Sets or clears the nickname that a member has on one server, which may be the user's own. The
 * text starts from the nickname in the store and follows it from there. The form's main action and
 * its reset button both go through `save`, which sends the name and then shows a toast.
 */
import { useState } from 'react';
import { NICKNAME_MAX } from '../../../domain/limits.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { translate } from '../../core/translate.ts';
import { Field, FormDialog, TextInput, toast } from '../../shell/kit/index.ts';
import type { ModerationDialogProps } from './moderation-dialog-props.ts';

export function NicknameDialog({ request, ...dialog }: ModerationDialogProps) {
  const { serverId, user } = request;
  const isMe = ClientStore(({ me }) => me?.id === user.id);
  // No nickname becomes an empty string, so it can be compared with the typed text, and it hides
  // the reset button.
  const current = ClientStore(({ details }) => findMember(details[serverId]?.members, user.id)?.nick ?? '');
  const [text, setText] = useState(current);

  // Somebody else may rename the member meanwhile.
  const [followed, setFollowed] = useState(current);
  // Setting state during the render lets React start over at once, before the old text is shown.
  // It ends after one round, since `followed` then equals `current`. Whatever was being typed
  // gives way to the new nickname.
  if (current !== followed) {
    setFollowed(current);
    setText(current);
  }

  const save = async (name: string) => {
    // An empty name is sent as null. The toast goes by the nickname in the answer, not by what was
    // typed.
    const { nick } = await restApi.setNick(serverId, isMe ? '@me' : user.id, name || null);
    toast(nick ? translate('Takma ad: {nick}', { nick }) : translate('Takma ad sıfırlandı'));
  };

  return (
    <FormDialog
      {...dialog}
      title={
        isMe
          ? translate('Takma adını değiştir')
          : translate('{name} için takma ad', { name: user.display_name })
      }
      description={translate('Yalnızca bu sunucuda görünür. Boş bırakırsan hesap adı görünür.')}
      disabled={text.trim() === current}
      other={current ? { label: translate('Sıfırla'), run: () => save('') } : undefined}
      errorText={translate('Takma ad değiştirilemedi.')}
      run={() => save(text.trim())}
    >
      <Field label={translate('Takma ad')}>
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
