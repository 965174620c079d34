/*
 * Lets a category be renamed or deleted. The typed name is a draft beside the stored one; its
 * normalized form is what is compared, sent and saved. Both the form and the unsaved bar end in
 * the same submit, which runs save and puts a failure under the field through setError.
 */
import { type FormEvent, useState } from 'react';
import type { Category } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { normalizeChannelName } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { askToDeleteCategory } from '../../shell/channels/ask-to-delete.ts';
import { Field, toast, useSubmit } from '../../shell/kit/index.ts';
import { SettingsHeader, UnsavedBar } from '../../shell/settings-frame/index.ts';
import { useDraft } from '../general/use-draft.ts';
import { ChannelNameInput } from '../names/ChannelNameInput.tsx';
import { DeleteRow } from './DeleteRow.tsx';
import { showChanged } from './places.ts';

export function CategoryGeneralTab({ category }: { category: Category }) {
  const [name, setName, followName] = useDraft(category.name);
  const [error, setError] = useState<string>();
  const finalName = normalizeChannelName(name, 'category');
  // A draft that normalizes to nothing, or back to the stored name, doesn't count as a change, so
  // there is nothing to send.
  const isDirty = name !== category.name && finalName !== '' && finalName !== category.name;

  const save = async () => {
    const answer = await restApi.renameCategory(category.id, finalName);
    // The answer is spread last, so its fields win; the known overwrites only fill in where it has
    // none.
    await showChanged(category, { overwrites: category.overwrites, ...answer });
    // Also what the bar's reset calls. It waits for showChanged, since dropping the draft earlier
    // would fall back to the old name.
    followName();
    toast.success(translate('Kategori güncellendi'));
  };
  const { isBusy, submit } = useSubmit(save, translate('Kategori güncellenemedi.'), setError);
  const submitChanged = (event: FormEvent) => {
    // Without this, pressing Enter would make the browser submit the form and reload the page.
    event.preventDefault();
    if (isDirty) submit();
  };

  return (
    <>
      <SettingsHeader
        hint={translate(
          'Kanalları gruplar. Kanalları listede sürükleyerek kategoriye taşıyabilir, başlığına tıklayarak daraltabilirsin.',
        )}
      >
        {translate('Genel')}
      </SettingsHeader>
      <form className="mt-6" onSubmit={submitChanged}>
        <Field label={translate('Kategori adı')} error={error}>
          {(id) => <ChannelNameInput id={id} kind="category" value={name} onChange={setName} />}
        </Field>
      </form>
      <DeleteRow
        title={translate('Kategoriyi sil')}
        hint={translate('İçindeki kanallar kategorisiz kalır.')}
        onDelete={() => askToDeleteCategory(category)}
      />
      <UnsavedBar dirty={isDirty} busy={isBusy} onReset={followName} onSave={submit} />
    </>
  );
}
