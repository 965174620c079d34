/*
 * Shows whether two-step sign-in is on and how many recovery codes are left, and opens the dialogs
 * that change either. Both facts come from one cached answer, which is asked for again after a
 * change and at every gateway 'ready' frame. The dialogs don't hand back a new state: they call
 * onChanged, and the reload brings it. Without an answer the section is either absent or offers
 * another try.
 */
import { useEffect, useState } from 'react';
import type { SecurityState } from '../../../../domain/records.ts';
import { ApiError, restApi } from '../../../core/api/index.ts';
import { answerCache } from '../../../core/caches/index.ts';
import { emailStore } from '../../../core/email/index.ts';
import { gateway } from '../../../core/gateway/index.ts';
import { FULL_DATE_FORMAT } from '../../../core/tokens/index.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { Button, Requested } from '../../../shell/kit/index.ts';
import { SettingRow, SettingsGroup } from '../../../shell/settings-frame/index.ts';
import { RegenerateCodesDialog } from './recovery-codes.tsx';
import { TwoStepDisableDialog } from './TwoStepDisableDialog.tsx';
import { TwoStepSetupDialog } from './TwoStepSetupDialog.tsx';

/** Asked for again whenever the page opens. */
const securityState = answerCache(() => restApi.security(), { maxAge: 0 });

/** The second step of signing in, and the codes for when it's lost. */
export function TwoStepSection() {
  // The answer and the error come from the cache, not from local state, so refresh is enough to
  // update the section.
  const { answer: state, error } = securityState.useAnswer('');
  // One of the keys of DIALOGS, or null for none.
  const [dialog, setDialog] = useState<'enable' | 'disable' | 'codes' | null>(null);
  const reload = () => securityState.refresh();
  // The answer to a change may have been lost with the connection.
  useEffect(() => gateway.onFrame('ready', reload), []);
  // A state already at hand is shown even if a later refresh fails; the error matters only while
  // there is no answer at all.
  if (!state) {
    // 404 and 405 mean that the server has no such route, so the feature doesn't exist there and
    // trying again would be pointless. Another status, such as 500, or an error that isn't an
    // ApiError leads to the retry row.
    const isMissing = error instanceof ApiError && [404, 405].includes(error.status);
    // No error yet means that the first answer is still on its way, so nothing is shown, not even
    // a failure that might vanish a moment later.
    return error === undefined || isMissing ? null : <Failure onRetry={reload} />;
  }
  return (
    <SettingsGroup title={translate('İki adımlı doğrulama')}>
      {state.mfa_enabled ? (
        <SettingRow
          title={translateWithContext('iki adımlı doğrulama', 'Açık')}
          hint={translate(
            'Girişte şifrenden sonra doğrulama uygulamandaki kod istenir. Botların jetonları etkilenmez.',
          )}
          control={
            <Button variant="secondary" size="sm" onClick={() => setDialog('disable')}>
              {translateWithContext('iki adımlı doğrulama', 'Kapat')}
            </Button>
          }
        />
      ) : (
        <SettingRow
          title={translate('Kapalı')}
          hint={translate(
            'Şifren ele geçse bile hesabın korunur: girişte telefonundaki doğrulama uygulamasından (Google Authenticator, 2FAS, 1Password…) 6 haneli kod istenir.',
          )}
          control={
            <Button size="sm" onClick={() => setDialog('enable')}>
              {translate('Etkinleştir')}
            </Button>
          }
        />
      )}
      <SettingRow
        title={translate('Kurtarma kodları')}
        hint={<CodesHint state={state} />}
        control={
          <Button variant="secondary" size="sm" onClick={() => setDialog('codes')}>
            {state.recovery_codes_remaining ? translate('Yeniden oluştur') : translate('Kodları oluştur')}
          </Button>
        }
      />
      <Requested request={dialog}>
        {(kind, open) => {
          // The capital letter matters: JSX would take a lowercase name for an HTML element.
          const Dialog = DIALOGS[kind];
          return <Dialog open={open} onClose={() => setDialog(null)} onChanged={reload} />;
        }}
      </Requested>
    </SettingsGroup>
  );
}

/**
 * The keys match the kinds of request above. All three components take the same open, onClose and
 * onChanged, which lets one line render any of them; a new one has to accept these too.
 */
const DIALOGS = {
  enable: TwoStepSetupDialog,
  disable: TwoStepDisableDialog,
  codes: RegenerateCodesDialog,
};

/**
 * Keeps the heading of the real section, so the user can see which part of the page didn't load.
 */
const Failure = ({ onRetry }: { onRetry(): void }) => (
  <SettingsGroup title={translate('İki adımlı doğrulama')}>
    <SettingRow
      title={translate('Güvenlik ayarları alınamadı')}
      hint={translate('Bağlantını kontrol edip yeniden dene.')}
      control={
        <Button variant="secondary" size="sm" onClick={onRetry}>
          {translate('Tekrar dene')}
        </Button>
      }
    />
  </SettingsGroup>
);

/**
 * Says what the codes are for, depending on whether there are any left and whether the server
 * sends mail.
 */
function CodesHint({ state }: { state: SecurityState }) {
  const hasEmail = emailStore(({ enabled }) => enabled);
  const { recovery_codes_remaining: n, recovery_codes_created_at: createdAt } = state;
  // Zero is falsy, so used-up codes and codes never made end in the same advice to create some.
  // The button beside it makes the same distinction.
  if (n) {
    // Stays null when the time of creation is unknown, and the date is then left out of the
    // sentence.
    const date = createdAt && FULL_DATE_FORMAT.format(new Date(createdAt));
    const facts = [
      translate('{n} kullanılmamış kod', { n }),
      ...(date ? [translate('{date} tarihinde oluşturuldu', { date })] : []),
    ];
    // With 8 codes and a date this begins “8 kullanılmamış kod · … tarihinde oluşturuldu.”;
    // without a date the separator goes too, because join has only one part.
    return `${facts.join(' · ')}. ${translate(
      'Şifreni unutursan ya da telefonunu kaybedersen bunlarla girersin. Yenilerini oluşturmak eskilerini geçersiz kılar.',
    )}`;
  }
  // Where mail exists it is the first way back into the account and the codes the second; without
  // mail they are the only one.
  return hasEmail
    ? translate(
        'Şifreni unutursan ve e-postana da ulaşamazsan hesabını kurtarma koduyla geri alırsın. Kodları oluştur ve güvenli bir yerde sakla.',
      )
    : translate(
        'KORVA e-posta kullanmaz: şifreni unutursan hesabını yalnızca kurtarma koduyla geri alabilirsin. Kodları oluştur ve güvenli bir yerde sakla.',
      );
}
