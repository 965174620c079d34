/*
 * The shared props that let `ModerationDialogs` render its dialogs interchangeably.
 */
import type { ModerationRequest } from '../../core/stores/index.ts';

export interface ModerationDialogProps {
  request: ModerationRequest;
  open: boolean;
  onClose(): void;
}
