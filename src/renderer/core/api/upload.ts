import type { Attachment, Id } from '../../../domain/records.ts';
import { inThisSession } from './account-session.ts';
import { path } from './ask.ts';
import { apiConfig } from './config.ts';
import { authorization, failure, refusal } from './request.ts';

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
  const done = new Promise<Attachment>((resolve, reject) => {
    request.upload.onprogress = (event) => {
      if (event.lengthComputable) onProgress(event.loaded / event.total);
    };
    request.onerror = () => reject(failure('network', 'Sunucuya ulaşılamadı.', 0));
    request.onabort = () => reject(failure('aborted', 'Yükleme iptal edildi.', 0));
    request.onload = () => {
      const answer = parsed(request.responseText);
      if (request.status >= 200 && request.status < 300 && answer) resolve(answer as Attachment);
      else reject(refusal(answer, request.status, 'Dosya yüklenemedi.'));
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
    request.send(file);
  });
  return { done: inThisSession(done), abort: () => request.abort() };
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
