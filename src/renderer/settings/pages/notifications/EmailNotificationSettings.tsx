/*
 * Draws one switch for each kind of optional mail, fed by the status in `emailStore`. Without a
 * verified address the switches are all disabled, and a box above them leads to the account page.
 * A change is sent through `setPrefs` as a single field, and the switch shows the value in the
 * store, not a copy of its own.
 */
import type { EmailPrefs } from '../../../../domain/records.ts';
import { apiErrorText } from '../../../core/api/index.ts';
import { emailStore } from '../../../core/email/index.ts';
import { uiStore } from '../../../core/stores/index.ts';
import { translate } from '../../../core/translate.ts';
import { Button, toast } from '../../../shell/kit/index.ts';
import { SettingsGroup, SwitchRow } from '../../../shell/settings-frame/index.ts';

/**
 * `key` names the field that a row both reads from `prefs` and writes back, so another boolean
 * field of `EmailPrefs` needs just an entry here. The order is the order on the page.
 * 'digest_previews' is also named in the disabling rule below, which must follow if the key
 * changes.
 */
const MAILS: readonly { key: keyof EmailPrefs; title: string; hint: string }[] = [
  {
    key: 'digest',
    title: translate('Çevrimdışıyken özet'),
    hint: translate(
      'KORVA kapalıyken okunmamış kalan özel mesajların ve bahsetmelerin, en fazla birkaç saatte bir tek e-postada. Sessize aldıkların, engellediklerin, mesaj istekleri ve Rahatsız Etmeyin sırasında gelenler girmez.',
    ),
  },
  {
    key: 'digest_previews',
    title: translate('Mesaj önizlemeleri'),
    hint: translate(
      'Özette ve hatırlatıcılarda mesajın ilk satırları da görünsün. Kapalıyken yalnızca kim ve nerede yazdığı görünür.',
    ),
  },
  {
    key: 'reminders',
    title: translate('Hatırlatıcılar'),
    hint: translate('Bir hatırlatıcının zamanı geldiğinde KORVA açık değilse e-postayla da gelsin.'),
  },
  {
    key: 'events',
    title: translate('Etkinlikler'),
    hint: translate('İlgilendiğin etkinlikler başlamadan 30 dakika önce e-posta.'),
  },
];

export function EmailNotificationSettings() {
  // The store is read before the early return, as hooks must run on every render.
  const { enabled, status, setPrefs } = emailStore();
  // Draws nothing at all while mail is off or its status isn't there, so the code below can rely
  // on `status`.
  if (!enabled || !status) return null;
  // `pending` matters only while `verified` is false: with an address there, the box asks to
  // confirm it; without one, it asks to add one.
  const { verified, pending, prefs } = status;
  // A rejection ends here in a toast, which is why the rows may drop the promise with `void`. With
  // `digest` off and `reminders` on, the previews row can be changed; with both off it is disabled
  // but still shows its stored value.
  const change = (fields: Partial<EmailPrefs>) =>
    setPrefs(fields).catch((error: unknown) => {
      toast.error(apiErrorText(error, translate('Kaydedilemedi.')));
    });

  return (
    <SettingsGroup
      title={translate('E-posta bildirimleri')}
      hint={translate(
        'Hepsi isteğe bağlı ve kapalı başlar. Her e-postada tek tıkla abonelikten çıkma bağlantısı vardır. Güvenlik uyarıları (yeni giriş, şifre değişikliği) bunlardan bağımsız, her zaman gelir.',
      )}
    >
      {!verified && (
        <div className="flex flex-wrap items-center gap-3 rounded-lg bg-sheet-2 px-4 py-3">
          <p className="min-w-0 flex-[1_1_240px]">
            {pending
              ? translate('Önce {email} adresini doğrula; e-postandaki bağlantıya tıkla.', { email: pending })
              : translate('E-posta bildirimleri için önce hesabına bir adres ekleyip doğrula.')}
          </p>
          <Button variant="secondary" size="sm" onClick={() => uiStore.getState().openSettings('account')}>
            {translate('Hesabım’a git')}
          </Button>
        </div>
      )}
      {MAILS.map(({ key, title, hint }) => (
        <SwitchRow
          key={key}
          title={title}
          hint={hint}
          // Previews stand in digests and reminders.
          disabled={!verified || (key === 'digest_previews' && !prefs.digest && !prefs.reminders)}
          checked={prefs[key]}
          onChange={(next) => void change({ [key]: next })}
        />
      ))}
    </SettingsGroup>
  );
}
