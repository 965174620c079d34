/** The size of a picture or a video in pixels, so that its place in the list is known before it loads. */

export interface MediaSize {
  width?: number;
  height?: number;
}

const VIDEO_TIMEOUT_MS = 3000;

/** Nothing when it can't be found out. */
export async function measureMedia(file: File): Promise<MediaSize> {
  const isVideo = file.type.startsWith('video/');
  if (!isVideo && !file.type.startsWith('image/')) return {};
  const address = URL.createObjectURL(file);
  const size = await (isVideo ? measureVideo(address) : measureImage(address));
  URL.revokeObjectURL(address);
  return size;
}

/** Without decoding it: ten large photos at once would take gigabytes. */
function measureImage(address: string): Promise<MediaSize> {
  const image = new Image();
  return new Promise((resolve) => {
    image.onload = () => resolve({ width: image.naturalWidth, height: image.naturalHeight });
    image.onerror = () => resolve({});
    image.src = address;
  });
}

function measureVideo(address: string): Promise<MediaSize> {
  const video = document.createElement('video');
  return new Promise<MediaSize>((resolve) => {
    const timer = setTimeout(resolve, VIDEO_TIMEOUT_MS, {});
    const end = () => {
      clearTimeout(timer);
      resolve({ width: video.videoWidth || undefined, height: video.videoHeight || undefined });
    };
    video.onloadedmetadata = end;
    video.onerror = end;
    video.preload = 'metadata';
    video.src = address;
  }).finally(() => video.removeAttribute('src'));
}
