import { useState } from 'react';
import type { Server } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Field, FormDialog, TextInput, toast } from '../../shell/kit/index.ts';

interface Props {
  server: Server;
  open: boolean;
  onClose(): void;
}

/** Asks for the server's name, so that nobody deletes one by a slip of the hand. */
export function DeleteServerDialog({ server, open, onClose }: Props) {
  const { id, name } = server;
  const [typed, setTyped] = useState('');
  const isSame = typed.trim() === name.trim();

  // The server itself tells everybody that it is gone, but not the owner: they hear it here.
  const remove = async () => {
    await restApi.deleteServer(id);
    toast.success(translate('{name} silindi', { name }));
    uiStore.getState().closeServerSettings();
  };

  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title={translate('{name} silinsin mi?', { name })}
      description={translate(
        'Tüm kanallar, mesajlar, roller ve davetler kalıcı olarak silinir; üyeler sunucudan çıkar. Bu işlem geri alınamaz.',
      )}
      danger
      action={translate('Sunucuyu sil')}
      disabled={!isSame}
      run={remove}
      errorText={translate('Sunucu silinemedi.')}
    >
      <Field label={translate('Onaylamak için sunucunun adını yaz')}>
        {(fieldId) => (
          <TextInput
            id={fieldId}
            autoComplete="off"
            spellCheck={false}
            placeholder={name}
            value={typed}
            onChange={(event) => setTyped(event.target.value)}
          />
        )}
      </Field>
    </FormDialog>
  );
}
