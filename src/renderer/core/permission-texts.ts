/** What the editors of roles and of channel rights show: one row for each permission. */
import { PERMISSIONS as P } from '../../domain/permissions.ts';
import type { Bits, ChannelKind } from '../../domain/records.ts';
import type { ContextKey, TextKey } from '../catalog/index.ts';
import { translate, translateWithContext } from './translate.ts';

/**
 * A titled block of rows, ready to show: its texts are already translated and are no longer
 * catalog keys.
 */
interface PermissionGroup {
  title: string;
  /**
   * Tell rows apart by `bit`, not by `label`: `MANAGE_MESSAGES` reads 'Mesajları yönet' for a text
   * channel, 'Duyuru yaz' for an announcement channel and 'Gönderileri yönet' for a forum.
   */
  items: { bit: Bits; label: string; hint: string }[];
}

/** Offered for roles. */
export const ROLE_COLORS = [
  '#FF7A4D',
  '#F5B83D',
  '#3DDC84',
  '#2FC2B0',
  '#4DA3FF',
  '#7C8CFF',
  '#B57CFF',
  '#FF6FB5',
  '#F0475C',
  '#B4B8C2',
] as const;

/**
 * Derived from the group, so that a field added to its items is at once demanded of the row
 * builders too.
 */
type Row = PermissionGroup['items'][number];

/**
 * Translates at the moment of the call, so a group keeps the language that was in force when it
 * was built. The rows come in translated already, and their order here is the order in the result.
 */
const group = (title: TextKey, ...items: Row[]): PermissionGroup => ({ title: translate(title), items });
/**
 * The keys are typed as `TextKey`, so a label or hint that this type doesn't include is a type
 * error and can't slip through as untranslated text.
 */
const row = (bit: Bits, label: TextKey, hint: TextKey): Row => ({
  bit,
  label: translate(label),
  hint: translate(hint),
});
/** For labels that read the same as the name of an action. */
const rowInContext = (bit: Bits, label: ContextKey<'izin'>, hint: TextKey): Row => ({
  bit,
  label: translateWithContext('izin', label),
  hint: translate(hint),
});

/**
 * Built once, when the module is loaded; the rows keep the texts that `translate` gave then. It
 * also holds rights that no channel list offers, such as `KICK_MEMBERS`, `MOVE_MEMBERS` and
 * `ADMINISTRATOR`. A permission without a row here has no text for the role editor, so a new one
 * needs its row in the fitting group. The hints describe the effect on the whole server; those for
 * a single channel are worded separately below.
 */
