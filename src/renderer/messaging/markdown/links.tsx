/** Links inside a text. One whose text isn't its address asks before it leads anywhere. */
import type { MouseEvent } from 'react';
import { readAddress } from '../../core/config.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Tooltip } from '../../shell/kit/index.ts';
import { openMessageLink, parseMessageLink } from './message-links.ts';
import { MessageLinkChip } from './MessageLinkChip.tsx';
import { openExternalUrl } from './open-external-url.ts';

/**
 * In characters. A longer address is cut here and gets an ellipsis in the tooltip; the question
 * that `askToOpen` puts shows it whole.
 */
const MAX_TOOLTIP = 160;

/**
 * Needs no question, because the address itself is what the reader sees. An address of a message
 * becomes a chip that stays in the app.
 */
export function AutoLink({ address }: { address: string }) {
  const message = parseMessageLink(address);
  if (message) return <MessageLinkChip address={address} target={message} />;
  return (
    <a href={address} target="_blank" rel="noopener noreferrer" className="text-link">
      {address}
    </a>
  );
}

export function MaskedLink({ label, address }: { label: string; address: string }) {
  const open = (event: MouseEvent) => {
    // Also for Ctrl and for the middle button, which open a link by themselves.
    event.preventDefault();
    // A message link leads nowhere outside, so it is followed without asking.
    const message = parseMessageLink(address);
    if (message) void openMessageLink(message);
    else askToOpen(label, address);
  };
  // `onClick` doesn't fire for the middle button, which arrives as `auxclick`. That event also
  // comes from the right button, so 1 is checked to leave the context menu alone.
  return (
    <Tooltip label={address.length > MAX_TOOLTIP ? `${address.slice(0, MAX_TOOLTIP)}…` : address}>
      <a
        href={address}
        target="_blank"
        rel="noopener noreferrer"
        className="text-link"
        onClick={open}
        onAuxClick={(event) => event.button === 1 && open(event)}
      >
        {label}
      </a>
    </Tooltip>
  );
}

/**
 * The question is put through the store, and nothing opens until `run` is called. A misleading
 * label adds a warning and marks the action as dangerous.
 */
function askToOpen(label: string, address: string): void {
  const isMisleading = labelLooksLikeOtherHost(label, address);
  uiStore.getState().ask({
    title: translate('Bu bağlantı açılsın mı?'),
    body: (
      <>
        {isMisleading && (
          <p className="mb-2 text-danger-text">
            {translate('Dikkat: bağlantının metni ({label}) başka bir siteyi gösteriyor.', {
              label: label.trim(),
            })}
          </p>
        )}
        {translate('Tarayıcında şu adres açılacak:')}
        <code className="link-address">{address}</code>
      </>
    ),
    action: translate('Siteye git'),
    danger: isMisleading,
    run: async () => openExternalUrl(address),
  });
}

/**
 * Takes "banka.example", with or without scheme, port and path. A label with a space inside, such
 * as "buraya bak", doesn't fit and so claims no host.
 */
const LOOKS_LIKE_ADDRESS = /^(https?:\/\/)?(?:[a-z0-9-]+\.)+[a-z]{2,}(?::\d+)?(?:\/\S*)?$/i;

/** "banka.example" that leads to another site than banka.example. */
export function labelLooksLikeOtherHost(label: string, address: string): boolean {
  const shown = LOOKS_LIKE_ADDRESS.exec(label.trim());
  if (!shown) return false;
  const [from, to] = [shown[1] ? shown[0] : `https://${shown[0]}`, address].map(siteOf);
  return Boolean(from && to && from !== to);
}

const siteOf = (address: string): string | undefined => readAddress(address)?.host.replace(/^www\./, '');
