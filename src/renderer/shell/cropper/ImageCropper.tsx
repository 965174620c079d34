/*
 * Runs the dialog in which a picture is fitted, and hands over the result. The outer component
 * remembers the last file and counts openings, and each new count mounts a fresh dialog. Inside it
 * the decoded image and one view control are shared by the stage, the buttons, the slider and the
 * preview, so all of them follow the same view. Applying cuts that view out of the full picture,
 * then either gives the canvas and its rectangle to `onCrop`, or uploads the canvas and gives the
 * new id to `onApply`.
 */
import { RotateCw, ZoomIn, ZoomOut } from 'lucide-react';
import { useId, useState } from 'react';
import { uploadArtImage } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, IconButton, Modal, type ShowError, Slider, toast, useSubmit } from '../kit/index.ts';
import type { CropResult, ImageCropperProps } from './contract.ts';
import { type CropImage, renderCrop } from './crop-image.ts';
import {
  cropSourceRect,
  type CropView,
  isDefaultView,
  MAX_ZOOM,
  quarterTurns,
  resetView,
  turnView,
  zoomAbout,
} from './crop-view.ts';
import './cropper.css';
import { CropPreview } from './CropPreview.tsx';
import { CropStage } from './CropStage.tsx';
import { useCropImage, useIsAnimated } from './use-crop-image.ts';
import { type CropViewControl, useCropView } from './use-crop-view.ts';

/**
 * A factor, not an amount: from 1 it takes seven presses to reach 4, the last one cut short from
 * 4.77 by `zoomAbout`.
 */
const ZOOM_STEP = 1.25;

/** Each opening begins anew; while the dialog fades it still has the last file. */
export function ImageCropper({ file, ...props }: ImageCropperProps) {
  // For the files null, A, null, B this holds as `shown` null, A, A, B and as `opening` 0, 1, 1,
  // 2. Closing leaves the key alone, so the same dialog can fade out.
  const [last, setLast] = useState({ file, shown: file, opening: 0 });
  // State is set while rendering, so React renders again at once; without this comparison it would
  // never stop. Files are compared by identity, so choosing an equal but new `File` counts as
  // another opening.
  if (file !== last.file) {
    setLast({ file, shown: file ?? last.shown, opening: last.opening + (file ? 1 : 0) });
  }
  return last.shown && <CropDialog key={last.opening} {...props} file={last.shown} isOpen={file !== null} />;
}

type CropDialogProps = Omit<ImageCropperProps, 'file'> & { file: File; isOpen: boolean };

function CropDialog(props: CropDialogProps) {
  const {
    file,
    isOpen,
    shape,
    name,
    tint = '#2c2d35',
    bannerFor = 'profile',
    limits,
    onCrop,
    onClose,
  } = props;
  // Circles and squircles are square whatever the caller passes; `aspect` counts for banners
  // alone.
  const aspect = shape === 'banner' ? (props.aspect ?? 1) : 1;
  // The picture is wanted only while the dialog is open, and `onClose` is also the way out when it
  // can't be decoded.
  const image = useCropImage(file, isOpen, onClose);
  const control = useCropView(image, aspect);
  const { view, placement, moveTo } = control;
  // Whoever takes the crop can cut all frames alike; a server's icon stands still.
  const isAnimated = useIsAnimated(file) && shape !== 'squircle' && onCrop !== undefined;
  const helpId = useId();

  const apply = async () => {
    // Awaited, so that a failed upload or a rejected callback reaches `useSubmit` as a rejection
    // of `apply`.
    if (image) await applyCrop(image, view, aspect, isAnimated, props);
  };
  const { isBusy, submit } = useSubmit(apply, '', showError);
  // While a result is on its way, neither the cancel button nor the modal itself can close the
  // dialog.
  const close = () => {
    if (!isBusy) onClose();
  };

  return (
    <Modal
      open={isOpen}
      onClose={close}
      title={translate('Resmi düzenle')}
      width={shape === 'banner' ? 760 : 680}
      footer={
        <>
          <Button
            variant="ghost"
            className="mr-auto"
            disabled={!image || isBusy || isDefaultView(view)}
            onClick={() => moveTo(resetView)}
          >
            {translate('Sıfırla')}
          </Button>
          <Button variant="ghost" disabled={isBusy} onClick={close}>
            {translate('Vazgeç')}
          </Button>
          <Button
            disabled={!image}
            busy={isBusy && (isAnimated ? translate('Hazırlanıyor…') : translate('Uygulanıyor…'))}
            onClick={submit}
          >
            {translate('Uygula')}
          </Button>
        </>
      }
    >
      <div className="cropper">
        <div className="work">
          <CropStage
            image={image}
            control={control}
            shape={shape}
            aspect={aspect}
            name={stageName(shape, bannerFor)}
            isAnimated={isAnimated}
            describedBy={helpId}
          />
          <Controls image={image} control={control} />
          <p id={helpId} className="help">
            {translate(
              'Sürükleyerek kaydır, tekerlekle ya da kaydırıcıyla yakınlaştır. Klavyede oklar kaydırır, + ve − yakınlaştırır.',
            )}
            {isAnimated &&
              ` ${translate('Hareketli resim kırpılınca da hareketli kalır; önizlemede ilk karesi görünür.')}`}
          </p>
          {limits && <p className="help">{limits}</p>}
        </div>
        <CropPreview {...{ image, placement, shape, aspect, name, tint, bannerFor }} />
      </div>
    </Modal>
  );
}

