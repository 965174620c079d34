/*
 * Shows the current crop at several sizes, amid mock-ups of the places where it will appear. The
 * shape picks the mock-up, and for a banner `bannerFor` decides between the server's card and the
 * profile's. All copies come from the inner `picture` function, which draws the same image with
 * the same placement and varies only the height, so they change together with the crop. The
 * component keeps no state of its own.
 */
import { UserPlus } from 'lucide-react';
import { translate } from '../../core/translate.ts';
import type { CropShape } from './contract.ts';
import { type CropImage, drawView, type Placement } from './crop-image.ts';
import { CropCanvas } from './CropCanvas.tsx';
import { cornerOf } from './CropStage.tsx';

interface CropPreviewProps {
  /**
   * While this or the placement is undefined the frames keep their size and stay blank.
   */
  image: CropImage | undefined;
  placement: Placement | undefined;
  shape: CropShape;
  /**
   * Width divided by height.
   */
  aspect: number;
  name: string;
  tint: string;
  /**
   * Matters for the banner shape only.
   */
  bannerFor: 'profile' | 'server';
}

/**
 * Banners are fitted by width, yet `picture` takes a height, so they pass this divided by the
 * aspect. An aspect of 4 gives a height of 46, which `picture` turns back into a width of 184.
 */
const BANNER_WIDTH = 184;

/** The picture in the places where people will see it. */
export function CropPreview({ image, placement, shape, aspect, name, tint, bannerFor }: CropPreviewProps) {
  // The corners are worked out for each height, so a small copy is rounded in its own measure.
  const picture = (height: number) => (
    <span className="cropped" style={{ borderRadius: cornerOf(shape, height) }}>
      <CropCanvas
        width={height * aspect}
        height={height}
        draw={(context) => {
          // The view is centred in the canvas, in page pixels; `CropCanvas` has already scaled the
          // context for the screen's density and cleared it.
          if (image && placement)
            drawView(context, image, placement, (height * aspect) / 2, height / 2, height);
        }}
      />
    </span>
  );
  // The cast is needed because React's style type knows no custom properties. Only the profile
  // mock-ups use the tint.
  const card = { '--tint': tint } as React.CSSProperties;

  return (
    <section role="group" aria-label={translate('Önizleme')} className="crop-preview">
      <h3>{translate('Önizleme')}</h3>
      {shape === 'circle' && (
        <>
          <div className="card" style={card}>
            <i className="strip" />
            <div className="person">{picture(80)}</div>
            <strong>{name}</strong>
          </div>
          <div className="sample">
            {picture(40)}
            <p>
              <strong>{name}</strong> <small>{translate('bugün')}</small>
              <br />
              {translate('Yeni resmim nasıl?')}
            </p>
          </div>
        </>
      )}
      {shape === 'squircle' && (
        <>
          <div className="card tile">
            {picture(72)}
            <strong>{name}</strong>
          </div>
          <div className="sample in-rail">
            <i />
            {picture(48)}
            <p>{translate('Sunucu rayı')}</p>
          </div>
        </>
      )}
      {shape === 'banner' && bannerFor === 'server' && (
        <>
          <div className="card">
            {picture(BANNER_WIDTH / aspect)}
            <strong>{name}</strong>
            <span className="row">
              {translate('İnsanları davet et')}
              <UserPlus size={16} aria-hidden />
            </span>
          </div>
          <p className="where">{translate('Sunucu menüsünün üstünde ve davet kartında görünür.')}</p>
        </>
      )}
      {shape === 'banner' && bannerFor === 'profile' && (
        <div className="card" style={card}>
          {picture(BANNER_WIDTH / aspect)}
          <div className="person">
            <i className="nobody" />
          </div>
          <strong>{name}</strong>
        </div>
      )}
    </section>
  );
}
