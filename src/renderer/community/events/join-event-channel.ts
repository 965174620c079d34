import type { ScheduledEvent } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { eventDialogStore } from '../../core/stores/index.ts';
import { voiceFacade } from '../../core/voice/index.ts';

/** Goes to where the event is, and into its voice. */
export function joinEventChannel({ server_id, channel_id }: ScheduledEvent): void {
  if (!channel_id) return;
  const { currentServerId, selectChannel, selectServer } = ClientStore.getState();
  selectChannel(server_id, channel_id);
  if (currentServerId !== server_id) void selectServer(server_id);
  // Why it failed has been said.
  voiceFacade.join(server_id, channel_id).catch(() => {});
  eventDialogStore.getState().close();
}
