/** The size of a picture or a video in pixels, so that its place in the list is known before it loads. */

export interface MediaSize {
  width?: number;
  height?: number;
}

const VIDEO_TIMEOUT_MS = 3000;

/** Nothing when it can't be found out. */
export async function measureMedia(file: File): Promise<MediaSize> {
  if (file.type.startsWith('video/')) return measureVideo(file);
  if (!file.type.startsWith('image/')) return {};
  try {
    const picture = await createImageBitmap(file);
    const { width, height } = picture;
    picture.close();
    return { width, height };
  } catch {
    return {};
  }
}

function measureVideo(file: File): Promise<MediaSize> {
  const video = document.createElement('video');
  const address = URL.createObjectURL(file);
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
  }).finally(() => {
    video.removeAttribute('src');
    URL.revokeObjectURL(address);
  });
}
