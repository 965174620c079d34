/*
 * Lets the user type or draw a new tag and previews it beside the display name. Typing and the
 * random button both go through one setter that also clears the last error, and saving sends the
 * tag and feeds the returned user into ClientStore. The rest of the interface then follows the
 * store, not this dialog. An unchanged tag counts as done without a request.
 */
import { useState } from 'react';
import type { User } from '../../../../domain/records.ts';
import { restApi } from '../../../core/api/index.ts';
import { ClientStore } from '../../../core/store/index.ts';
import { translate } from '../../../core/translate.ts';
import { Avatar, Button, Field, FormDialog, toast } from '../../../shell/kit/index.ts';

/**
 * The user is needed for the present tag and the preview; the other two are passed on to
 * FormDialog as they are.
 */
interface Props {
  me: User;
  open: boolean;
  onClose(): void;
}

/** The four digits that tell people of the same name apart. */
export function ChangeTagDialog({ me, ...dialog }: Props) {
  // Starts from the present tag, so the form is valid as soon as it opens.
  const [tag, setTag] = useState(me.tag);
  const [error, setError] = useState<string>();
  // Exactly four digits, but not 0000: “0042” passes, “42” and “0000” don't. The tag stays a
  // string throughout, because as a number it would lose its leading zeros.
  const isValid = /^(?!0000)\d{4}$/.test(tag);
  // An error from the server belongs to the tag that was sent, so it goes as soon as another one
  // is entered.
  const change = (next: string) => {
    setTag(next);
    setError(undefined);
  };

  const save = async () => {
    // Returning normally closes the dialog as a success would, but without a request or a message.
    if (tag === me.tag) return;
    const user = await restApi.updateMe({ tag });
    // Applied in the form of a gateway event, so the store takes the same path as for a
    // user_update from the server and the new tag shows at once.
    ClientStore.getState().handle({ t: 'user_update', d: user });
    toast.success(translate('Etiketin #{tag} oldu', { tag: user.tag }));
  };

  // The input drops everything but digits before it cuts to four: “a00427” becomes “00427”, then
  // “0042”. Cutting first would leave “a004” and so lose a digit.
  return (
    <FormDialog
      {...dialog}
      title={translate('Etiketini değiştir')}
      description={translate(
        'Etiket adının yanındaki 4 rakam. Aynı etiketi başkaları da kullanabilir; yalnızca aynı ad ve aynı etiket iki kişide olamaz.',
      )}
      disabled={!isValid}
      run={save}
      errorText={translate('Etiket değiştirilemedi.')}
      onError={setError}
    >
      <Field
        label={translate('Etiket')}
        error={tag === '0000' ? translate('4 rakam olmalı (0001–9999).') : error}
      >
        {(id) => (
          <div className="flex gap-2">
            <div className="kit-input">
              <span className="text-muted">#</span>
              <input
                id={id}
                data-autofocus
                inputMode="numeric"
                autoComplete="off"
                value={tag}
                onChange={(event) => change(event.target.value.replace(/[^0-9]/g, '').slice(0, 4))}
              />
            </div>
            <Button variant="secondary" onClick={() => change(randomTag(me.tag))}>
              {translate('Rastgele')}
            </Button>
          </div>
        )}
      </Field>
      <div>
        <p className="text-small font-semibold text-fg-2">{translate('Önizleme')}</p>
        <p className="mt-2 flex items-center gap-3 rounded-md bg-well p-3">
          <Avatar user={me} size={32} />
          <span className="flex min-w-0">
            <span className="truncate font-semibold">{me.display_name}</span>
            <span className={isValid ? 'text-muted' : 'text-faint'}>#{tag || '····'}</span>
          </span>
        </p>
      </div>
    </FormDialog>
  );
}

/** From 0001 to 9999, and never the present one. */
export function randomTag(current: string): string {
  // Math.random stays below 1, so the floor gives 0 to 9998 and the sum 1 to 9999. For example
  // 0.0041 × 9999 is 40.99…, which gives 41 and, padded, “0041”.
  const tag = String(1 + Math.floor(Math.random() * 9999)).padStart(4, '0');
  // Draws again on a match. With 9999 possible tags a second round is rare, and the recursion ends
  // as soon as the draw differs.
  return tag === current ? randomTag(current) : tag;
}