export const SERVER_PERMISSION_GROUPS: readonly PermissionGroup[] = [
  group(
    'Genel sunucu izinleri',
    row(
      P.VIEW_CHANNEL,
      'Kanalları görüntüle',
      'Kanalları görür, mesajları okur ve ses kanallarındakileri görür. Özel kanallar ayrıca izin ister.',
    ),
    row(P.MANAGE_CHANNELS, 'Kanalları yönet', 'Kanal oluşturur, yeniden adlandırır ve siler.'),
    row(
      P.MANAGE_ROLES,
      'Rolleri yönet',
      'Kendi en üst rolünün altındaki rolleri oluşturur, düzenler, üyelere verir; kanal izinlerini düzenler.',
    ),
    row(
      P.MANAGE_SERVER,
      'Sunucuyu yönet',
      'Sunucunun adını değiştirir, tüm davetleri görür ve iptal eder, bot ekler.',
    ),
    row(P.MANAGE_EMOJIS, 'Emojileri yönet', 'Sunucuya özel emoji ekler, yeniden adlandırır ve siler.'),
    row(
      P.MANAGE_EVENTS,
      'Etkinlikleri yönet',
      'Sunucu etkinliği oluşturur, düzenler, erken başlatır, bitirir ve siler. Herkes "İlgileniyorum" diyebilir.',
    ),
    row(
      P.VIEW_AUDIT_LOG,
      'Denetim kaydını görüntüle',
      'Sunucuda kimin neyi ne zaman değiştirdiğini (atma, yasak, rol, kanal) görür.',
    ),
  ),
  group(
    'Üyelik izinleri',
    row(P.CREATE_INVITE, 'Davet oluştur', 'Sunucuya arkadaş çağırmak için davet bağlantısı oluşturur.'),
    row(
      P.KICK_MEMBERS,
      'Üyeleri at',
      'Kendi en üst rolünden daha düşük rütbedeki üyeleri ve botları sunucudan çıkarır.',
    ),
    row(
      P.BAN_MEMBERS,
      'Üyeleri yasakla',
      'Kendinden düşük rütbedekileri kalıcı olarak çıkarır; davetle geri dönemezler. Yasakları görür ve kaldırır.',
    ),
    row(
      P.MANAGE_NICKNAMES,
      'Takma adları yönet',
      'Kendinden düşük rütbedekilerin sunucudaki takma adını değiştirir. Herkes kendi takma adını değiştirebilir.',
    ),
    rowInContext(
      P.MODERATE_MEMBERS,
      'Zaman aşımı uygula',
      'Kendinden düşük rütbedekileri 28 güne kadar susturur: yazamaz, tepki veremez, sese katılamazlar.',
    ),
  ),
  group(
    'Metin kanalı izinleri',
    rowInContext(P.SEND_MESSAGES, 'Mesaj gönder', 'Metin kanallarına yazar.'),
    row(
      P.MANAGE_MESSAGES,
      'Mesajları yönet',
      'Başkalarının mesajlarını siler ve sabitler. Duyuru kanallarına yazar, forum gönderilerini kilitler.',
    ),
  ),
  group(
    'Ses kanalı izinleri',
    row(P.CONNECT, 'Bağlan', 'Ses kanallarına katılır.'),
    row(P.SPEAK, 'Konuş', 'Ses kanallarında konuşur. Kapalıysa yalnızca dinler.'),
    row(P.STREAM, 'Yayın aç', 'Ses kanallarında ekran ya da pencere yayını açar.'),
    row(
      P.MOVE_MEMBERS,
      'Üyeleri taşı',
      'Sesteki üyeleri kanallar arasında sürükleyip taşır; kendinden düşük rütbedekileri sesten çıkarır. Sunucuda kalırlar.',
    ),
    row(
      P.MUTE_MEMBERS,
      'Üyeleri sustur',
      'Kendinden düşük rütbedekileri bu sunucunun ses kanallarında susturur: konuşamazlar. Kaldırılana dek sürer, çıkıp girseler de.',
    ),
    row(
      P.DEAFEN_MEMBERS,
      'Üyeleri sağırlaştır',
      'Kendinden düşük rütbedekileri bu sunucunun ses kanallarında sağırlaştırır: kimseyi duymazlar. Kaldırılana dek sürer.',
    ),
  ),
  group(
    'Gelişmiş izinler',
    row(
      P.ADMINISTRATOR,
      'Yönetici',
      'Her izne sahip olur, özel kanallar dahil hiçbir kısıtlamaya takılmaz. Yalnızca güvendiğin kişilere ver.',
    ),
  ),
];

