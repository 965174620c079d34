/*
 * Draws the accessibility page: switches, a slider and segmented choices for motion, contrast, the
 * speaking ring and role colours. The current values and one setter come from `usePrefsFields`,
 * and every control shows its value from there and hands a change straight back. The page keeps no
 * state of its own and has no save button. Two sample avatars above the ring choices show a
 * speaking and a silent person side by side.
 */
import { translate } from '../../core/translate.ts';
import { Avatar, SegmentedControl } from '../../shell/kit/index.ts';
import {
  SettingRow,
  SettingsGroup,
  SettingsHeader,
  SliderRow,
  SwitchRow,
} from '../../shell/settings-frame/index.ts';
import { SPEAK_COLORS } from '../../shell/theme/index.ts';
import { usePrefsFields } from '../use-prefs-fields.ts';

/**
 * Taken from the theme's colour table, so a colour added there also becomes an option here.
 * `Object.keys` gives plain strings, which is why the list of options casts them back to this
 * type.
 */
type SpeakColor = keyof typeof SPEAK_COLORS;

/** Motion, contrast and colours. */
export function AccessibilitySettings() {
  // Names the preferences that the page works with. `set` is split off, and the rest holds the
  // values under the same names. A new control needs its preference in this list before it can
  // read it.
  const { set, ...prefs } = usePrefsFields(
    'reduceMotion',
    'highContrast',
    'underlineLinks',
    'saturation',
    'speakColor',
    'speakRing',
    'roleColors',
  );
  // Each handler passes an object with just its own field, so one control doesn't send the values
  // of the others. Dragging the saturation slider to 75, for example, calls `set` with a
  // saturation of 75, and the label reads "%75". The slider moves in steps of 5, with a notch at
  // 100. The ring can be set by colour and by pattern separately, so it can be told apart without
  // relying on colour.
  return (
    <>
      <SettingsHeader>{translate('Erişilebilirlik')}</SettingsHeader>
      <SettingsGroup title={translate('Hareket')}>
        <SwitchRow
          title={translate('Hareketi azalt')}
          hint={translate(
            'Menü, pencere ve geçiş animasyonlarını kapatır. Bilgisayarında “animasyonları kapat” açıksa KORVA buna zaten uyar.',
          )}
          checked={prefs.reduceMotion}
          onChange={(reduceMotion) => set({ reduceMotion })}
        />
      </SettingsGroup>
      <SettingsGroup title={translate('Kontrast')}>
        <SwitchRow
          title={translate('Yüksek kontrast')}
          hint={translate(
            'Ayraçlar, panel kenarları ve ikincil yazılar belirginleşir; odak halkası kalınlaşır.',
          )}
          checked={prefs.highContrast}
          onChange={(highContrast) => set({ highContrast })}
        />
        <SwitchRow
          title={translate('Bağlantıların altını çiz')}
          hint={translate('Bağlantılar yalnızca renkleriyle değil, alt çizgiyle de ayırt edilir.')}
          checked={prefs.underlineLinks}
          onChange={(underlineLinks) => set({ underlineLinks })}
        />
        <SliderRow
          title={translate('Doygunluk')}
          hint={translate(
            'Arayüz renklerini (vurgu, durum ve uyarı renkleri) yumuşatır. Rol renkleri, avatarlar ve görseller değişmez.',
          )}
          label={translate('Doygunluk')}
          step={5}
          notch={100}
          marks={[0, 25, 50, 75, 100]}
          format={(v) => translate('%{v}', { v })}
          value={prefs.saturation}
          onChange={(saturation) => set({ saturation })}
        />
      </SettingsGroup>
      <SettingsGroup
        title={translate('Konuşma halkası')}
        hint={translate(
          'Konuşan kişinin avatarındaki halka. Renk ayrımı zor olanlar için rengi ve deseni değiştirebilirsin.',
        )}
      >
        <SpeakingRingPreview />
        <SettingRow
          title={translate('Renk')}
          control={
            <SegmentedControl
              label={translate('Konuşma halkası rengi')}
              options={(Object.keys(SPEAK_COLORS) as SpeakColor[]).map((value) => ({
                value,
                label: SPEAK_COLORS[value].label,
              }))}
              value={prefs.speakColor}
              onChange={(speakColor) => set({ speakColor })}
            />
          }
        />
        <SettingRow
          title={translate('Desen')}
          hint={translate('Kalın ve çift halka konuşmayı renge bakmadan da belli eder.')}
          control={
            <SegmentedControl
              label={translate('Konuşma halkası deseni')}
              options={[
                { value: 'thin', label: translate('İnce') },
                { value: 'thick', label: translate('Kalın') },
                { value: 'double', label: translate('Çift') },
              ]}
              value={prefs.speakRing}
              onChange={(speakRing) => set({ speakRing })}
            />
          }
        />
      </SettingsGroup>
      <SettingsGroup title={translate('Rol renkleri')}>
        <SwitchRow
          title={translate('Adları rol renginde göster')}
          hint={translate(
            'Kapalıysa sohbette ve üye listesinde bütün adlar aynı renkte görünür; renk ayrımı zor olanlar için okunurluğu artırır.',
          )}
          checked={prefs.roleColors}
          onChange={(roleColors) => set({ roleColors })}
        />
      </SettingsGroup>
    </>
  );
}

/** One who speaks beside one who doesn't. */
const SpeakingRingPreview = () => (
  <div aria-hidden className="mb-2 flex gap-8">
    <Sample name="Mira" color="#E05A8A" caption={translate('Konuşuyor')} speaking />
    <Sample name="Kerem" color="#B57CFF" caption={translate('Sessiz')} />
  </div>
);

/**
 * The people in the preview are made up and are not looked up anywhere. The whole preview is
 * hidden from screen readers, so these texts are for the eye alone.
 */
interface SampleProps {
  name: string;
  /**
   * The avatar's own colour, not that of the ring. The two samples differ in it, so they look like
   * two people.
   */
  color: string;
  caption: string;
  /**
   * Left out for the silent sample, which passes undefined on to the avatar.
   */
  speaking?: boolean;
}

/**
 * Gives `Avatar` a user with just a display name and a colour. The ring preferences aren't passed
 * along here, so a change to how the ring looks doesn't belong in this component.
 */
const Sample = ({ name, color, caption, speaking }: SampleProps) => (
  <div className="flex items-center gap-3">
    <Avatar user={{ display_name: name, avatar_color: color }} size={40} speaking={speaking} />
    <span>
      <strong className="block font-semibold">{name}</strong>
      <span className="block text-meta text-muted">{caption}</span>
    </span>
  </div>
);
