export { downloadFile, downloadHandler } from './download.ts';
export { formatFileSize } from './format-file-size.ts';
export { MessageAttachments } from './MessageAttachments.tsx';
