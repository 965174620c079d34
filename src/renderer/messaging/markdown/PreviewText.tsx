import { translate } from '../../core/translate.ts';
import { flattenForPreview, SPOILER } from './preview.ts';
import './markdown.css';

/** One line without blocks, for replies and previews. */
export const PreviewText = ({ text }: { text: string }) =>
  flattenForPreview(text).map((piece, place) =>
    piece === SPOILER ? (
      <span key={place} role="img" aria-label={translate('Sürpriz içerik')} className="spoiler-mark" />
    ) : (
      piece
    ),
  );
