/*
 * Draws a glyph for a file's kind and, where there is something to show, a picture as well. The
 * glyph is there in both cases, so something remains when the picture can't be loaded.
 */
import { File, FileArchive, FileText, Film, type LucideIcon, Music } from 'lucide-react';
import { createElement } from 'react';
import type { StorageFile } from '../../../domain/records.ts';
import { mediaUrl } from '../../core/api/index.ts';
import { hideFailedPicture } from '../../core/failed-picture.ts';

/** A small picture of a file, or a glyph of its kind. */
export function StorageFileThumb({ file }: { file: StorageFile }) {
  const { thumb_url, content_type, url } = file;
  // A thumbnail is enough whatever the type. Without one the file itself is used, but only for
  // these image types: image/svg+xml, for instance, keeps its glyph.
  const hasPicture = thumb_url !== null || /^image\/(png|jpe?g|gif|webp|avif)$/i.test(content_type);
  return (
    <span className="thumb">
      {createElement(iconOf(file), { size: 18, 'aria-hidden': true })}
      {hasPicture && (
        <img src={mediaUrl({ url: thumb_url ?? url })} alt="" loading="lazy" onError={hideFailedPicture} />
      )}
    </span>
  );
}

/**
 * The first match wins, so audio and video are decided by content type before the name is looked
 * at. A PDF falls through to the last line and gets the text glyph.
 */
function iconOf({ filename, content_type }: StorageFile): LucideIcon {
  if (content_type.startsWith('audio/')) return Music;
  if (content_type.startsWith('video/')) return Film;
  if (/zip|rar|7z|tar|gz/i.test(filename)) return FileArchive;
  return /text|pdf|doc|json/.test(content_type) ? FileText : File;
}
