/*
 * Shows one scheduled event as a card with its cover, time, place, planner and the people
 * interested in it. EventCard works out from the stores and the given time what to show, and hands
 * the join button as a child to Interest, which puts it beside its own buttons. Interest changes
 * my answer through the API and loads the list of people only when somebody opens it.
 */
import { Check, Ellipsis } from 'lucide-react';
import { useState } from 'react';
import type { ScheduledEvent, User } from '../../../domain/records.ts';
import { artUrl, communityApi } from '../../core/api/index.ts';
import { hideFailedPicture } from '../../core/failed-picture.ts';
import { ClientStore } from '../../core/store/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { eventWeekLabel } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, Button, IconButton, Menu, useAnchor, useSubmit } from '../../shell/kit/index.ts';
import { eventMenuItems } from './event-menu-items.ts';
import { takeAnswer } from './event-store.ts';
import { joinEventChannel } from './join-event-channel.ts';
import { EventPlace, EventTime, useEventChannel } from './pieces.tsx';

interface EventCardProps {
  event: ScheduledEvent;
  /**
   * Comes from outside so that the cards of a list are all reckoned against the same moment.
   */
  now: number;
  canManage: boolean;
}

export function EventCard({ event, now, canManage }: EventCardProps) {
  const { name, description, cover, status } = event;
  // The anchor doubles as the open state: the menu shows while it isn't null.
  const { anchor, toggle, close } = useAnchor();
  const week = eventWeekLabel(event, now);
  // The selector gives back a plain string, so other changes to the member don't alter its result.
  // A nickname goes before the display name, also when it is an empty string; without a matching
  // member the result is undefined and the planner is left out.
  const planner = ClientStore(({ details }) => {
    const member = findMember(details[event.server_id]?.members, event.creator_id);
    return member && (member.nick || member.user.display_name);
  });
  // Both are needed: a channel that can be found for the event, and an event that has begun.
  const canJoin = useEventChannel(event) !== undefined && status === 'active';

  return (
    <article className="overflow-hidden rounded-lg bg-elev">
      {cover && (
        <img
          key={cover}
          src={artUrl(cover)}
          alt=""
          loading="lazy"
          className="aspect-12/5 w-full object-cover"
          onError={hideFailedPicture}
        />
      )}
      <div className="grid grid-cols-1 gap-1 p-4">
        <div className="flex min-h-8 items-center justify-between gap-2">
          <EventTime event={event} now={now} more={week && <span className="text-faint">· {week}</span>} />
          {canManage && (
            <IconButton
              label={translate('{name}: yönet', { name })}
              aria-haspopup="menu"
              aria-expanded={anchor !== null}
              className="-mr-2"
              onClick={toggle}
            >
              <Ellipsis size={18} aria-hidden />
            </IconButton>
          )}
          {anchor && (
            <Menu anchor={anchor} align="end" width={232} onClose={close} items={eventMenuItems(event)} />
          )}
        </div>
        <h3 className="text-read font-semibold wrap-anywhere text-fg">{name}</h3>
        {description && (
          <p className="line-clamp-4 max-w-[74ch] whitespace-pre-line wrap-anywhere text-fg-2">
            {description}
          </p>
        )}
        <p className="flex flex-wrap items-center gap-x-1.5 text-small text-muted">
          <EventPlace event={event} missing={translate('Konum yok')} />
          {planner && <span>· {translate('{name} planladı', { name: planner })}</span>}
        </p>
        <Interest event={event}>
          {canJoin && (
            <Button size="sm" onClick={() => joinEventChannel(event)}>
              {translate('Katıl')}
            </Button>
          )}
        </Interest>
      </div>
    </article>
  );
}

/** Whether I am interested, and who else is. */
function Interest({ event, children }: { event: ScheduledEvent; children: React.ReactNode }) {
  const { id, interested, interested_count: count } = event;
  const [isListed, setListed] = useState(false);
  // Undefined means not loaded, which shows the loading line; an empty array counts as loaded.
  const [people, setPeople] = useState<User[]>();

  // A failed request becomes an empty list, so that the loading line doesn't stay for good.
  const load = async () => setPeople(await communityApi.interested(id).catch(() => []));
  // The loaded list is dropped only after the answer has been taken, because my own entry in it is
  // now wrong. An open list is fetched again at once, a closed one the next time it is opened.
  // When the request fails and the error comes through, the list stays as it was.
  const change = async () => {
    await takeAnswer(event, communityApi.interest(id, !interested));
    setPeople(undefined);
    if (isListed) void load();
  };
  const { isBusy, submit } = useSubmit(change, translate('Kaydedilemedi.'));
  // isListed still holds the value from before the click, so false here means that the list is
  // just opening. People loaded earlier are shown again without a request.
  const toggle = () => {
    setListed(!isListed);
    if (!isListed && !people) void load();
  };

  // isListed may stay true when the count falls to 0. The list is then hidden and its button
  // disabled, and it comes back by itself once the count rises.
  return (
    <>
      <div className="mt-2 flex flex-wrap items-center gap-2">
        <Button variant="secondary" size="sm" aria-pressed={interested} disabled={isBusy} onClick={submit}>
          {interested && <Check size={16} aria-hidden />}
          {interested ? translate('İlgileniyorsun') : translate('İlgileniyorum')}
        </Button>
        {children}
        <Button
          variant="ghost"
          size="sm"
          className="-mr-3 ml-auto disabled:bg-transparent"
          aria-expanded={isListed}
          disabled={count === 0}
          onClick={toggle}
        >
          {count ? translate('{n} kişi ilgileniyor', { n: count }) : translate('Henüz ilgilenen yok')}
        </Button>
      </div>
      {isListed && count > 0 && (
        <ul aria-label={translate('İlgilenenler')} className="mt-1 flex flex-wrap gap-1.5">
          {people ? (
            people.map((user) => (
              <li
                key={user.id}
                className="flex max-w-full items-center gap-1.5 rounded-md bg-elev-2 py-1 pr-2 pl-1 text-small"
              >
                <Avatar user={user} size={20} />
                <span className="truncate">{user.display_name}</span>
              </li>
            ))
          ) : (
            <li className="text-small text-muted">{translate('Yükleniyor…')}</li>
          )}
        </ul>
      )}
    </>
  );
}
