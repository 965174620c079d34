/*
 * Lets a manager change the banner and the description of a server, each saved by itself. A banner
 * goes from the picture chooser through cropping, encoding and upload, and is saved as soon as it
 * is taken. The description is a draft in a form and waits for its button. Both hand their request
 * to saveServer, which puts the answer into the store and tells how it went.
 */
import { SERVER_DESCRIPTION_MAX } from '../../../domain/limits.ts';
import type { Server } from '../../../domain/records.ts';
import { artUrl, restApi } from '../../core/api/index.ts';
import { encodePicture } from '../../core/encode-picture.ts';
import { blobToBase64 } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { type CropResult, usePictureChooser } from '../../shell/cropper/index.ts';
import { Button, Field, TextArea, useSubmit } from '../../shell/kit/index.ts';
import { SettingsSectionCard } from '../../shell/settings-frame/index.ts';
import { saveServer } from './save-server.ts';
import { SaveWithCount } from './SaveWithCount.tsx';
import { useDraft } from './use-draft.ts';

/**
 * The cropper is given this width with an aspect of 2.5, and 960 / 2.5 = 384 gives the 960×384
 * that the hints name. Change them together.
 */
const BANNER_WIDTH = 960;

/** What people see of a server before they join. */
export const ServerBannerSection = ({ server }: { server: Server }) => (
  <SettingsSectionCard
    title={translate('Afiş ve tanıtım')}
    hint={translate('Afiş sunucu menüsünün üstünde, afiş ve açıklama davet kartında görünür.')}
  >
    <Banner server={server} />
    <Description server={server} />
  </SettingsSectionCard>
);

function Banner({ server: { id, name, banner, icon_color } }: { server: Server }) {
  // Has a busy state of its own, which disables both buttons, so no new banner is chosen from here
  // while the old one is being removed.
  const remove = useSubmit(() =>
    saveServer(restApi.deleteBanner(id), {
      done: translate('Sunucu afişi kaldırıldı'),
      failed: translate('Afiş kaldırılamadı.'),
    }),
  );
  // Being async, it turns a failure to encode into a rejected promise just like a failed request,
  // so saveServer reports either with the same toast.
  const upload = async ({ canvas }: CropResult) => {
    // The API call takes the picture as base64 text, so the canvas is encoded to a blob first and
    // that is then converted.
    const data = await blobToBase64(await encodePicture(canvas, 0.9));
    return restApi.uploadBanner(id, data);
  };
  const { choose, chooser } = usePictureChooser({
    shape: 'banner',
    bannerFor: 'server',
    aspect: 2.5,
    maxSize: BANNER_WIDTH,
    name,
    tint: icon_color,
    still: true,
    limits: translate("Geniş görsel önerilir · sunucu en çok 960×384'e küçültür"),
    // Called with the finished crop. It resolves to false after a failure instead of throwing, as
    // saveServer catches the error.
    take: (crop) =>
      saveServer(upload(crop), {
        done: translate('Sunucu afişi güncellendi'),
        failed: translate('Afiş yüklenemedi.'),
      }),
  });

  return (
    <div className="mt-4 flex flex-wrap items-start gap-4 md:flex-nowrap">
      {chooser}
      {banner ? (
        <img src={artUrl(banner)} alt="" className="aspect-5/2 w-90 min-w-0 rounded-md object-cover" />
      ) : (
        <p className="grid aspect-5/2 w-90 min-w-0 place-items-center rounded-md bg-elev text-muted">
          {translate('Afiş yok')}
        </p>
      )}
      <div className="flex flex-none flex-wrap items-center gap-1 md:grid md:justify-items-start">
        <Button variant="secondary" size="sm" disabled={remove.isBusy} onClick={choose}>
          {banner ? translate('Değiştir') : translate('Afiş yükle')}
        </Button>
        {banner && (
          <Button variant="ghost" size="sm" disabled={remove.isBusy} onClick={remove.submit}>
            {translate('Kaldır')}
          </Button>
        )}
        <p className="kit-hint">{translate('Önerilen {size}', { size: '960×384' })}</p>
      </div>
    </div>
  );
}

function Description({ server: { id, description } }: { server: Server }) {
  // A server without a description has none or null; as '' it can be compared with the draft and
  // shown in the field.
  const stored = description ?? '';
  const [draft, setDraft, followStored] = useDraft(stored);
  // What is compared and sent has no blanks around it, while the count shows the draft as typed.
  // With 'Kulüp' stored, ' Kulüp ' counts 7 characters but leaves the button disabled.
  const wanted = draft.trim();
  const { isBusy, submit } = useSubmit(async () => {
    // A draft of nothing but blanks is sent as null, which removes the description.
    const change = restApi.updateServerExtras(id, { description: wanted || null });
    // The draft is let go only after a success, so a failed save leaves the text in the field for
    // another try.
    if (await saveServer(change, { done: translate('Açıklama kaydedildi') })) followStored();
  });
  return (
    <form className="mt-4 grid gap-2" onSubmit={submit}>
      <Field label={translate('Açıklama')}>
        {(fieldId) => (
          <TextArea
            id={fieldId}
            maxLength={SERVER_DESCRIPTION_MAX}
            placeholder={translate('Örn. Akşamları oyun oynayan, hafta sonu film izleyen bir arkadaş grubu.')}
            value={draft}
            onChange={({ target }) => setDraft(target.value)}
          />
        )}
      </Field>
      <SaveWithCount
        hint={translate('Davet kartında sunucu adının altında görünür.')}
        length={draft.length}
        max={SERVER_DESCRIPTION_MAX}
        disabled={wanted === stored}
        isBusy={isBusy}
      />
    </form>
  );
}
