/*
 * Puts the account page together: a card with the user's names, then sections for mail, password,
 * two-step sign-in and direct messages. The sections load and keep their own data; the page itself
 * only knows the signed-in user and which of its two dialogs is asked for. Buttons set that
 * request, Requested turns it into a dialog, and closing sets it back to null. Editing the profile
 * leaves for another settings page instead.
 */
import { type CSSProperties, type ReactNode, useState } from 'react';
import type { User } from '../../../../domain/records.ts';
import { ClientStore } from '../../../core/store/index.ts';
import { uiStore } from '../../../core/stores/index.ts';
import { translate } from '../../../core/translate.ts';
import { Avatar, Button, Requested, UserHandle, UserTag } from '../../../shell/kit/index.ts';
import { SettingRow, SettingsGroup, SettingsHeader } from '../../../shell/settings-frame/index.ts';
import './account.css';
import { ChangePasswordDialog } from './ChangePasswordDialog.tsx';
import { ChangeTagDialog } from './ChangeTagDialog.tsx';
import { DmPrivacySection } from './DmPrivacySection.tsx';
import { EmailStatusSection } from './EmailStatusSection.tsx';
import { TwoStepSection } from './TwoStepSection.tsx';

/** Who I am, and how I prove it. */
export function AccountPage() {
  // Read from the shared store, so a new tag saved in the dialog shows in the card without being
  // passed back.
  const me = ClientStore((state) => state.me);
  // One value for both dialogs, so they can't be asked for at the same time. A third dialog needs
  // its own kind here and its own branch in the render function below, where anything other than
  // 'tag' opens the password dialog.
  const [dialog, setDialog] = useState<'tag' | 'password' | null>(null);
  const close = () => setDialog(null);
  // Without a signed-in user there is nothing to show. The check has to stay below the hooks,
  // since React needs the same hooks to run on every render.
  if (!me) return null;
  return (
    <>
      <SettingsHeader>{translate('Hesabım')}</SettingsHeader>
      <AccountCard me={me} onChangeTag={() => setDialog('tag')} />
      <EmailStatusSection />
      <SettingsGroup title={translate('Şifre ve güvenlik')}>
        <SettingRow
          title={translate('Şifre')}
          hint={translate(
            'Şifreni değiştirince açık oturumların açık kalır; yeni girişlerde yeni şifre geçerli olur.',
          )}
          control={
            <Button variant="secondary" size="sm" onClick={() => setDialog('password')}>
              {translate('Şifreyi değiştir')}
            </Button>
          }
        />
      </SettingsGroup>
      <TwoStepSection />
      <DmPrivacySection />
      <Requested request={dialog}>
        {(kind, open) =>
          kind === 'tag' ? (
            <ChangeTagDialog me={me} open={open} onClose={close} />
          ) : (
            <ChangePasswordDialog open={open} onClose={close} />
          )
        }
      </Requested>
    </>
  );
}

/**
 * Hands the avatar colour to the stylesheet as the custom property --user. The cast is needed
 * because CSSProperties doesn't know custom properties. The card changes nothing itself: the tag
 * button calls back to the page, which owns the dialog, while both profile buttons go straight to
 * openProfilePage.
 */
const AccountCard = ({ me, onChangeTag }: { me: User; onChangeTag(): void }) => (
  <section className="account-card" style={{ '--user': me.avatar_color } as CSSProperties}>
    <div className="strip" />
    <div className="who">
      <Avatar user={me} size={80} />
      <div className="min-w-0 flex-[1_1_140px]">
        <strong className="truncate">{me.display_name}</strong>
        <UserHandle user={me} className="block text-small text-muted" />
      </div>
      <Button variant="secondary" size="sm" onClick={openProfilePage}>
        {translate('Kullanıcı profilini düzenle')}
      </Button>
    </div>
    <dl>
      <Fact
        name={translate('Görünen ad')}
        control={
          <Button variant="secondary" size="sm" onClick={openProfilePage}>
            {translate('Düzenle')}
          </Button>
        }
      >
        {me.display_name}
      </Fact>
      <Fact
        name={translate('Kullanıcı adı')}
        control={
          <Button variant="secondary" size="sm" onClick={onChangeTag}>
            {translate('Etiketi değiştir')}
          </Button>
        }
      >
        {me.username}
        <UserTag user={me} className="text-muted" />
      </Fact>
    </dl>
  </section>
);

/**
 * One name and value pair of the card's list. It renders a dt and a dd inside a div, which HTML
 * allows within dl, so it must stay a direct child of that list.
 */
const Fact = ({ name, control, children }: { name: string; control: ReactNode; children: ReactNode }) => (
  <div>
    <dt className="settings-caps">{name}</dt>
    <dd>{children}</dd>
    {control}
  </div>
);

/**
 * Reads the store at the moment of the click, not through a subscription, so the card doesn't
 * redraw when the interface state changes.
 */
const openProfilePage = () => uiStore.getState().openSettings('profile');
