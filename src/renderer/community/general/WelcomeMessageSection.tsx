/*
 * Edits the channel in which new members are greeted and the text of the greeting. Channel and
 * text are two drafts over the stored values, but they are sent in one request and let go
 * together. Buttons under the text put variables at the caret, and a preview fills them in from
 * the store while one types. Without a channel the text, its buttons and the preview are out of
 * use, though the draft of the text is kept.
 */
import { useRef } from 'react';
import { flushSync } from 'react-dom';
import { WELCOME_MESSAGE_MAX } from '../../../domain/limits.ts';
import type { Server } from '../../../domain/records.ts';
import { fillWelcomeMessage } from '../../../domain/welcome-message.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { currentLanguage, translate } from '../../core/translate.ts';
import { Field, TextArea, Tooltip, useSubmit } from '../../shell/kit/index.ts';
import { SettingsSectionCard } from '../../shell/settings-frame/index.ts';
import { ChannelSelect } from './ChannelSelect.tsx';
import { saveServer } from './save-server.ts';
import { SaveWithCount } from './SaveWithCount.tsx';
import { useDraft } from './use-draft.ts';

/**
 * Read once when the module loads, as are the texts of VARIABLES. It decides which spelling the
 * buttons insert, not which ones are understood.
 */
const isEnglish = currentLanguage === 'en';

const VARIABLES = [
  { text: isEnglish ? '{user}' : '{kullanıcı}', means: translate('Katılanın adı') },
  { text: isEnglish ? '{server}' : '{sunucu}', means: translate('Sunucunun adı') },
  { text: isEnglish ? '{members}' : '{üye_sayısı}', means: translate('Üye sayısı') },
];

/** Where the server greets new members, and what it says. */
export function WelcomeMessageSection({ server }: { server: Server }) {
  // '' stands for no channel, in the draft as in the select, and becomes null again when it is
  // saved.
  const storedChannel = server.system_channel_id ?? '';
  const storedTemplate = server.welcome_message ?? '';
  const [channel, setChannel, followChannel] = useDraft(storedChannel);
  const [template, setTemplate, followTemplate] = useDraft(storedTemplate);
  // The text is compared and sent without the blanks around it; the field, the count and the
  // preview use it as typed.
  const wanted = template.trim();
  const field = useRef<HTMLTextAreaElement>(null);

  /** In the place of what is selected; at the end for who isn't writing. */
  const insert = (text: string) => {
    // The text area is rendered whether or not a channel is chosen, so it is there whenever a
    // button can be clicked.
    const area = field.current!;
    // Holds during a click with the mouse, because the buttons don't take the focus. Who reaches a
    // button with the keyboard has left the text area, so the variable goes to the end.
    const isWriting = document.activeElement === area;
    const start = isWriting ? area.selectionStart : template.length;
    const end = isWriting ? area.selectionEnd : template.length;
    // The new text has to be in the DOM before the caret is set, or the position would be measured
    // against the old, shorter text. The cut is needed because maxLength limits only what is
    // typed, not what is set from code; it may go through the middle of a variable.
    flushSync(() =>
      setTemplate((template.slice(0, start) + text + template.slice(end)).slice(0, WELCOME_MESSAGE_MAX)),
    );
    area.focus();
    // Puts the caret behind what was inserted. In 'Selam !' with the caret at 6, the 11 characters
    // of '{kullanıcı}' take it to 17, just before the '!'. A position beyond a text that was cut
    // ends up at its end.
    area.setSelectionRange(start + text.length, start + text.length);
  };

  const { isBusy, submit } = useSubmit(async () => {
    // Both values are sent even if only one has changed. Taking the channel away doesn't clear the
    // text: what the disabled field holds is still sent.
    const change = restApi.updateServerSettings(server.id, {
      system_channel_id: channel || null,
      welcome_message: wanted || null,
    });
    // After a failure both drafts stay as they are, and saveServer has already shown why.
    if (!(await saveServer(change, { done: translate('Hoş geldin ayarları kaydedildi') }))) return;
    // Comes after saveServer has put the answer into the store, so the fields change from the
    // draft to the new stored value and not back to the old one.
    followChannel();
    followTemplate();
  });

  return (
    <SettingsSectionCard
      title={translate('Hoş geldin mesajları')}
      hint={translate('Biri sunucuya katıldığında seçtiğin kanala bir karşılama satırı düşer.')}
    >
      <form className="mt-4 grid gap-4" onSubmit={submit}>
        <Field label={translate('Sistem kanalı')}>
          {() => (
            <ChannelSelect
              serverId={server.id}
              kind="text"
              label={translate('Sistem kanalı')}
              value={channel}
              onChange={setChannel}
            />
          )}
        </Field>
        <div className="grid gap-2">
          <Field label={translate('Hoş geldin yazısı')}>
            {(fieldId) => (
              <TextArea
                ref={field}
                id={fieldId}
                maxLength={WELCOME_MESSAGE_MAX}
                disabled={!channel}
                placeholder={
                  channel
                    ? translate(
                        'Örn. Hoş geldin {kullanıcı}! {sunucu} artık {üye_sayısı} kişi. Önce kurallara bir göz at.',
                      )
                    : translate('Önce bir sistem kanalı seç.')
                }
                value={template}
                onChange={({ target }) => setTemplate(target.value)}
              />
            )}
          </Field>
          <div className="flex flex-wrap items-center gap-1 text-small text-muted">
            <span className="mr-1">{translate('Ekle:')}</span>
            {VARIABLES.map(({ text, means }) => (
              <Tooltip key={text} label={means}>
                <button
                  type="button"
                  className="h-6 rounded-sm bg-elev px-2 text-meta font-medium text-fg-2 hover:bg-elev-2 hover:text-fg disabled:bg-elev disabled:text-faint max-md:h-10 max-md:px-3"
                  disabled={!channel}
                  // The text field keeps the focus, and with it what is selected there.
                  onMouseDown={(event) => event.preventDefault()}
                  onClick={() => insert(text)}
                >
                  {text}
                </button>
              </Tooltip>
            ))}
          </div>
          {channel && <Preview template={template} server={server} />}
          <SaveWithCount
            hint={translate(
              'İsteğe bağlı. Katılma satırının altında görünür; bağlantılar tıklanabilir. Değişkenler katılan kişiye göre doldurulur.',
            )}
            length={template.length}
            max={WELCOME_MESSAGE_MAX}
            disabled={channel === storedChannel && wanted === storedTemplate}
            isBusy={isBusy}
          />
        </div>
      </form>
    </SettingsSectionCard>
  );
}

/** As if I joined. A text without variables needs none. */
function Preview({ template, server }: { template: string; server: Server }) {
  const user = ClientStore(({ me }) => me?.display_name ?? '');
  // 0 as long as the details of the server aren't loaded; the preview then counts only the one who
  // joins.
  const count = ClientStore(({ details }) => details[server.id]?.members.length ?? 0);
  // One more than there are now, since the new member counts too: with 2 members '{members}. üye'
  // reads '3. üye'.
  const filled = fillWelcomeMessage(template, { user, server: server.name, members: count + 1 });
  // If filling in changes nothing, the preview would only repeat the field, so it is left out, as
  // it is for a blank text.
  if (!filled.trim() || filled === template) return null;
  return (
    <div className="my-1 border-l-2 border-line-strong pl-3">
      <p className="text-meta leading-4 font-semibold text-muted">{translate('Önizleme')}</p>
      <p className="whitespace-pre-line wrap-anywhere text-fg-2">{filled}</p>
    </div>
  );
}
