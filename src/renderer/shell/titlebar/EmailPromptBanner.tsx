/*
 * Shows one of three things: the form, a note that a link is on its way, or the offer to add an
 * address. Each request to the server answers with a new status, which goes into emailStore; from
 * there the waiting address returns as `pending` and switches the view. The typed entry and the
 * time of the last sending live here, so they survive the form being closed.
 */
import { Mail, MailCheck, X } from 'lucide-react';
import { useState } from 'react';
import type { EmailStatus } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { emailStore } from '../../core/email/index.ts';
import { translate, translateRich } from '../../core/translate.ts';
import { Button, IconButton, toast, useSubmit } from '../kit/index.ts';
import { type EmailEntry, EmailForm } from './EmailForm.tsx';
import './titlebar.css';
import { useIsBefore } from './use-is-before.ts';

interface Props {
  /** The address that waits for its link to be opened. */
  pending: string | null;
  /**
   * Called at once when the reader puts the question off, before the server has answered.
   */
  onHide(): void;
}

const EMAIL_RESEND_COOLDOWN_MS = 60_000;
const NOTHING_TYPED: EmailEntry = { email: '', password: '', code: '' };

export function EmailPromptBanner({ pending, onHide }: Props) {
  const [isFormOpen, setFormOpen] = useState(false);
  // Held here and not in the form, which is unmounted when cancelled: opening it again finds what
  // was typed.
  const [entry, setEntry] = useState(NOTHING_TYPED);
  const [sentAt, setSentAt] = useState(0);
  // Before the first sending sentAt is 0 and so is the limit, which leaves the button free. Sent
  // at 1,000,000, it stays disabled until 1,060,000.
  const isCoolingDown = useIsBefore(sentAt && sentAt + EMAIL_RESEND_COOLDOWN_MS);

  const openForm = () => {
    // Starts from the waiting address, so that a typing mistake can be corrected. This replaces an
    // address typed in an earlier opening of the form.
    if (pending) setEntry({ ...entry, email: pending });
    setFormOpen(true);
  };
  const snooze = () => {
    // Hiding doesn't wait for the server. If the request fails, the error is dropped and the
    // banner stays hidden all the same.
    onHide();
    keepStatus(restApi.snoozeEmailPrompt()).catch(() => {});
  };
  // A failed request throws at the first line, so the form stays open with everything still in it
  // and useSubmit reports the error. After success the password and the code are wiped from the
  // state, while the address stays.
  const send = async ({ email, password, code }: EmailEntry) => {
    await keepStatus(restApi.setEmail(email, password, code));
    // The first message starts the cooldown too, so the button for sending again, which appears
    // now, has to wait a minute.
    setSentAt(Date.now());
    setEntry({ ...entry, password: '', code: '' });
    setFormOpen(false);
  };
  const resend = async () => {
    // The cooldown and the toast come after the answer; a failed attempt can be repeated at once.
    await keepStatus(restApi.resendEmail());
    setSentAt(Date.now());
    toast(translate('Doğrulama bağlantısı yeniden gönderildi'));
  };
  const { isBusy, submit } = useSubmit(resend, translate('Gönderilemedi.'));

  return (
    <section aria-label={translate('E-posta önerisi')} className="window-banner">
      <span className="disc" data-lit={!pending || undefined}>
        {pending ? <MailCheck size={16} aria-hidden /> : <Mail size={16} aria-hidden />}
      </span>
      {isFormOpen ? (
        <EmailForm entry={entry} onChange={setEntry} onSend={send} onCancel={() => setFormOpen(false)} />
      ) : pending ? (
        <>
          <p className="text">
            <strong>{translate('Doğrulama bağlantısı gönderildi.')}</strong>{' '}
            {translateRich('{email} adresine gelen bağlantıya tıkla; gelmediyse spam klasörüne bak.', {
              email: pending,
            })}
          </p>
          <Button variant="secondary" size="sm" disabled={isBusy || isCoolingDown} onClick={submit}>
            {translate('Yeniden gönder')}
          </Button>
          <Button variant="ghost" size="sm" onClick={openForm}>
            {translate('Adresi değiştir')}
          </Button>
          <IconButton label={translate('Sonra')} tooltipSide="bottom" onClick={snooze}>
            <X size={18} aria-hidden />
          </IconButton>
        </>
      ) : (
        <>
          <p className="text">
            <strong>{translate('Hesabına e-posta ekle')}</strong> —{' '}
            {translate('şifreni unutursan kurtarmak ve yeni girişlerden haberdar olmak için.')}
          </p>
          <Button size="sm" onClick={openForm}>
            {translate('E-posta ekle')}
          </Button>
          <Button variant="ghost" size="sm" onClick={snooze}>
            {translate('Sonra')}
          </Button>
        </>
      )}
    </section>
  );
}

/**
 * Puts the answered status into the store. A rejected request leaves the store as it was, and the
 * error goes on to the caller.
 */
const keepStatus = async (answer: Promise<EmailStatus>): Promise<void> =>
  emailStore.getState().set(await answer);
