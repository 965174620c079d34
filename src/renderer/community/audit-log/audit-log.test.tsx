/*
 * Checks the audit log at two levels. The table test renders single entries from made-up facts and
 * compares their paragraphs with the expected lines. The last test goes through the real settings
 * screen: it fills the log beyond one page, loads the rest, then changes filters while an answer
 * is held back.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { makeTrouble } from '../../../../tests/pages.ts';
import { PERMISSIONS as P } from '../../../domain/permissions.ts';
import type { AuditEntry } from '../../../domain/records.ts';
import { leaveChat } from '../../messaging/composer/chat-for-tests.ts';
import { click, manage } from '../server-settings/manager-for-tests.tsx';
import { AuditLogEntry } from './AuditLogEntry.tsx';

afterEach(() => {
  cleanup();
  leaveChat();
});

/**
 * What an entry shows for its actor when `actor` is null, as it is in all rows here.
 */
const WHO = 'Silinmiş kullanıcı';

// Each row has a title, the facts that differ from the base entry, and all paragraphs in their
// order.
test.each<[string, Partial<AuditEntry>, string[]]>([
  [
    'rights in both directions',
    { action: 'role_update', details: { permissions: [P.SPEAK | P.CONNECT, P.SPEAK | P.SEND_MESSAGES] } },
    [`${WHO}, Asya rolünü düzenledi`, '+Mesaj gönder', '−Bağlan'],
  ],
  [
    'rights of a channel',
    {
      action: 'channel_permissions',
      details: { target_name: '@everyone', deny: [0, P.SEND_MESSAGES], allow: [P.SPEAK, 0] },
    },
    [
      `${WHO}, Asya kanalında @everyone izinlerini değiştirdi`,
      'İzin geri alındı: Konuş',
      'Yasaklandı: Mesaj gönder',
    ],
  ],
  [
    'rights of a category',
    { action: 'channel_permissions', details: { kind: 'category', target_name: 'Ekip' } },
    [`${WHO}, Asya kategorisinde Ekip izinlerini değiştirdi`],
  ],
  [
    'a time that can be chosen',
    { action: 'member_timeout', details: { seconds: 3600 }, reason: 'Reklam' },
    [`${WHO}, Asya adlı üyeye 1 saat zaman aşımı uyguladı`, 'Neden: Reklam'],
  ],
  [
    'any other time',
    { action: 'member_timeout', details: { seconds: 1800 } },
    [`${WHO}, Asya adlı üyeye zaman aşımı uyguladı`],
  ],
  [
    'only a list of two as a change',
    { action: 'server_update', details: { name: ['a', 'b', 'c'], icon: null }, target_name: null },
    [`${WHO}, sunucu ayarlarını değiştirdi`, 'Simge kaldırıldı'],
  ],
  [
    'what it doesn’t know as it comes',
    { action: 'constructor' as AuditEntry['action'] },
    [`${WHO}: constructor · Asya`],
  ],
])('an entry tells %s', (_, facts, lines) => {
  // The facts are spread last, so a row can override any of these, even with null.
  const entry: AuditEntry = {
    id: '1',
    action: 'member_kick',
    actor: null,
    target_name: 'Asya',
    reason: null,
    created_at: '2026-01-31T09:05:00.000Z',
    details: null,
    ...facts,
  };
  const { container } = render(<AuditLogEntry entry={entry} />);
  // The whole list is compared, so a line too many fails as well as one too few.
  expect([...container.querySelectorAll('p')].map(({ textContent }) => textContent)).toEqual(lines);
});

test('older entries follow on request, and a late answer to other filters has no place', async () => {
  const { order, serverId, me } = await manage('general', P.VIEW_AUDIT_LOG);
  // Fifty renames fill the first page by themselves; what was logged during the set-up makes up
  // the older page.
  for (let n = 0; n < 50; n++) await order(`PATCH /api/servers/${serverId}`, { name: `Ad ${n}` });
  const count = () => document.querySelectorAll('.audit-entries > li').length;
  await click('button', 'Denetim kaydı');
  await vi.waitFor(() => expect(count()).toBe(50));
  await click('button', 'Daha eski kayıtlar');
  await vi.waitFor(() => expect(count()).toBeGreaterThan(50));
  // The second page is shorter than 50, so the button has to go.
  expect(screen.queryByRole('button', { name: 'Daha eski kayıtlar' })).toBeNull();

  // Holds back the answer for one filter, so that it arrives after another has been chosen.
  const late = await makeTrouble(me, {
    on: `GET /api/servers/${serverId}/audit-log?action=server_update`,
    hold: true,
  });
  await click('button', 'Eylem: Bütün eylemler');
  await click('menuitemradio', 'Sunucu ayarları');
  // The request has to be under way before the filter changes again, or there would be no late
  // answer to test.
  await late.met();
  await click('button', 'Eylem: Sunucu ayarları');
  await click('menuitemradio', 'Rol oluşturma');
  // The set-up left two role creations. The held answer would bring far more entries if it got
  // into this list.
  await vi.waitFor(() => expect(count()).toBe(2));
  await late.end();
  // The action filter is still on. Both apply together, and this user created none of the roles,
  // so nothing matches.
  await click('button', 'Kim yaptı: Herkes');
  await click('menuitemradio', me.user.display_name);
  await screen.findByText('Eşleşen kayıt yok');
});
