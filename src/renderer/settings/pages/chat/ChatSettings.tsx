/*
 * Gathers the preferences for writing messages and for reactions: the send key, spell checking,
 * image compression, quick reactions and skin tone. All of them are read with one usePrefsFields
 * call, and each control writes its own field back through set as soon as it changes. The quick
 * reaction slots and the skin tone picker are components of their own that get their stored value
 * and a callback from here.
 */
import { translate } from '../../../core/translate.ts';
import { sendKeyLabel } from '../../../messaging/composer/send-key.ts';
import { SkinTones } from '../../../messaging/reactions/SkinTones.tsx';
import { RadioList, SettingsGroup, SettingsHeader, SwitchRow } from '../../../shell/settings-frame/index.ts';
import { usePrefsFields } from '../../use-prefs-fields.ts';
import { QuickReactionSlots } from './QuickReactionSlots.tsx';

/** How messages are written, and the reactions at hand. */
export function ChatSettings() {
  // set is taken out and the values stay together in prefs. That leaves the plain field names free
  // for the callbacks, which can then write set({ sendKey }) without hiding an outer variable of
  // the same name.
  const { set, ...prefs } = usePrefsFields(
    'sendKey',
    'spellcheck',
    'compressImages',
    'quickAuto',
    'quickReactions',
    'skinTone',
  );
  // False in a browser, where window.korva is missing, and also for a bridge without
  // setSpellcheck. The switch is then disabled and shown as off, and the stored preference stays
  // as it was.
  const canSpellcheck = window.korva?.setSpellcheck !== undefined;
  // quickAuto is a boolean shown as two radio choices, 'auto' for true and 'mine' for false.
  // Changing it does not touch quickReactions, so someone who tries the automatic list and goes
  // back finds the old picks in their slots. The slots get both fields, because the flag decides
  // which list they show and whether they can be changed.
  return (
    <>
      <SettingsHeader>{translate('Sohbet')}</SettingsHeader>
      <SettingsGroup title={translate('Gönderme')}>
        <RadioList
          label={translate('Gönderme tuşu')}
          value={prefs.sendKey}
          onChange={(sendKey) => set({ sendKey })}
          options={[
            {
              value: 'enter',
              label: translate('Enter gönderir'),
              hint: translate('Shift+Enter yeni satır. Açık kod bloğunda (```) Enter yeni satırdır.'),
            },
            {
              value: 'ctrl-enter',
              label: translate('{key} gönderir', { key: sendKeyLabel('ctrl-enter') }),
              hint: translate('Enter yeni satır; uzun mesajları rahat yazarsın.'),
            },
          ]}
        />
      </SettingsGroup>
      <SettingsGroup title={translate('Yazım denetimi')}>
        <SwitchRow
          title={translate('Yazım denetimi')}
          hint={
            canSpellcheck
              ? translate(
                  'Türkçe ve İngilizce yanlış yazılan sözcüklerin altı çizilir; sağ tıkta öneriler ve “Sözlüğe ekle”. Sözlükler ilk açılışta bir kez indirilir.',
                )
              : translate('Tarayıcıda tarayıcının kendi yazım denetimi geçerli.')
          }
          disabled={!canSpellcheck}
          checked={canSpellcheck && prefs.spellcheck}
          onChange={(spellcheck) => set({ spellcheck })}
        />
      </SettingsGroup>
      <SettingsGroup title={translate('Dosyalar')}>
        <SwitchRow
          title={translate('Fotoğrafları yüklerken sıkıştır')}
          hint={translate(
            "1,5 MB'tan büyük fotoğraflar gönderilmeden önce küçültülür (uzun kenar en çok 2560 px); fark gözle seçilmez, yükleme hızlanır. Konum gibi bilgiler de silinir. Dosya başına 'Orijinal kalite' seçebilirsin. GIF ve videolara dokunulmaz.",
          )}
          checked={prefs.compressImages}
          onChange={(compressImages) => set({ compressImages })}
        />
      </SettingsGroup>
      <SettingsGroup
        title={translate('Hızlı tepkiler')}
        hint={translate('Emoji seçicinin üstünde ve mesajın sağ tık menüsünde tek tıkla eklenen tepkiler.')}
      >
        <RadioList
          label={translate('Hızlı tepkiler')}
          value={prefs.quickAuto ? 'auto' : 'mine'}
          onChange={(kind) => set({ quickAuto: kind === 'auto' })}
          options={[
            {
              value: 'mine',
              label: translate('Kendi seçtiklerim'),
              hint: translate('Bir kutuya tıklayıp emojisini değiştir.'),
            },
            {
              value: 'auto',
              label: translate('Son kullandıklarımdan'),
              hint: translate('Emoji seçicide son seçtiğin emojilerle kendiliğinden dolar.'),
            },
          ]}
        />
        <QuickReactionSlots
          auto={prefs.quickAuto}
          chosen={prefs.quickReactions}
          onChange={(quickReactions) => set({ quickReactions })}
        />
      </SettingsGroup>
      <SettingsGroup
        title={translate('Emoji ten rengi')}
        hint={translate('Eller ve kişiler gibi ten rengi olan emojiler bu tonda eklenir.')}
      >
        <SkinTones value={prefs.skinTone} onChange={(skinTone) => set({ skinTone })} />
      </SettingsGroup>
    </>
  );
}
