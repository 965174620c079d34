import type { Attachment, Id } from '../../../domain/records.ts';
import { createStore } from '../../core/create-store.ts';
import { holdWork } from '../../core/unfinished.ts';

/** A file that waits in a composer: uploading until it has its `attachment` or an `error`. */
export interface PendingUpload {
  key: string;
  /** As the user gave it, never the compressed copy. */
  file: File;
  /** An object URL, for pictures. */
  preview?: string;
  /** 0 to 1. */
  progress: number;
  /** Numbers the attempts; only the latest may change the record. */
  run?: number;
  abort?: () => void;
  attachment?: Attachment;
  error?: string;
  /** The user wants it sent unchanged. */
  original?: boolean;
  preparing?: boolean;
  compressed?: boolean;
}

interface DraftState {
  /** Never an empty text. The draft changed last is the last. */
  text: Record<Id, string>;
  uploads: Record<Id, PendingUpload[] | undefined>;
}

/** What is being written, by channel. The composer changes `text`, the uploads `uploads`. */
export const draftStore = createStore<DraftState>(() => ({ text: {}, uploads: {} }));

// Texts are kept, files can't be.
holdWork(() => Object.keys(draftStore.getState().uploads).length > 0);
