/*
 * Builds the appearance page as a column of groups: language, theme, accent, message layout, chat
 * text, clock, sizes and previews. The groups below the theme read their preferences through
 * usePrefsFields and write a change straight back with its set, so there is no save button and no
 * draft state. They share no state with each other except through those preferences. Where a
 * control wants another form than the stored one, such as a radio value for a boolean or a
 * percentage for a factor, the conversion sits in its value and onChange props.
 */
import { ClientStore } from '../../../core/store/index.ts';
import type { PrefSize } from '../../../core/stores/prefs-store.ts';
import { formatRelative } from '../../../core/tokens/index.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { SegmentedControl } from '../../../shell/kit/index.ts';
import {
  RadioList,
  SettingRow,
  SettingsGroup,
  SettingsHeader,
  SliderRow,
  SwitchRow,
} from '../../../shell/settings-frame/index.ts';
import { AccentPicker } from '../../../shell/theme/AccentPicker.tsx';
import { DEFAULT_ACCENT } from '../../../shell/theme/index.ts';
import { ThemeCards } from '../../../shell/theme/ThemeCards.tsx';
import { usePrefsFields } from '../../use-prefs-fields.ts';
import { LanguageSelect } from './LanguageSelect.tsx';
import { MessageStylePreview } from './MessageStylePreview.tsx';

/** How the window and the messages look. */
export const AppearanceSettings = () => (
  <>
    <SettingsHeader>{translate('Görünüm')}</SettingsHeader>
    <SettingsGroup
      title={translate('Dil')}
      hint={translate(
        'Değiştirince uygulama yeniden yüklenir. Sunucudan gelen bazı iletiler Türkçe kalabilir.',
      )}
    >
      <div className="max-w-66">
        <LanguageSelect />
      </div>
    </SettingsGroup>
    <SettingsGroup
      title={translate('Tema')}
      hint={translate('KORVA gece kullanımı için koyu tasarlandı; üç koyu tondan birini seç.')}
    >
      <ThemeCards />
    </SettingsGroup>
    <Accent />
    <MessageLayout />
    <ChatText />
    <Clock />
    <Sizes />
    <Previews />
  </>
);

/**
 * Both controls are controlled ones: they show what is stored, and a change goes through set with
 * just the field concerned. The accent and the server accent are separate fields, so switching the
 * latter leaves the chosen colour alone.
 */
function Accent() {
  const { accent, serverAccent, set } = usePrefsFields('accent', 'serverAccent');
  return (
    <SettingsGroup
      title={translate('Vurgu rengi')}
      hint={translate(
        'Seçili öğeler, birincil düğmeler, odak halkası ve anahtarlar bu renkte. Üstündeki yazı rengi okunurluk için kendiliğinden koyu ya da açık seçilir.',
      )}
    >
      <AccentPicker value={accent} onChange={(color) => set({ accent: color })} />
      <SwitchRow
        title={translate('Sunucuya özel vurgu')}
        hint={translate(
          'Açık sunucunun simgesindeki baskın renk, kanal listesinde seçili kanalda ve başlığın altındaki ince çizgide görünür. Düğmeler ve odak senin vurgunda kalır.',
        )}
        checked={serverAccent}
        onChange={(on) => set({ serverAccent: on })}
      />
    </SettingsGroup>
  );
}

function MessageLayout() {
  // me can be missing, and the preview then shows the word for “you” in the default accent. The
  // fallbacks use ??, so they step in for null and undefined but not for an empty name.
  const me = ClientStore((state) => state.me);
  // compact is stored as a boolean, while the radio list works with the names 'cozy' and
  // 'compact'. Picking 'compact' stores true and picking 'cozy' stores false; the same flag goes
  // to the preview, which therefore changes along with the choice.
  const { compact, hideAvatars, groupGap, set } = usePrefsFields('compact', 'hideAvatars', 'groupGap');
  // In the compact layout the avatar switch is disabled and shown as off, but the stored
  // hideAvatars is not touched. With hideAvatars true, going to compact shows the switch off, and
  // going back to cozy shows it on again. Dropping “&& !compact” would show a locked switch as on,
  // next to a hint that says there are no avatars anyway.
  return (
    <SettingsGroup title={translate('Mesaj görünümü')}>
      <MessageStylePreview
        name={me?.display_name ?? translate('Sen')}
        color={me?.avatar_color ?? DEFAULT_ACCENT}
        avatar={me?.avatar}
        compact={compact}
      />
      <RadioList
        label={translate('Mesaj görünümü')}
        value={compact ? 'compact' : 'cozy'}
        onChange={(layout) => set({ compact: layout === 'compact' })}
        options={[
          {
            value: 'cozy',
            label: translate('Rahat'),
            hint: translate('Avatarlı, mesajlar gönderene göre gruplu; okuması kolay.'),
          },
          {
            value: 'compact',
            label: translate('Kompakt'),
            hint: translate('Avatarsız, saat ve ad satırın başında; ekrana daha çok mesaj sığar.'),
          },
        ]}
      />
      <SwitchRow
        title={translate('Avatarları gizle')}
        hint={
          compact
            ? translate('Kompakt görünümde avatar zaten yok.')
            : translate('Rahat görünümde avatar sütunu kalkar, mesajlar sola yaslanır.')
        }
        disabled={compact}
        checked={hideAvatars && !compact}
        onChange={(on) => set({ hideAvatars: on })}
      />
      <SettingRow
        title={translate('Mesaj grupları arası boşluk')}
        hint={translate('Farklı kişilerin mesajları arasındaki boşluk.')}
        control={
          <SegmentedControl
            label={translate('Mesaj grupları arası boşluk')}
            options={[0, 4, 8, 16].map((gap) => ({ value: gap, label: gap }))}
            value={groupGap}
            onChange={(gap) => set({ groupGap: gap })}
          />
        }
      />
    </SettingsGroup>
  );
}

