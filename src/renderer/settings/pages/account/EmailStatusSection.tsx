/*
 * Shows the confirmed address, one that still waits for confirmation, or neither, and offers the
 * dialogs to set or remove it. Everything is drawn from the status in emailStore; when mail is not
 * enabled there, the section is absent. Sending the confirmation again puts the returned status
 * into that same store, so title, hint and buttons change together.
 */
import { Check, Pencil, Plus, Trash2 } from 'lucide-react';
import { useState } from 'react';
import type { EmailStatus } from '../../../../domain/records.ts';
import { restApi } from '../../../core/api/index.ts';
import { emailStore } from '../../../core/email/index.ts';
import { translate } from '../../../core/translate.ts';
import { Button, Requested, toast, useSubmit } from '../../../shell/kit/index.ts';
import { SettingRow, SettingsGroup } from '../../../shell/settings-frame/index.ts';
import { RemoveEmailDialog, SetEmailDialog } from './email-dialogs.tsx';

/** My address, on servers that send mails. */
export function EmailStatusSection() {
  // Folds two conditions into one null: mail not enabled, and status not there yet. The check
  // below then covers both.
  const status = emailStore((state) => (state.enabled ? state.status : null));
  // Names the dialog asked for; null means none. Requested gets it and hands the render function
  // the kind and the open flag separately.
  const [dialog, setDialog] = useState<'set' | 'remove' | null>(null);
  const close = () => setDialog(null);
  if (!status) return null;
  // The two are independent, which gives the cases below. A confirmed address can be removed or
  // changed. A pending one alone still reads “E-posta adresi yok” but already offers the change
  // button, and only when both are missing does the add button appear.
  const { email, pending } = status;
  // The set dialog learns through isChange whether a confirmed address exists. A pending one
  // doesn't count: with email null and pending filled it gets false, although the button that
  // opened it says “Değiştir”.
  return (
    <SettingsGroup title={translate('E-posta')}>
      <SettingRow
        title={
          email ? (
            <span className="flex flex-wrap items-center gap-2">
              <span className="min-w-0 wrap-anywhere select-text">{email}</span>
              <span className="kit-tag">
                <Check size={12} className="text-speak" aria-hidden />
                {translate('Doğrulandı')}
              </span>
            </span>
          ) : (
            translate('E-posta adresi yok')
          )
        }
        hint={<StatusHint status={status} />}
        control={
          <div className="flex flex-wrap gap-2">
            {email && (
              <Button
                variant="quiet-danger"
                size="sm"
                // Below the words it begins where they do.
                className="max-md:-ml-3"
                onClick={() => setDialog('remove')}
              >
                <Trash2 size={16} aria-hidden />
                {translate('Kaldır')}
              </Button>
            )}
            {email || pending ? (
              <Button variant="secondary" size="sm" onClick={() => setDialog('set')}>
                <Pencil size={16} aria-hidden />
                {translate('Değiştir')}
              </Button>
            ) : (
              <Button size="sm" onClick={() => setDialog('set')}>
                <Plus size={16} aria-hidden />
                {translate('E-posta ekle')}
              </Button>
            )}
          </div>
        }
      />
      <Requested request={dialog}>
        {(kind, open) =>
          kind === 'set' ? (
            <SetEmailDialog isChange={email !== null} open={open} onClose={close} />
          ) : (
            <RemoveEmailDialog open={open} onClose={close} />
          )
        }
      </Requested>
    </SettingsGroup>
  );
}

/**
 * Picks the sentence under the address. A pending address comes first, even if another is already
 * confirmed, because it is the one that still asks something of the user.
 */
function StatusHint({ status: { pending, verified } }: { status: EmailStatus }) {
  // useSubmit runs the request and supplies isBusy, which locks the link and changes its words
  // while one is under way. The second argument is the text for a failure.
  const { isBusy, submit } = useSubmit(async () => {
    // The answer is the new status, so it goes into the store as it is and no further request is
    // needed.
    emailStore.getState().set(await restApi.resendEmail());
    toast(translate('Doğrulama bağlantısı yeniden gönderildi'));
  }, translate('Gönderilemedi.'));
  if (pending) {
    return (
      <>
        {translate(
          'Doğrulama bekliyor: {email}. E-postandaki bağlantıya tıklayınca adresin hesabına bağlanır.',
          { email: pending },
        )}{' '}
        <button
          type="button"
          className="font-semibold text-link hover:underline disabled:opacity-60"
          disabled={isBusy}
          onClick={submit}
        >
          {isBusy ? translate('Gönderiliyor…') : translate('Yeniden gönder')}
        </button>
      </>
    );
  }
  // With nothing pending, a verified address gets the explanation of what it is used for, and
  // otherwise the user reads why adding one is worthwhile.
  return verified
    ? translate(
        'Şifreni unutursan sıfırlama bağlantısı ve hesabınla ilgili güvenlik uyarıları bu adrese gelir. Adresin kimseye gösterilmez.',
      )
    : translate(
        'İsteğe bağlı. Şifreni unutursan e-postayla sıfırlayabilmen ve yeni bir girişte uyarı alman için bir adres ekle. Adresin kimseye gösterilmez.',
      );
}
