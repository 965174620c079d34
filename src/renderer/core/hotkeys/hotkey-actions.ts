/** What can be put on a key. */
import { translate } from '../translate.ts';

/**
 * SHORTCUT_GROUPS repeats these strings, and the compiler doesn't check that it names each one: a
 * group added here must be added there by hand.
 */
export type HotkeyGroup =
  | 'Ses'
  | 'Görüntü ve yayın'
  | 'Ses efektleri'
  | 'Yayın izlerken'
  | 'Gezinme'
  | 'Sohbet'
  | 'Tanı';

/**
 * Apart from mute, deafen, ptt and ptm, which have their own fields in the audio store, the id is
 * the key under which setKeybind stores a bind. Rename one, and bindOf no longer finds the stored
 * key and falls back to the default.
 */
export type HotkeyId =
  | 'mute'
  | 'deafen'
  | 'ptt'
  | 'ptm'
  | 'leave'
  | 'camera'
  | 'stream'
  | 'overlay'
  | 'sound1'
  | 'sound2'
  | 'sound3'
  | 'sound4'
  | 'sound5'
  | 'switcher'
  | 'settings';

/**
 * `kind` also decides how a bind is written: a held key by its code ("KeyV"), a pressed one as an
 * accelerator ("CommandOrControl+K"). `defaultKey` must have the matching form, or the key never
 * matches.
 */
export interface HotkeyAction {
  id: HotkeyId;
  label: string;
  /** Turkish; shown through `translate`. */
  group: HotkeyGroup;
  /** Once for each press, or as long as the key is held. */
  kind: 'press' | 'hold';
  /** In the desktop program global ones work while another program has the focus. */
  scope: 'global' | 'local';
  /** Empty: none. */
  defaultKey: string;
  hint?: string;
  /**
   * Without the host offeredActions leaves such an action out, but findBindConflict still goes
   * through it, so a key stored for it stays taken.
   */
  desktopOnly?: true;
}

/**
 * The cast in soundAction hides a mismatch: with 6 here, "sound6" would come into being without
 * HotkeyId knowing it.
 */
export const FAVORITE_SOUND_SLOTS = 5;

const soundAction = (n: number): HotkeyAction => ({
  id: `sound${n}` as HotkeyId,
  label: translate('{n}. favori ses efekti', { n }),
  group: 'Ses efektleri',
  kind: 'press',
  scope: 'global',
  defaultKey: '',
  ...(n === 1 && {
    hint: translate('Bulunduğun sunucudaki favorilerden; ses efektleri panelinde yıldızla seçilir.'),
  }),
});

/**
 * The order counts: onKeyDown and findBindConflict take the first match. For mute, deafen, ptt and
 * ptm bindOf reads the audio store and not `defaultKey`, so a new default for them must be set in
 * DEFAULT_AUDIO too.
 */
export const HOTKEY_ACTIONS: readonly HotkeyAction[] = [
  {
    id: 'mute',
    label: translate('Sustur / mikrofonu aç'),
    group: 'Ses',
    kind: 'press',
    scope: 'global',
    defaultKey: 'CommandOrControl+Shift+M',
  },
  {
    id: 'deafen',
    label: translate('Sağırlaştır / kaldır'),
    group: 'Ses',
    kind: 'press',
    scope: 'global',
    defaultKey: 'CommandOrControl+Shift+D',
  },
  {
    id: 'ptt',
    label: translate('Bas-konuş'),
    group: 'Ses',
    kind: 'hold',
    scope: 'global',
    defaultKey: 'KeyV',
    hint: translate('Giriş modu bas-konuşken: basılı tuttuğun sürece mikrofon açık.'),
  },
  {
    id: 'ptm',
    label: translate('Bas-sustur'),
    group: 'Ses',
    kind: 'hold',
    scope: 'global',
    defaultKey: '',
    hint: translate('Basılı tuttuğun sürece mikrofon kapalı: öksürürken, biri seslenirken.'),
  },
  {
    id: 'leave',
    label: translate('Ses kanalından ayrıl'),
    group: 'Ses',
    kind: 'press',
    scope: 'global',
    defaultKey: '',
  },
  {
    id: 'camera',
    label: translate('Kamerayı aç / kapat'),
    group: 'Görüntü ve yayın',
    kind: 'press',
    scope: 'global',
    defaultKey: '',
  },
  {
    id: 'stream',
    label: translate('Yayın başlat / durdur'),
    group: 'Görüntü ve yayın',
    kind: 'press',
    scope: 'global',
    defaultKey: '',
    hint: translate('Yayın kapalıyken ekran seçici açılır.'),
  },
  {
    id: 'overlay',
    label: translate('Oyun içi bindirmeyi göster / gizle'),
    group: 'Görüntü ve yayın',
    kind: 'press',
    scope: 'global',
    defaultKey: '',
    desktopOnly: true,
  },
  ...Array.from({ length: FAVORITE_SOUND_SLOTS }, (_, place) => soundAction(place + 1)),
  {
    id: 'switcher',
    label: translate('Hızlı geçiş (kanal, sunucu, kişi)'),
    group: 'Gezinme',
    kind: 'press',
    scope: 'local',
    defaultKey: 'CommandOrControl+K',
  },
  {
    id: 'settings',
    label: translate('Ayarları aç'),
    group: 'Gezinme',
    kind: 'press',
    scope: 'local',
    defaultKey: 'CommandOrControl+,',
  },
];

/** The two columns of the shortcut help. */
export const SHORTCUT_GROUPS: readonly (readonly HotkeyGroup[])[] = [
  ['Ses', 'Görüntü ve yayın', 'Ses efektleri', 'Yayın izlerken'],
  ['Gezinme', 'Sohbet', 'Tanı'],
];

/** What can be bound here and now. */
export const offeredActions = (): HotkeyAction[] =>
  HOTKEY_ACTIONS.filter(({ desktopOnly }) => window.korva || !desktopOnly);

/**
 * Takes any string, so callers must expect undefined; bindOf turns that into an empty bind.
 */
export const hotkeyAction = (id: string): HotkeyAction | undefined =>
  HOTKEY_ACTIONS.find((action) => action.id === id);

/**
 * A further hold action would be pressed and released through this list, but isHeld in the
 * window's listeners knows just ptt and ptm.
 */
export const holdActions = (): HotkeyAction[] => HOTKEY_ACTIONS.filter(({ kind }) => kind === 'hold');
