import type { ScheduledEvent } from '../../../domain/records.ts';
import { isTellingWindow, notifyStore, quietState } from '../../core/notices/index.ts';
import { channelNameById, ClientStore, goToPlace, isDnd } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';
import { joinEventChannel } from './join-event-channel.ts';

const SHOWN_MS = 12_000;

/** Tells that something begins which I am interested in. */
export function announceEventStart(event: ScheduledEvent): void {
  if (isDnd()) return;
  const { servers } = ClientStore.getState();
  const server = servers.find(({ id }) => id === event.server_id);
  // It may be one that I don't see.
  const channel = event.channel_id && channelNameById(event.channel_id);
  const title = translate('{name} başladı', { name: event.name });
  const place = [server?.name, channel || event.location].filter(Boolean).join(' · ');
  toast(title, {
    description: place,
    duration: SHOWN_MS,
    action: channel ? { label: translate('Katıl'), onClick: () => joinEventChannel(event) } : undefined,
  });

  // Nor may it come up in front of those who watch my screen.
  const isWanted = notifyStore.getState().desktop && !quietState().desktop;
  if (document.hasFocus() || !isWanted || !isTellingWindow()) return;
  if (!('Notification' in window) || Notification.permission !== 'granted') return;
  try {
    const notice = new Notification(title, { body: place, tag: `event:${event.id}` });
    notice.onclick = () => {
      goToPlace(event.server_id);
      window.korva?.showWindow();
      window.focus();
      notice.close();
    };
  } catch {
    // Some browsers show notices only for installed pages; the toast is there.
  }
}
