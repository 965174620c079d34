/*
 * Shows a server's icon and name, and lets those who may manage it change both. The name is a
 * draft until the form is submitted, while the icon is saved on its own as soon as a picture is
 * taken or removed. Both ways end in saveServer, which is given the request already under way and
 * the text for success.
 */
import { SERVER_NAME_MAX } from '../../../domain/limits.ts';
import type { Id, Server } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { usePictureChooser } from '../../shell/cropper/index.ts';
import { Button, Field, TextInput, useSubmit } from '../../shell/kit/index.ts';
import { ServerIcon } from '../servers/ServerIcon.tsx';
import { saveServer } from './save-server.ts';
import { useDraft } from './use-draft.ts';

/** A server's picture and name. */
export function IdentityForm({ server, canManage }: { server: Server; canManage: boolean }) {
  const { id, name } = server;
  const [draft, setDraft, followName] = useDraft(name);
  // The trimmed draft is what gets compared, sent and previewed. With the name “Masa”, typing
  // “Masa ” thus counts as no change and the save button stays disabled.
  const wanted = draft.trim();
  const rename = useSubmit(async () => {
    const done = translate('Sunucu adı güncellendi');
    // followName is called only when saveServer reports success, so after a failure the draft
    // isn't given up for the stored name.
    if (await saveServer(restApi.updateServer(id, wanted), { done })) followName();
  });

  // The icon is given the draft name, so it can follow the typing. An emptied field falls back to
  // the stored name.
  return (
    <div className="mt-5 flex flex-wrap gap-x-6 gap-y-4">
      <div className="grid content-start gap-2">
        <ServerIcon server={{ ...server, name: wanted || name }} size={72} />
        {canManage && <IconButtons server={server} />}
      </div>
      <form className="flex flex-[1_1_240px] items-end gap-2 self-start" onSubmit={rename.submit}>
        <div className="min-w-0 flex-1">
          <Field
            label={translate('Sunucu adı')}
            hint={
              !canManage &&
              translate('Sunucunun adını yalnızca “Sunucuyu yönet” izni olanlar değiştirebilir.')
            }
          >
            {(fieldId) => (
              <TextInput
                id={fieldId}
                maxLength={SERVER_NAME_MAX}
                autoComplete="off"
                disabled={!canManage}
                value={draft}
                onChange={({ target }) => setDraft(target.value)}
              />
            )}
          </Field>
        </div>
        {canManage && (
          <Button
            type="submit"
            disabled={!wanted || wanted === name}
            busy={rename.isBusy && translate('Kaydediliyor…')}
          >
            {translate('Kaydet')}
          </Button>
        )}
      </form>
    </div>
  );
}

/**
 * Uploading and removing share one `save`, where null stands for no icon. The chooser's own
 * element has to be rendered here too, beside the button that opens it.
 */
function IconButtons({ server: { id, name, icon, icon_color } }: { server: Server }) {
  const save = (next: Id | null, done: string) =>
    saveServer(restApi.setServerIcon(id, next), { done, failed: translate('Simge kaydedilemedi.') });
  // There is no form here; useSubmit serves for its busy flag, which the buttons below depend on.
  const remove = useSubmit(() => save(null, translate('Sunucu simgesi kaldırıldı')));
  const { choose, chooser } = usePictureChooser({
    shape: 'squircle',
    maxSize: 256,
    name,
    tint: icon_color,
    // Returns the promise of the save, so that the chooser can wait for its outcome.
    takeArt: (art) => save(art, translate('Sunucu simgesi güncellendi')),
  });

  // During a removal the first button is disabled and the second one is gone, so neither a new
  // picture nor another removal can be started meanwhile. Otherwise the first one's label depends
  // on whether there is an icon to change.
  return (
    <>
      {chooser}
      <div className="flex gap-3 text-small font-medium text-muted *:hover:text-fg *:hover:underline max-md:*:h-10">
        <button type="button" disabled={remove.isBusy} onClick={choose}>
          {remove.isBusy ? translate('Yükleniyor…') : icon ? translate('Değiştir') : translate('Simge yükle')}
        </button>
        {icon && !remove.isBusy && (
          <button type="button" onClick={remove.submit}>
            {translate('Kaldır')}
          </button>
        )}
      </div>
    </>
  );
}
