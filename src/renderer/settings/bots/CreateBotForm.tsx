/*
 * Takes a name and has the server make a bot with it. The name is trimmed and checked here first,
 * and a mistake is shown at the field without a request. The new bot and its token go to
 * `onCreated` together, and the form keeps neither. When there is no room for another bot, the
 * field and the button are disabled and the texts say why.
 */
import { Plus } from 'lucide-react';
import { useRef, useState } from 'react';
import { BOT_NAME_MAX, MAX_BOTS } from '../../../domain/limits.ts';
import type { BotListing } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, Field, TextInput, useSubmit } from '../../shell/kit/index.ts';
import { botNameError } from './bot-limits.ts';

interface Props {
  /** There is no room for another one. */
  full: boolean;
  /**
   * The token is handed over in this call alone, so the receiver has to hold on to it if it is to
   * be shown.
   */
  onCreated(bot: BotListing, token: string): void;
}

export function CreateBotForm({ full, onCreated }: Props) {
  const [name, setName] = useState('');
  const [error, setError] = useState<string>();
  const field = useRef<HTMLInputElement>(null);
  const { isBusy, submit } = useSubmit(
    async () => {
      const typed = name.trim();
      // Spaces alone trim to an empty name, which gets a plainer message of its own ahead of the
      // general check.
      const mistake = typed ? botNameError(typed) : translate('Önce bota bir ad ver.');
      if (mistake) {
        setError(mistake);
        // Pressing the button can take the focus away, so it is put back where the mistake has to
        // be mended.
        field.current?.focus();
        return;
      }
      const { bot, token } = await restApi.createBot(typed);
      // The field isn't cleared, because the parent answers by opening the new bot's page, which
      // takes this form away.
      onCreated(bot, token);
    },
    translate('Bot oluşturulamadı. Bağlantını kontrol edip yeniden dene.'),
    setError,
  );
  return (
    <form onSubmit={submit} noValidate className="mt-5">
      <Field
        label={translate('Yeni bot')}
        error={error}
        hint={full && translate('Yer açmak için kullanmadığın bir botu sil.')}
      >
        {(id) => (
          <div className="flex flex-wrap gap-2">
            <TextInput
              ref={field}
              id={id}
              className="min-w-0 flex-[1_1_200px]"
              autoComplete="off"
              maxLength={BOT_NAME_MAX}
              disabled={full}
              placeholder={
                full
                  ? translate('En çok {n} bot oluşturabilirsin', { n: MAX_BOTS })
                  : translate('Örnek: Zar botu')
              }
              value={name}
              onChange={({ target }) => {
                setName(target.value);
                setError(undefined);
              }}
            />
            <Button type="submit" disabled={full} busy={isBusy && translate('Bot oluşturuluyor…')}>
              <Plus size={16} aria-hidden />
              {translate('Bot oluştur')}
            </Button>
          </div>
        )}
      </Field>
    </form>
  );
}
