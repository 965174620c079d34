import type { ScheduledEvent } from '../../../domain/records.ts';
import { goToPlace } from '../../core/store/index.ts';
import { eventDialogStore } from '../../core/stores/index.ts';
import { voiceFacade } from '../../core/voice/index.ts';

/** Goes to where the event is, and into its voice. */
export function joinEventChannel({ server_id, channel_id }: ScheduledEvent): void {
  if (!channel_id) return;
  goToPlace(server_id, channel_id);
  // Why it failed has been said.
  voiceFacade.join(server_id, channel_id).catch(() => {});
  eventDialogStore.getState().close();
}