/**
 * Whatever went wrong, the person reads the same sentence; an undefined text shows nothing.
 */
const showError: ShowError = (text) => text !== undefined && toast.error(translate('Resim yüklenemedi.'));

function Controls({ image, control }: { image: CropImage | undefined; control: CropViewControl }) {
  const { view, change, moveTo } = control;
  // Without a point `zoomAbout` takes the centre of the frame, so buttons and slider keep the
  // middle of the picture in place.
  const zoomTo = (zoom: number) => change((before) => zoomAbout(before, zoom));
  return (
    <div className="controls">
      <IconButton
        label={translate('Uzaklaştır')}
        disabled={!image || view.z <= 1}
        onClick={() => zoomTo(view.z / ZOOM_STEP)}
      >
        <ZoomOut size={18} aria-hidden />
      </IconButton>
      <Slider
        label={translate('Yakınlaştırma')}
        min={1}
        max={MAX_ZOOM}
        step={0.01}
        value={view.z}
        disabled={!image}
        format={(zoom) => translate('%{n}', { n: Math.round(zoom * 100) })}
        onChange={zoomTo}
        className="flex-1"
      />
      <IconButton
        label={translate('Yakınlaştır')}
        disabled={!image || view.z >= MAX_ZOOM}
        onClick={() => zoomTo(view.z * ZOOM_STEP)}
      >
        <ZoomIn size={18} aria-hidden />
      </IconButton>
      <i className="divider" />
      <IconButton label={translate('90° döndür')} disabled={!image} onClick={() => moveTo(turnView)}>
        <RotateCw size={18} aria-hidden />
      </IconButton>
    </div>
  );
}

function stageName(shape: ImageCropperProps['shape'], bannerFor: 'profile' | 'server'): string {
  if (shape === 'circle') return translate('Profil resmi kırpma alanı');
  if (shape === 'squircle') return translate('Sunucu simgesi kırpma alanı');
  return bannerFor === 'server'
    ? translate('Sunucu afişi kırpma alanı')
    : translate('Profil afişi kırpma alanı');
}

/** Gives the result to whoever asked for it. It is for them to close the dialog. */
async function applyCrop(
  image: CropImage,
  view: CropView,
  aspect: number,
  animated: boolean,
  { file, maxSize, budget, onCrop, onApply }: CropDialogProps,
): Promise<void> {
  const canvas = await renderCrop(image, view, maxSize, aspect);
  if (onCrop) {
    // The same view and aspect as in `renderCrop`, so the rectangle is the very piece that the
    // canvas shows, but not scaled down to `maxSize`.
    const { sx: x, sy: y, sw: width, sh: height } = cropSourceRect(image, view, aspect);
    // The view's rotation may pass 360: 450 becomes one quarter turn and so 90. The cast is sound
    // because `quarterTurns` gives 0 to 3.
    const rotate = (quarterTurns(view.rot) * 90) as CropResult['rotate'];
    await onCrop({ canvas, rect: { x, y, width, height }, rotate, file, animated });
    return;
  }
  // This empties the canvas, which does no harm here: each attempt renders a new one.
  const artId = await uploadArtImage(canvas.transferToImageBitmap(), file.type, maxSize, budget);
  // Thrown so that a missing id counts as a failure and `onApply` isn't called.
  if (!artId) throw new Error('The picture was not uploaded');
  await onApply?.(artId);
}
