/*
 * Draws the server's name as a button above the channel list, with a glyph while the server is
 * muted. The anchor from useAnchor is the state of the menu: it is null while closed, and a click
 * on the button toggles it. Both aria-expanded and the mounting of HeaderMenu follow from it, so
 * the two can't disagree.
 */
import { BellOff, ChevronDown } from 'lucide-react';
import type { ServerPermissions } from '../../../domain/permissions.ts';
import type { Server } from '../../../domain/records.ts';
import { useServerMuted } from '../../core/notices/index.ts';
import { translate } from '../../core/translate.ts';
import { Tooltip, useAnchor } from '../kit/index.ts';
import { HeaderMenu } from './late-pieces.ts';

/** The server's name, and its menu. */
export function ChannelListHeader({ server, rights }: { server: Server; rights: ServerPermissions }) {
  const { anchor, toggle, close } = useAnchor();
  const isMuted = useServerMuted(server.id);
  return (
    <header className="side-head">
      <Tooltip label={server.name} side="bottom" whereCut=".truncate">
        <button type="button" aria-haspopup="menu" aria-expanded={anchor !== null} onClick={toggle}>
          <span className="min-w-0 flex-1 truncate text-left">{server.name}</span>
          {isMuted && (
            <BellOff size={14} role="img" aria-label={translate('Sunucu sessizde')} aria-hidden={false} />
          )}
          <ChevronDown size={16} className="chevron" aria-hidden />
        </button>
      </Tooltip>
      {anchor && <HeaderMenu server={server} rights={rights} anchor={anchor} onClose={close} />}
    </header>
  );
}
