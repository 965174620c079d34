/*
 * Shows the server that an invite code leads to, either as a card under a message or as wide as a
 * place elsewhere. InviteCards finds the codes in a text and gives each a lazy place, which
 * renders its card only when it comes near the view. The card then asks for the preview and shows
 * a skeleton, the server or the reason why there is none. Only the compact card brings a button,
 * which joins, or leads to the server for who is already a member.
 */
import { Unlink } from 'lucide-react';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import type { Id, InvitePreview } from '../../../domain/records.ts';
import { artUrl } from '../../core/api/index.ts';
import { joinClassNames } from '../../core/classes.ts';
import { inviteCodesIn } from '../../core/config.ts';
import { hideFailedPicture } from '../../core/failed-picture.ts';
import { ClientStore, goToPlace } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, Skeleton, useSubmit } from '../../shell/kit/index.ts';
import { ServerIcon } from '../servers/ServerIcon.tsx';
import { useInvitePreview } from './invite-preview.ts';
import { joinByInvite } from './join-by-invite.ts';

interface InviteCardProps {
  /**
   * Goes to the preview and, on a compact card, to the join request.
   */
  code: string;
  /** Under a message, with the way in. Elsewhere it's as wide as its place, which has a button of its own. */
  compact?: boolean;
}

/** Where an invite leads. */
export function InviteCard({ code, compact }: InviteCardProps) {
  // Has one of three outcomes: loading, ok with a preview, or a failure whose message takes the
  // place of the server. Only ok has a preview to read.
  const result = useInvitePreview(code);
  return (
    <section
      aria-label={translate('Sunucu daveti')}
      aria-busy={result.status === 'loading'}
      className={joinClassNames(
        'overflow-hidden rounded-lg ring-1 ring-line ring-inset',
        compact ? 'mt-1.5 mb-1 max-w-108 bg-sheet-2' : 'bg-elev',
      )}
    >
      {result.status === 'ok' ? (
        <Invitation preview={result.preview}>
          {compact && <JoinButton code={code} serverId={result.preview.server.id} />}
        </Invitation>
      ) : (
        <div className="grid gap-3 p-4">
          <Caption />
          <div className="flex min-h-12 items-center gap-3">
            {result.status === 'loading' ? (
              <>
                <Skeleton className="size-12 rounded-xl" />
                <div className="grid gap-2">
                  <Skeleton className="h-4 w-36" />
                  <Skeleton className="h-3 w-24" />
                </div>
              </>
            ) : (
              <>
                <span className="grid size-12 flex-none place-items-center rounded-xl bg-elev-2 text-muted">
                  <Unlink size={20} aria-hidden />
                </span>
                <p className="text-fg-2">{result.message}</p>
              </>
            )}
          </div>
        </div>
      )}
    </section>
  );
}

/** In a message. */
const MOST_CARDS = 3;
/** How near the view a card is loaded. */
const NEAR = '600px 0px';

/** The cards of the invitations in a message. */
export const InviteCards = ({ text }: { text: string }) =>
  inviteCodesIn(text)
    .slice(0, MOST_CARDS)
    .map((code) => <LazyInviteCard key={code} code={code} />);

/**
 * Puts off the request for the preview, so a long log doesn't ask for all its invites at once.
 */
function LazyInviteCard({ code }: { code: string }) {
  const place = useRef<HTMLDivElement>(null);
  // Goes from false to true once and never back, so a card that has been shown stays when it is
  // scrolled away.
  const [isNear, setNear] = useState(false);
  useEffect(() => {
    // Effects run after the element is in the DOM, so the ref is set.
    const element = place.current!;
    // Watches against the chat log around it, or the viewport where closest finds none. The margin
    // widens that area by 600px above and below and by nothing at the sides, so the card can load
    // before it is seen.
    const observer = new IntersectionObserver(
      (changes) => {
        // An observer also reports right after it starts, even for a place that is far away; such
        // a report must not load the card.
        if (!changes.some(({ isIntersecting }) => isIntersecting)) return;
        // One sighting is enough, and there is nothing left to watch for.
        observer.disconnect();
        setNear(true);
      },
      { root: element.closest('[data-chat-log]'), rootMargin: NEAR },
    );
    observer.observe(element);
    // For a message that goes away before its card was ever near; disconnecting a second time does
    // no harm.
    return () => observer.disconnect();
  }, []);
  // The place has a minimum height while it is empty, so the log shifts less when the card comes
  // in. flow-root keeps the margins of the card inside it.
  return (
    <div ref={place} className="flow-root min-h-29.5">
      {isNear && <InviteCard code={code} compact />}
    </div>
  );
}

/**
 * Shared by all three states of the card, so the heading stays while the content changes.
 */
const Caption = () => <h3 className="text-meta font-semibold text-muted">{translate('Sunucu daveti')}</h3>;

function JoinButton({ code, serverId }: { code: string; serverId: Id }) {
  // Read from the store, so the button changes by itself once the server is in the list, whether
  // one joined here or in some other way.
  const isMember = ClientStore(({ servers }) => servers.some(({ id }) => id === serverId));
  // The busy state belongs to this button alone; another card for the same server doesn't show it.
  const { isBusy, submit } = useSubmit(() => joinByInvite(code));
  // The code may have been for one person, and that was me.
  return isMember ? (
    <Button variant="secondary" onClick={() => goToPlace(serverId)}>
      {translate('Git')}
    </Button>
  ) : (
    <Button busy={isBusy && translate('Katılınıyor…')} onClick={submit}>
      {translate('Katıl')}
    </Button>
  );
}

function Invitation({ preview, children }: { preview: InvitePreview; children: ReactNode }) {
  // The banner below has its address as key: another banner gets a new element, so what the error
  // handler did to a failed picture doesn't carry over.
  const { server, member_count, online_count } = preview;
  return (
    <>
      {server.banner && (
        <img
          key={server.banner}
          src={artUrl(server.banner)}
          alt=""
          loading="lazy"
          className="aspect-5/2 w-full object-cover"
          onError={hideFailedPicture}
        />
      )}
      <div className="grid gap-3 p-4">
        <Caption />
        <div className="flex flex-wrap items-center gap-3">
          <ServerIcon server={server} />
          <div className="min-w-0 flex-[1_1_140px]">
            <strong className="line-clamp-2 text-read font-semibold wrap-anywhere text-fg">
              {server.name}
            </strong>
            <p className="flex flex-wrap gap-x-3 text-small text-muted">
              <Count color="bg-speak">{translate('{n} çevrimiçi', { n: online_count })}</Count>
              <Count color="bg-faint">{translate('{n} üye', { n: member_count })}</Count>
            </p>
          </div>
          {children}
        </div>
        {server.description && (
          <p className="line-clamp-3 whitespace-pre-line wrap-anywhere text-muted">{server.description}</p>
        )}
      </div>
    </>
  );
}

/**
 * The dot is only decoration; the meaning is in the text, which the caller has translated with its
 * number.
 */
const Count = ({ color, children }: { color: string; children: string }) => (
  <span className="inline-flex items-center gap-1.5">
    <i className={joinClassNames('size-2 rounded-full', color)} />
    {children}
  </span>
);
