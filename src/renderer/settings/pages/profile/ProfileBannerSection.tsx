import { ImageUp } from 'lucide-react';
import { translate } from '../../../core/translate.ts';
import { usePictureChooser } from '../../../shell/cropper/index.ts';
import { Button } from '../../../shell/kit/index.ts';
import { PROFILE_BANNER_ASPECT, profileBannerBackground } from '../../../shell/profile/index.ts';
import { SettingsGroup } from '../../../shell/settings-frame/index.ts';
import { BANNER_MAX_WIDTH, uploadProfileBanner } from '../../profile/picture-uploads.ts';
import type { PictureSectionProps } from './ProfilePage.tsx';

const BANNER_SIZE_HINT = translate('960×384 olarak kaydedilir · en çok 512 KB');

export function ProfileBannerSection({ editor: { draft, change }, name, tint }: PictureSectionProps) {
  const { banner } = draft;
  const { choose, chooser } = usePictureChooser({
    shape: 'banner',
    aspect: PROFILE_BANNER_ASPECT,
    maxSize: BANNER_MAX_WIDTH,
    name,
    tint,
    limits: BANNER_SIZE_HINT,
    async take(crop) {
      const id = await uploadProfileBanner(crop);
      if (id) change({ banner: id });
      return id;
    },
  });
  return (
    <SettingsGroup
      title={translate('Profil afişi')}
      hint={translate('Profil kartının üstünde görünür. Seçmezsen kapak rengi kullanılır.')}
    >
      <button
        type="button"
        className="banner"
        data-filled={banner !== null}
        style={{ background: profileBannerBackground(tint, banner) }}
        onClick={choose}
      >
        <span>
          <ImageUp size={16} aria-hidden />
          {banner ? translate('Afişi değiştir') : translate('Afiş yükle')}
        </span>
      </button>
      {chooser}
      <div className="under">
        {banner && (
          <Button variant="ghost" size="sm" onClick={() => change({ banner: null })}>
            {translate('Afişi kaldır')}
          </Button>
        )}
        <span>{BANNER_SIZE_HINT}</span>
      </div>
    </SettingsGroup>
  );
}