/**
 * The font and the line spacing are picked from fixed names, and the size is a number of pixels
 * from 12 to 20. The slider stores that number bare and adds the unit only for display, so 15 is
 * stored as 15 and reads “15px”. A new font name has to be one that the chatFont preference
 * accepts as well.
 */
function ChatText() {
  const { chatFont, chatLeading, chatSize, set } = usePrefsFields('chatFont', 'chatLeading', 'chatSize');
  return (
    <SettingsGroup title={translate('Sohbet yazısı')}>
      <SettingRow
        title={translate('Yazı tipi')}
        hint={translate(
          'Okunaklı yazı tipi (Atkinson Hyperlegible) benzer harfleri (I l 1, O 0) belirgin ayırır; disleksi ve az görenler için.',
        )}
        control={
          <SegmentedControl
            label={translate('Sohbet yazı tipi')}
            options={[
              { value: 'onest', label: 'Onest' },
              { value: 'system', label: translate('Sistem') },
              { value: 'legible', label: translate('Okunaklı') },
            ]}
            value={chatFont}
            onChange={(font) => set({ chatFont: font })}
          />
        }
      />
      <SettingRow
        title={translate('Satır aralığı')}
        control={
          <SegmentedControl
            label={translate('Satır aralığı')}
            options={[
              { value: 'tight', label: translate('Sıkı') },
              { value: 'normal', label: translate('Normal') },
              { value: 'loose', label: translate('Geniş') },
            ]}
            value={chatLeading}
            onChange={(leading) => set({ chatLeading: leading })}
          />
        }
      />
      <SliderRow
        title={translate('Yazı boyutu')}
        label={translate('Sohbet yazı boyutu')}
        min={12}
        max={20}
        notch={15}
        marks={[12, 14, 15, 16, 18, 20]}
        format={(size) => `${size}px`}
        value={chatSize}
        onChange={(size) => set({ chatSize: size })}
      />
    </SettingsGroup>
  );
}

/**
 * 5 × 60 × 1000 milliseconds.
 */
const FIVE_MINUTES_MS = 300_000;

function Clock() {
  const { clock, relativeTime, set } = usePrefsFields('clock', 'relativeTime');
  // The sample comes from formatRelative itself, so the hint quotes the wording that the function
  // really gives for this distance. Both times are fixed, 0 and 300,000, which keeps the sample
  // the same whatever the hour; reading the real clock here would gain nothing.
  const example = formatRelative(0, FIVE_MINUTES_MS);
  // The clock format is kept as the strings '24' and '12', not as numbers, and the values of the
  // options must match that. “24 saat” is translated with a context because the same Turkish words
  // can also mean a span of 24 hours, which another language may word differently.
  return (
    <SettingsGroup title={translate('Saat')}>
      <SettingRow
        title={translate('Saat biçimi')}
        control={
          <SegmentedControl
            label={translate('Saat biçimi')}
            options={[
              { value: '24', label: translateWithContext('saat biçimi', '24 saat') },
              { value: '12', label: translate('12 saat') },
            ]}
            value={clock}
            onChange={(format) => set({ clock: format })}
          />
        }
      />
      <SwitchRow
        title={translate('Göreli zaman')}
        hint={translate(
          'Mesajın yanında “{example}” yazar; altı saatten eskisi tarihle. Tam saat üzerine gelince görünür.',
          { example },
        )}
        checked={relativeTime}
        onChange={(on) => set({ relativeTime: on })}
      />
    </SettingsGroup>
  );
}

