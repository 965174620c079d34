/*
 * Draws the settings window from uiStore, where one value is both the page shown and the sign that
 * the window is open. Choosing a page or closing changes the store first, and the screen redraws
 * from it. The header leads to the profile page, and the footer tells the version and the
 * platform.
 */
import { useEffect, useState } from 'react';
import { ClientStore } from '../core/store/index.ts';
import { uiStore } from '../core/stores/index.ts';
import { translate } from '../core/translate.ts';
import { Avatar } from '../shell/kit/index.ts';
import { SettingsFrame } from '../shell/settings-frame/index.ts';
import { settingsNavGroups, drawPage } from './settings-pages.tsx';

/** The user's own settings. */
export function SettingsScreen() {
  const current = uiStore(({ settings }) => settings);
  // Taken through getState, the actions add no further subscription to the store.
  const { openSettings, closeSettings } = uiStore.getState();
  return (
    <SettingsFrame
      open={current !== null}
      label={translate('Kullanıcı ayarları')}
      onClose={closeSettings}
      groups={settingsNavGroups()}
      current={current ?? ''}
      onSelect={openSettings}
      searchable
      header={(select) => <ProfileShortcut onSelect={() => select('profile')} />}
      footer={
        <>
          KORVA {useVersion()}
          <br />
          {platformName(window.korva?.platform)}
        </>
      }
    >
      {drawPage(current)}
    </SettingsFrame>
  );
}

function ProfileShortcut({ onSelect }: { onSelect(): void }) {
  // Without a signed-in user the header stays empty, while the settings themselves can still be
  // open.
  const me = ClientStore((state) => state.me);
  return (
    me && (
      <button
        type="button"
        className="mb-4 flex items-center gap-3 rounded-md px-2.5 text-left"
        onClick={onSelect}
      >
        <Avatar user={me} size={40} />
        <span className="min-w-0">
          <strong className="block truncate font-semibold">{me.display_name}</strong>
          <span className="block text-meta text-muted">{translate('Profili düzenle')}</span>
        </span>
      </button>
    )
  );
}

/** Of the desktop program; the page of a browser is always the server's own. */
function useVersion(): string {
  // In a browser window.korva is missing and this stays 'web'. In the program it is '…' until
  // appVersion answers, and remains so if that fails.
  const [version, setVersion] = useState(window.korva ? '…' : 'web');
  useEffect(() => void window.korva?.appVersion().then(setVersion, () => {}), []);
  return version;
}

/**
 * Without window.korva the platform is undefined, which is taken as a browser; a name other than
 * the two listed falls to Linux.
 */
function platformName(platform: string | undefined): string {
  switch (platform) {
    case undefined:
      return translate('Tarayıcı');
    case 'win32':
      return 'Windows';
    case 'darwin':
      return 'macOS';
    default:
      return 'Linux';
  }
}
