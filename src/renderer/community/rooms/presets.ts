/** What people make most often, ready to take. */
import type { ChannelKind } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';

export interface Preset {
  /**
   * Has to be unique within its list, as it is the key of the button and the mark of the selected
   * one. Two lists may share an id, as both have "stream".
   */
  id: string;
  emoji: string;
  label: string;
}

/**
 * A post in a forum is a channel kind too, but can't be chosen in the dialog for new channels.
 */
export type NewChannelKind = Exclude<ChannelKind, 'forum_post'>;

export interface ChannelPreset extends Preset {
  kind: NewChannelKind;
  /**
   * Goes into the name field, where it can still be changed, so it may differ from the label on
   * the button.
   */
  name: string;
  /** kbit/s, where the usual rate won't do. */
  bitrate?: number;
  /**
   * Takes the place of the general hint under the name field while the preset is selected.
   */
  hint: string;
}

/**
 * Builds the name from emoji and label with a space between: 🎮 and "Oyun odası" give "🎮 Oyun
 * odası". Without a bitrate the field is undefined, and createChannel then sends no second request
 * to set it.
 */
const voiceRoom = (
  id: string,
  emoji: string,
  label: string,
  hint: string,
  bitrate?: number,
): ChannelPreset => ({
  id,
  emoji,
  label,
  kind: 'voice',
  name: `${emoji} ${label}`,
  bitrate,
  hint,
});

/**
 * The presets that aren't voice rooms write their names out, in small letters and with no space
 * after the emoji. Texts here are translated once, when the module loads.
 */
export const CHANNEL_PRESETS: readonly ChannelPreset[] = [
  voiceRoom(
    'stream',
    '🔴',
    translate('Yayın odası'),
    translate('Ses kanalı · 96 kbps: yayın yaparken konuşmalar daha net.'),
    96,
  ),
  voiceRoom(
    'wait',
    '🪑',
    translate('Bekleme odası'),
    translate('Ses kanalı · gelenlerin oturup beklediği oda.'),
  ),
  voiceRoom('game', '🎮', translate('Oyun odası'), translate('Ses kanalı · oyun oynarken konuşmak için.')),
  voiceRoom(
    'music',
    '🎵',
    translate('Müzik'),
    translate('Ses kanalı · 128 kbps: müzik ve birlikte dinleme için en yüksek kalite.'),
    128,
  ),
  {
    id: 'chat',
    emoji: '💬',
    label: translate('Sohbet'),
    kind: 'text',
    name: '💬' + translate('sohbet'),
    hint: translate('Metin kanalı · günlük yazışmalar.'),
  },
  {
    id: 'news',
    emoji: '📢',
    label: translate('Duyurular'),
    kind: 'announcement',
    name: '📢' + translate('duyurular'),
    hint: translate(
      'Duyuru kanalı · herkes okur, yalnızca yöneticiler yazar; başka sunucular takip edebilir.',
    ),
  },
  {
    id: 'help',
    emoji: '🙋',
    label: translate('Yardım'),
    kind: 'forum',
    name: '🙋' + translate('yardım'),
    hint: translate('Forum kanalı · her soru ayrı bir gönderi; yanıtlar karışmaz.'),
  },
];

interface ChannelKindChoice {
  kind: NewChannelKind;
  label: string;
  hint: string;
  placeholder: string;
}

/**
 * Needs an entry for every kind that can be chosen, by a preset as well: the dialog looks up the
 * placeholder of the current kind here without a check for a missing one, and would throw.
 */
export const CHANNEL_KIND_CHOICES: readonly ChannelKindChoice[] = [
  {
    kind: 'text',
    label: translate('Metin'),
    hint: translate('Mesaj, bağlantı ve fikir paylaş'),
    placeholder: translate('yeni-kanal'),
  },
  {
    kind: 'voice',
    label: translate('Ses'),
    hint: translate('Sesli takıl, oyun oynarken konuş, yayın aç'),
    placeholder: translate('Oyun odası'),
  },
  {
    kind: 'announcement',
    label: translate('Duyuru'),
    hint: translate('Yalnızca yöneticiler yazar; başka sunucular takip edebilir'),
    placeholder: translate('duyurular'),
  },
  {
    kind: 'forum',
    label: translate('Forum'),
    hint: translate('Her konu ayrı bir gönderi: başlık, etiket, yanıtlar'),
    placeholder: translate('sorular'),
  },
];

/**
 * These carry no name of their own: the category dialog joins emoji and label into one.
 */
export const CATEGORY_PRESETS: readonly Preset[] = [
  { id: 'stream', emoji: '📽️', label: translate('YAYIN ODASI') },
  { id: 'voice', emoji: '🔊', label: translate('SES KANALLARI') },
  { id: 'chat', emoji: '💬', label: translate('SOHBET') },
  { id: 'games', emoji: '🎮', label: translate('OYUNLAR') },
];
