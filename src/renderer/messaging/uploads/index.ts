export { addFiles, MAX_FILES_PER_MESSAGE } from './add-files.ts';
export { runUpload } from './run-upload.ts';
export { clearUploads, removeUpload } from './upload-store.ts';
export { UploadTiles } from './UploadTiles.tsx';
