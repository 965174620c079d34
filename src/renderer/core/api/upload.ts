import { SERVER_MARK } from '../../../domain/frames.ts';
import type { Attachment, Id } from '../../../domain/records.ts';
import { inThisSession } from './account-session.ts';
import { path } from './ask.ts';
import { apiConfig } from './config.ts';
import { authorization, failure, readAnswer } from './request.ts';

/** After a change of networks the old way tells nothing, and browsers wait on it for a quarter of an hour. */
const STALLED_MS = 30_000;
/** For the answer: the last of a file may still be under way when the browser has handed it on. */
const ANSWER_MS = 60_000;

/** When any upload last got on: browsers send only some at once, and the others wait for their turn. */
let movedAt = 0;
const moved = (): void => void (movedAt = performance.now());

export interface Upload {
  /** The stored file; fails with an `ApiError`. */
  done: Promise<Attachment>;
  abort(): void;
}

/** Sends a file as it is. `size` is that of a picture or video, in pixels. */
export function uploadAttachment(
  file: File,
  size: { width?: number; height?: number },
  onProgress: (fraction: number) => void,
  channelId?: Id,
): Upload {
  // `fetch` tells nothing about the progress of what it sends.
  const request = new XMLHttpRequest();
  const answered = new Promise<void>((resolve, reject) => {
    let patience = STALLED_MS;
    const watch = setInterval(() => {
      if (performance.now() - movedAt < patience) return;
      reject(failure('network', 'Sunucuya ulaşılamadı.', 0));
      request.abort();
    }, 1000);
    request.onloadend = () => clearInterval(watch);
    request.upload.onload = () => (patience = ANSWER_MS);
    request.upload.onprogress = (event) => {
      moved();
      if (event.lengthComputable) onProgress(event.loaded / event.total);
    };
    request.onerror = () => reject(failure('network', 'Sunucuya ulaşılamadı.', 0));
    request.onabort = () => reject(failure('aborted', 'Yükleme iptal edildi.', 0));
    request.onload = () => {
      moved();
      resolve();
    };
    const address = path('POST /api/attachments', {
      filename: file.name,
      width: size.width || undefined,
      height: size.height || undefined,
      channel_id: channelId,
    });
    request.open('POST', apiConfig.baseUrl + address);
    const headers = { ...authorization(), 'Content-Type': file.type || 'application/octet-stream' };
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    moved();
    request.send(file);
  });
  const done = answered.then(() => {
    const mark = request.getResponseHeader(SERVER_MARK);
    return readAnswer(request.responseText, request.status, mark, 'Dosya yüklenemedi.') as Attachment;
  });
  return { done: inThisSession(done), abort: () => request.abort() };
}
