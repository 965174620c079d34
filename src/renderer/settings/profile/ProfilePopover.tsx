/*
 * Draws the small profile card in a portal, outside the DOM tree of whatever opened it. The person
 * comes from usePerson, while the remaining layer props go to useCardLayer together with the
 * card's element. There is no open flag: the owner closes the card by unmounting it, which it
 * learns to do through onClose.
 */
import { useRef } from 'react';
import { createPortal } from 'react-dom';
import { translate } from '../../core/translate.ts';
import { containedEvents, portalRoot, ZLayer } from '../../shell/kit/index.ts';
import type { Slots } from '../../shell/slot-types.ts';
import { PROFILE_POPOVER_WIDTH } from './card-placement.ts';
import { ProfileCard } from './ProfileCard.tsx';
import './profiles.css';
import { useCardLayer } from './use-card-layer.ts';
import { usePerson } from './use-person.ts';

/**
 * Given both to ZLayer and to the card's own zIndex, so the two can't drift apart.
 */
const LEVEL = 80;

/** The small profile card, beside what was clicked. Open as long as it is mounted. */
export function ProfilePopover({ user, serverId, ...layer }: Slots['profilePopover']) {
  // Handed to useCardLayer, which therefore works on the element itself.
  const card = useRef<HTMLDivElement>(null);
  const person = usePerson(user, serverId);
  useCardLayer(card, layer);

  return createPortal(
    <ZLayer z={LEVEL}>
      <div
        ref={card}
        role="dialog"
        aria-label={translate('{name} profili', { name: person.name })}
        tabIndex={-1}
        // A dialog beneath doesn't close with the card.
        data-esc-layer
        data-under-toasts
        className="profile-popover profile-card"
        style={{ ...person.style, width: PROFILE_POPOVER_WIDTH, zIndex: LEVEL }}
        {...containedEvents}
      >
        <ProfileCard person={person} serverId={serverId} onClose={layer.onClose} />
      </div>
    </ZLayer>,
    portalRoot(),
  );
}