/** Only what an overwrite of such a channel, or of a category, can change. */
export function channelPermissionGroups(kind: ChannelKind | 'category'): PermissionGroup[] {
  // Each call builds and translates new groups, so the result isn't the same object twice and a
  // caller may keep or change its copy. Every branch begins with `VIEW_CHANNEL`, as the hints say
  // that without it the channel is hidden. The branches differ in the rows that follow: a text
  // channel gets three rows in all, a category six.
  switch (kind) {
    // No voice rows here: `CONNECT`, `SPEAK` and `STREAM` are offered for categories and in the
    // default branch.
    case 'text':
      return [
        group(
          'Genel kanal izinleri',
          row(
            P.VIEW_CHANNEL,
            'Kanalı görüntüle',
            'Kanalı listede görür ve mesajlarını okur. Kapalıysa kanal gizlenir.',
          ),
        ),
        group(
          'Metin kanalı izinleri',
          rowInContext(P.SEND_MESSAGES, 'Mesaj gönder', 'Bu kanala yazar. Kapalıysa yalnızca okur.'),
          row(P.MANAGE_MESSAGES, 'Mesajları yönet', 'Bu kanalda başkalarının mesajlarını siler.'),
        ),
      ];
    // The same three bits as for a text channel, but with other meanings: `MANAGE_MESSAGES` is
    // what lets somebody write, and `SEND_MESSAGES` alone doesn't. Labels and hints therefore
    // can't be shared with the text branch.
    case 'announcement':
      return [
        group(
          'Genel kanal izinleri',
          row(P.VIEW_CHANNEL, 'Kanalı görüntüle', 'Duyuruları okur. Kapalıysa kanal gizlenir.'),
        ),
        // Writing here takes the first of the two, so it stands first.
        group(
          'Duyuru kanalı izinleri',
          row(
            P.MANAGE_MESSAGES,
            'Duyuru yaz',
            'Bu kanala yazar, mesajları yayınlar, siler ve sabitler. Diğerleri yalnızca okur ve tepki verir.',
          ),
          rowInContext(
            P.SEND_MESSAGES,
            'Mesaj gönder',
            'Duyuru yaz izniyle birlikte gerekir; tek başına yazdırmaz.',
          ),
        ),
      ];
    // A post gets the rows of its forum, so both kinds share one branch. `SEND_MESSAGES` covers
    // opening posts as well as answering them. Its label here is a text of its own, so it takes
    // `row` and not `rowInContext`.
    case 'forum':
    case 'forum_post':
      return [
        group(
          'Genel kanal izinleri',
          row(P.VIEW_CHANNEL, 'Kanalı görüntüle', 'Forumu ve gönderilerini görür. Kapalıysa forum gizlenir.'),
        ),
        group(
          'Forum izinleri',
          row(
            P.SEND_MESSAGES,
            'Gönderi aç ve yanıtla',
            'Yeni gönderi açar ve gönderilere yazar. Kapalıysa yalnızca okur.',
          ),
          row(
            P.MANAGE_MESSAGES,
            'Gönderileri yönet',
            'Gönderileri kilitler, kapatır, siler; kilitli gönderiye de yazar.',
          ),
        ),
      ];
    // A category can hold text and voice channels alike, so it offers the rows of both: viewing,
    // two for text, three for voice. The hints speak of the channels inside it. A right added to
    // the text or voice branch usually belongs here too.
    case 'category':
      return [
        group(
          'Genel kategori izinleri',
          row(
            P.VIEW_CHANNEL,
            'Kanalları görüntüle',
            'Kategoriyi ve içindeki kanalları görür. Kapalıysa hepsi gizlenir.',
          ),
        ),
        group(
          'Metin kanalı izinleri',
          rowInContext(P.SEND_MESSAGES, 'Mesaj gönder', 'Kategorideki metin kanallarına yazar.'),
          row(
            P.MANAGE_MESSAGES,
            'Mesajları yönet',
            'Kategorideki kanallarda başkalarının mesajlarını siler.',
          ),
        ),
        group(
          'Ses kanalı izinleri',
          row(P.CONNECT, 'Bağlan', 'Kategorideki ses kanallarına katılır.'),
          row(P.SPEAK, 'Konuş', 'Kategorideki ses kanallarında konuşur.'),
          row(P.STREAM, 'Yayın aç', 'Kategorideki ses kanallarında yayın açar.'),
        ),
      ];
    // Voice, and what this version doesn't know.
    default:
      // The result is never empty, whatever the kind. The price is that a kind newly added to
      // `ChannelKind` lands here without a type error and is shown the voice rows, until it gets a
      // branch of its own.
      return [
        group(
          'Genel kanal izinleri',
          row(P.VIEW_CHANNEL, 'Kanalı görüntüle', 'Kanalı ve içindekileri görür. Kapalıysa kanal gizlenir.'),
        ),
        group(
          'Ses kanalı izinleri',
          row(P.CONNECT, 'Bağlan', 'Bu ses kanalına katılır.'),
          row(P.SPEAK, 'Konuş', 'Bu kanalda konuşur. Kapalıysa yalnızca dinler.'),
          row(P.STREAM, 'Yayın aç', 'Bu kanalda ekran ya da pencere yayını açar.'),
        ),
      ];
  }
}
