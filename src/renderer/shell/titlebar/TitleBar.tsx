import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { useNarrowLayout } from '../kit/index.ts';
import { InboxButton } from './InboxButton.tsx';
import './titlebar.css';
import { UpdateButton } from './UpdateButton.tsx';
import { WindowButtons } from './WindowButtons.tsx';

const IS_MAC = window.korva?.platform === 'darwin';

/**
 * The window's own frame. In a narrow window only a lost connection shows there, except in the desktop program,
 * whose window could then neither be moved nor closed: a large zoom makes it narrow.
 */
export function TitleBar() {
  const isSignedIn = ClientStore((state) => state.me !== null);
  const isNarrow = useNarrowLayout();
  return (
    <>
      {isNarrow && !window.korva ? (
        <ConnectionState className="connection-strip" />
      ) : (
        // The double click is the one of every window's frame; its buttons do the same.
        // oxlint-disable-next-line jsx-a11y/no-static-element-interactions
        <header
          className="title-bar"
          data-mac={IS_MAC || undefined}
          onDoubleClick={() => window.korva?.toggleMaximize()}
        >
          <span className="wordmark">KORVA</span>
          <ConnectionState className="connection" />
          <div className="buttons" onDoubleClick={(event) => event.stopPropagation()}>
            {isSignedIn && !isNarrow && <InboxButton />}
            <UpdateButton />
            {window.korva && !IS_MAC && <WindowButtons korva={window.korva} />}
          </div>
        </header>
      )}
    </>
  );
}

function ConnectionState({ className }: { className: string }) {
  const status = ClientStore((state) => (state.me ? state.gatewayStatus : 'open'));
  return status === 'open' ? null : (
    <p role="status" className={className}>
      <i aria-hidden />
      {status === 'connecting'
        ? translate('Sunucuya bağlanılıyor…')
        : translate('Bağlantı yok, yeniden deneniyor')}
    </p>
  );
}
