/*
 * Adds a bot to a server by its id. The typed text goes through useBotInfo, which looks the bot up
 * as soon as the text has the form of an id and returns either its details or an error. With
 * details a card appears, with a button to add the bot or a note that it is already there.
 */
import { ArrowRight, Check } from 'lucide-react';
import { useEffect, useState } from 'react';
import type { BotInfo, Id } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, BotTag, Button, Field, TextInput, toast, useSubmit } from '../../shell/kit/index.ts';

interface Props {
  serverId: Id;
  isHere(botId: Id): boolean;
}

/** For bots that are in no list: whoever made one gives its id away. */
export function AddBotById({ serverId, isHere }: Props) {
  const [typed, setTyped] = useState('');
  // Trimmed, so that spaces copied along with an id don't spoil the lookup.
  const { info, error } = useBotInfo(typed.trim());
  const { isBusy, submit } = useSubmit(async () => {
    // The button exists only with `info`; this check is there for the type and for a call without
    // it.
    if (!info) return;
    await restApi.addBot(serverId, info.bot.id);
    toast.success(translate('Bot sunucuya eklendi'));
    // Emptying the field also hides the card, because the lookup no longer matches the text. After
    // a failure the text stays for another try.
    setTyped('');
  }, translate('Bot eklenemedi.'));

  return (
    <div className="mt-3 grid gap-3">
      <Field
        label={translate('Bot kimliği')}
        error={error}
        hint={translate('Botun sahibinden iste: kendi Botlarım sayfasında “Kimliği kopyala”.')}
      >
        {(fieldId) => (
          <TextInput
            id={fieldId}
            spellCheck={false}
            autoComplete="off"
            className="font-mono"
            placeholder="00000000-0000-0000-0000-000000000000"
            value={typed}
            onChange={({ target }) => setTyped(target.value)}
          />
        )}
      </Field>
      {info && (
        <div className="flex flex-wrap items-center gap-3 rounded-lg bg-sheet-2 px-4 py-3">
          <Avatar user={info.bot} size={32} />
          <span className="min-w-0 flex-[1_1_140px]">
            <span className="flex items-center gap-2">
              <strong className="truncate font-medium">{info.bot.display_name}</strong>
              <BotTag />
            </span>
            {info.owner && (
              <span className="block truncate text-meta text-muted">
                {translate('Sahibi: {name}', { name: info.owner })}
              </span>
            )}
          </span>
          {isHere(info.bot.id) ? (
            <span className="flex items-center gap-2 text-muted">
              <Check size={16} aria-hidden />
              {translate('Sunucuda')}
            </span>
          ) : (
            <Button size="sm" busy={isBusy} onClick={submit}>
              {translate('Sunucuya ekle')}
              <ArrowRight size={16} aria-hidden />
            </Button>
          )}
        </div>
      )}
    </div>
  );
}

interface Lookup {
  /** What was looked up: an answer counts only for the text that still stands there. */
  id: string;
  /**
   * An answer sets either this or `error`, never both.
   */
  info?: BotInfo;
  error?: string;
}

function useBotInfo(id: string): Omit<Lookup, 'id'> {
  const [lookup, setLookup] = useState<Lookup>();
  useEffect(() => {
    // Tests the length and the characters, not where the hyphens stand. An id typed by hand sends
    // no request before its 36th character.
    if (!/^[\da-f-]{36}$/i.test(id)) return;
    let isWanted = true;
    restApi.botInfo(id).then(
      (info) => isWanted && setLookup({ id, info }),
      (error: unknown) =>
        isWanted && setLookup({ id, error: apiErrorText(error, translate('Bot bulunamadı.')) }),
    );
    // Runs when the text changes or the component goes, so an answer to an earlier text is dropped
    // and can't replace a newer one.
    return () => {
      isWanted = false;
    };
  }, [id]);
  // The state still holds the previous lookup after the text changes. Comparing ids hides it in
  // that same render, without waiting for an effect.
  return lookup?.id === id ? lookup : {};
}
