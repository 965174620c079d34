import { translate } from '../../core/translate.ts';
import type { PreviewTextProps } from '../contract.ts';
import { flattenForPreview, SPOILER } from './preview.ts';
import './markdown.css';

export const PreviewText = ({ text }: PreviewTextProps) =>
  flattenForPreview(text).map((piece, place) =>
    piece === SPOILER ? (
      <span key={place} role="img" aria-label={translate('Sürpriz içerik')} className="spoiler-mark" />
    ) : (
      piece
    ),
  );
