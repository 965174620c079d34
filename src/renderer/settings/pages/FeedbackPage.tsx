/*
 * Shows a form for a bug report or an idea and sends it to the server. The text lives in local
 * state, is counted and checked on each render, and is trimmed when the report is built. The app
 * version is fetched from the desktop bridge in the background and goes along if it has arrived by
 * then. After a successful send the form empties itself and shows a confirmation until the next
 * edit.
 */
import { useEffect, useState } from 'react';
import { FEEDBACK_MAX_CHARS, FEEDBACK_MIN_CHARS } from '../../../domain/limits.ts';
import { type FeedbackReport, restApi } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, SegmentedControl, TextArea, toast, useSubmit } from '../../shell/kit/index.ts';
import { SettingsGroup, SettingsHeader } from '../../shell/settings-frame/index.ts';

/** Tells whoever runs the server of a fault or an idea. */
export function FeedbackPage() {
  // Also decides the hint above the text box. Switching it leaves the written message as it is.
  const [kind, setKind] = useState<FeedbackReport['kind']>('bug');
  const [message, setMessage] = useState('');
  const [isSent, setSent] = useState(false);
  // Undefined until the bridge answers, and for good in a browser or when the call fails. Sending
  // doesn't wait for it.
  const [version, setVersion] = useState<string>();
  // `void` keeps the promise from being returned, since React takes an effect's return value for
  // its cleanup. The empty handler swallows a failed lookup, as the report can go without a
  // version.
  useEffect(() => void window.korva?.appVersion().then(setVersion, () => {}), []);
  // The text is cleared only after the request has succeeded. If it throws, the lines below the
  // await are skipped and the message stays for another try.
  const { isBusy, submit } = useSubmit(async () => {
    await restApi.sendFeedback(buildFeedback(kind, message, { version, platform: window.korva?.platform }));
    setMessage('');
    setSent(true);
    toast.success(translate('Geri bildirimin gönderildi. Teşekkürler!'));
  }, translate('Gönderilemedi. Bağlantını kontrol edip yeniden dene.'));

  // Counts code points of the trimmed text, while the box's `maxLength` counts UTF-16 units of the
  // raw text. For " 👍 ok " the count is 4, though the box holds 7 units, so a text with emoji can
  // fill the box before the counter reaches the maximum.
  const count = countChars(message);
  return (
    <>
      <SettingsHeader
        hint={translate(
          'Bir hata mı buldun ya da aklında bir fikir mi var? Yaz, doğrudan KORVA ekibine gelsin. Hesap adın ve uygulama sürümün de iletilir.',
        )}
      >
        {translate('Geri bildirim gönder')}
      </SettingsHeader>
      <SettingsGroup title={translate('Tür')} className="*:[[role=radiogroup]]:mt-3">
        <SegmentedControl
          label={translate('Geri bildirim türü')}
          value={kind}
          onChange={setKind}
          options={[
            {
              value: 'bug',
              label: translate('Hata bildirimi'),
              hint: translate('Bir şey çalışmıyor ya da beklendiği gibi değil'),
            },
            {
              value: 'idea',
              label: translate('Geliştirme önerisi'),
              hint: translate('Yeni bir özellik ya da iyileştirme fikri'),
            },
          ]}
        />
      </SettingsGroup>
      <SettingsGroup
        title={translate('Mesaj')}
        hint={
          kind === 'bug'
            ? translate('Ne yaptığını, ne beklediğini ve ne olduğunu yaz. Hata hangi ekranda oldu?')
            : translate('Fikrini ve neden işine yarayacağını anlat.')
        }
      >
        <TextArea
          aria-label={translate('Mesaj')}
          rows={8}
          maxLength={FEEDBACK_MAX_CHARS}
          className="resize-y"
          value={message}
          // What is on its way would be emptied with it.
          readOnly={isBusy}
          onChange={(event) => {
            // Typing takes the confirmation away, so it doesn't stand beside a new, unsent text.
            // Clearing the box from code doesn't come through here, which is why the confirmation
            // survives the send itself.
            setMessage(event.target.value);
            setSent(false);
          }}
        />
        <p className="mt-1 flex justify-between gap-4 text-small text-muted">
          <span>
            {count > 0 &&
              count < FEEDBACK_MIN_CHARS &&
              translate('En az {n} karakter.', { n: FEEDBACK_MIN_CHARS })}
          </span>
          <span>
            {count}/{FEEDBACK_MAX_CHARS}
          </span>
        </p>
        <p className="mt-3 flex flex-wrap items-center gap-3">
          <Button
            disabled={!isValidFeedback(message)}
            busy={isBusy && translate('Gönderiliyor…')}
            onClick={submit}
          >
            {translate('Gönder')}
          </Button>
          <span role="status" className="text-small text-muted">
            {isSent && translate('Gönderildi. Teşekkürler!')}
          </span>
        </p>
      </SettingsGroup>
    </>
  );
}

/** As people count them: an emoji is one. */
const countChars = (message: string): number => [...message.trim()].length;

/**
 * Both limits are inclusive. It uses the same count as the counter on screen, so the button and
 * the number agree, and a message of nothing but spaces counts as 0.
 */
function isValidFeedback(message: string): boolean {
  const count = countChars(message);
  return count >= FEEDBACK_MIN_CHARS && count <= FEEDBACK_MAX_CHARS;
}

/** What isn't known is left out. */
export const buildFeedback = (
  kind: FeedbackReport['kind'],
  message: string,
  { version, platform = 'web' }: { version?: string; platform?: string },
): FeedbackReport => ({
  kind,
  message: message.trim(),
  ...(version && { app_version: version }),
  ...(platform && { platform }),
});
