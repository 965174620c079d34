/*
 * Turns the raw details of an audit entry into lines of text for the reader. auditDetails picks
 * the keys that matter for the action, and the helpers below it each return a list that is empty
 * when there is nothing to tell, so the results can be spread together without further checks. The
 * values are of unknown type, so they are tested or converted before use.
 */
import type { AuditEntry, Bits } from '../../../domain/records.ts';
import { SERVER_PERMISSION_GROUPS } from '../../core/permission-texts.ts';
import { translate } from '../../core/translate.ts';

type Details = NonNullable<AuditEntry['details']>;

/** What exactly an action has changed, one line each. */
export function auditDetails({ action, details }: Pick<AuditEntry, 'action' | 'details'>): string[] {
  if (!details) return [];
  switch (action) {
    case 'member_ban': {
      // A count that isn't there becomes NaN, which is not above 0, so the line is left out just
      // as for 0.
      const n = Number(details.deleted_messages);
      return n > 0 ? [translate('{n} mesajı silindi', { n })] : [];
    }
    case 'member_roles':
      return [
        ...names(details.added).map((list) => translate('Verildi: {list}', { list })),
        ...names(details.removed).map((list) => translate('Alındı: {list}', { list })),
      ];
    case 'role_update':
      // Each part speaks up only if its key holds a pair. For hoist the new value alone decides
      // the text.
      return [
        ...nameChange(details),
        ...changed(details.color, () => [translate('Renk değişti')]),
        ...changed(details.hoist, (_, isApart) => [
          isApart === true
            ? translate('Üye listesinde ayrı gösteriliyor')
            : translate('Üye listesinde ayrı gösterilmiyor'),
        ]),
        ...changed(details.permissions, (from, to) => permissionDiff(Number(from), Number(to))),
      ];
    // Creating and deleting share this branch: they give a line only where the details hold a pair
    // of values.
    case 'channel_create':
    case 'channel_update':
    case 'channel_delete':
      return [
        ...nameChange(details),
        ...changed(details.bitrate, (from, to) => [translate('Bit hızı: {from} → {to} kbps', { from, to })]),
      ];
    case 'channel_permissions':
      // Allow and deny are separate masks, so a right that moves from one to the other gives two
      // lines.
      return [
        ...changed(details.allow, (from, to) =>
          bitChanges(Number(from), Number(to), (perm, isGained) =>
            isGained
              ? translate('İzin verildi: {perm}', { perm })
              : translate('İzin geri alındı: {perm}', { perm }),
          ),
        ),
        ...changed(details.deny, (from, to) =>
          bitChanges(Number(from), Number(to), (perm, isGained) =>
            isGained
              ? translate('Yasaklandı: {perm}', { perm })
              : translate('Yasak kaldırıldı: {perm}', { perm }),
          ),
        ),
      ];
    case 'attachment_delete':
      return typeof details.filename === 'string' ? [details.filename] : [];
    case 'storage_retention_update':
      return changed(details.retention_days, (from, to) => [`${retentionText(from)} → ${retentionText(to)}`]);
    case 'server_update':
      // For icon and banner the presence of the key marks the change, and null means removed.
      // Testing the value alone would lose the removal.
      return [
        ...nameChange(details),
        ...('icon' in details
          ? [details.icon ? translate('Simge değişti') : translate('Simge kaldırıldı')]
          : []),
        ...('banner' in details
          ? [details.banner ? translate('Afiş değişti') : translate('Afiş kaldırıldı')]
          : []),
      ];
    default:
      return [];
  }
}

/** The rights that came (+) and went (−), in the order of the role editor. */
const permissionDiff = (from: Bits, to: Bits): string[] =>
  bitChanges(from, to, (label, isGained) => (isGained ? '+' : '−') + label);

function bitChanges(from: Bits, to: Bits, tell: (label: string, isGained: boolean) => string): string[] {
  // XOR leaves the bits that differ, and the new mask tells the direction. From 0b011 to 0b110 the
  // difference is 0b101: bit 0b100 was gained, 0b001 lost, and 0b010 isn't mentioned. A bit
  // without an item in the groups gives no line.
  return SERVER_PERMISSION_GROUPS.flatMap(({ items }) => items)
    .filter(({ bit }) => (from ^ to) & bit)
    .map(({ bit, label }) => tell(label, (to & bit) !== 0));
}

/** Only a list of two is a value before and after. */
const changed = (value: unknown, tell: (from: unknown, to: unknown) => string[]): string[] =>
  Array.isArray(value) && value.length === 2 ? tell(value[0], value[1]) : [];

const nameChange = ({ name }: Details) =>
  changed(name, (from, to) => [translate('Ad: {from} → {to}', { from, to })]);

/** One text for all of them; none where there are none. */
const names = (value: unknown): string[] => (Array.isArray(value) && value.length ? [value.join(', ')] : []);

/**
 * [365, 30] reads "1 yıl → 30 gün"; null, 0 or anything that is no positive number reads "kapalı".
 */
function retentionText(days: unknown): string {
  if (days === 365) return translate('1 yıl');
  return Number(days) > 0 ? translate('{n} gün', { n: Number(days) }) : translate('kapalı');
}