/**
 * Two of the sizes are named steps and the third, the zoom, is a factor. The zoom row appears only
 * where window.korva exists, so in a browser the group ends after the two avatar and icon rows.
 */
function Sizes() {
  const { railSize, voiceAvatar, zoom, set } = usePrefsFields('railSize', 'voiceAvatar', 'zoom');
  // One list serves both the server icons and the voice avatars. The annotation is needed: without
  // it the values would widen to string, and set would no longer accept what the controls hand
  // back.
  const sizes: { value: PrefSize; label: string }[] = [
    { value: 'sm', label: translate('Küçük') },
    { value: 'md', label: translate('Orta') },
    { value: 'lg', label: translate('Büyük') },
  ];
  // Zoom is stored as a factor and shown in percent: a stored 1.1 becomes 110 on the slider, and
  // picking 125 stores 1.25. The rounding matters because 1.1 * 100 gives 110.00000000000001 in
  // floating point, which would otherwise show up in the label and miss the whole steps of 5.
  return (
    <SettingsGroup title={translate('Boyutlar')}>
      <SettingRow
        title={translate('Sunucu simgeleri')}
        hint={translate('Soldaki sunucu rayındaki simgeler.')}
        control={
          <SegmentedControl
            label={translate('Sunucu simgesi boyutu')}
            options={sizes}
            value={railSize}
            onChange={(size) => set({ railSize: size })}
          />
        }
      />
      <SettingRow
        title={translate('Ses kanalındaki avatarlar')}
        hint={translate('Kanal listesinde, ses kanalının altındaki kişiler.')}
        control={
          <SegmentedControl
            label={translate('Ses kanalındaki avatar boyutu')}
            options={sizes}
            value={voiceAvatar}
            onChange={(size) => set({ voiceAvatar: size })}
          />
        }
      />
      {window.korva && (
        <SliderRow
          title={translate('Uygulama ölçeği')}
          hint={translate(
            'Bütün arayüzü büyütür ya da küçültür. Yüksek çözünürlüklü ekranlarda okumayı kolaylaştırır. Bu bilgisayara özgüdür.',
          )}
          label={translate('Uygulama ölçeği')}
          min={80}
          max={150}
          step={5}
          notch={100}
          marks={[80, 90, 100, 110, 125, 150]}
          format={(v) => translate('%{v}', { v })}
          value={Math.round(zoom * 100)}
          onChange={(percent) => set({ zoom: percent / 100 })}
        />
      )}
    </SettingsGroup>
  );
}

/**
 * The switch for websites depends on the one above it, which covers link cards as a whole; the
 * unread count stands apart from both.
 */
function Previews() {
  const { unreadCounts, inviteEmbeds, linkEmbeds, set } = usePrefsFields(
    'unreadCounts',
    'inviteEmbeds',
    'linkEmbeds',
  );
  // While inviteEmbeds is off, the website switch is disabled and shown as off, yet linkEmbeds
  // keeps its stored value. With both on, turning the first off makes both look off, and turning
  // it on again brings the second back without another click.
  return (
    <SettingsGroup title={translate('Mesajlar')}>
      <SwitchRow
        title={translate('Okunmamış mesaj sayısı')}
        hint={translate(
          'Kanal listesinde, yeni mesaj gelen kanalın yanında kaç mesaj olduğunu gösteren sönük bir rozet. Senden bahsedilince kırmızı rozet her zaman çıkar.',
        )}
        checked={unreadCounts}
        onChange={(on) => set({ unreadCounts: on })}
      />
      <SwitchRow
        title={translate('Bağlantı önizlemeleri')}
        hint={translate(
          'Sunucu davetleri, Spotify bağlantıları ve web siteleri mesajın altında kart olarak görünür.',
        )}
        checked={inviteEmbeds}
        onChange={(on) => set({ inviteEmbeds: on })}
      />
      <SwitchRow
        title={translate('Web sitesi ve YouTube önizlemeleri')}
        hint={translate(
          "Sayfanın başlığı, açıklaması ve görseli KORVA sunucusu üzerinden alınır; IP adresin bağlantıyı paylaşanın sitesine gitmez. YouTube videosu yalnızca oynatınca YouTube'dan yüklenir.",
        )}
        disabled={!inviteEmbeds}
        checked={inviteEmbeds && linkEmbeds}
        onChange={(on) => set({ linkEmbeds: on })}
      />
    </SettingsGroup>
  );
}
