/*
 * Runs the achievement routes against a started server, from earning a badge to showing it. The
 * tests share one server and its people and build on each other in order: the first earns
 * butterfly_1 and host_1, the second puts them on show, and the third relies on their being
 * earned. Run alone, the later ones would lack those badges.
 */
import { expect, test, vi } from 'vitest';
import type { AchievementItem, AchievementList } from '../../domain/records.ts';
import { startServer } from '../testing.ts';
import { families } from './achievement-list.ts';

const korva = await startServer();
const ayse = await korva.person('ayse');
const can = await korva.person('can');
/**
 * The collection is ayse's in every case; the argument is who looks at it.
 */
const list = (person = ayse) => person.ask<AchievementList>(`GET /api/users/${ayse.id}/achievements`);
const pending = async () =>
  (await ayse.ask<AchievementItem[]>('GET /api/me/achievements/pending')).map((item) => item.id);

test('three friends earn a badge, which is announced until it is acknowledged', async () => {
  const line = await ayse.connect();
  for (const name of ['derya', 'efe', 'fatma']) {
    expect(await pending()).toEqual([]);
    const friend = await korva.person(name);
    await friend.ask('POST /api/friends', { username: 'ayse' });
    await ayse.ask(`POST /api/friends/${friend.id}/accept`);
  }
  // The community that she owns has five people by now, too.
  const news = ['butterfly_1', 'host_1'];
  // Asking twice shows that reading does not acknowledge. Both badges are found in one go, hence
  // the single event below.
  expect([await pending(), await pending()]).toEqual([news, news]);
  const told = (await line.events()).filter(({ t }) => t === 'achievement_update');
  expect(told).toEqual([{ t: 'achievement_update', d: { user_id: ayse.id } }]);
  await ayse.ask('POST /api/me/achievements/ack', { ids: news });
  expect(await pending()).toEqual([]);
});

test('others see what was earned and shown, not how far the rest is', async () => {
  // host_1 comes first here but later in the list of families, so the answer must keep the chosen
  // order.
  await ayse.ask('PUT /api/me/achievements/showcase', { ids: ['host_1', 'butterfly_1'] });
  await expect(ayse.ask('PUT /api/me/achievements/showcase', { ids: ['voice_1'] })).rejects.toThrow('400');
  const [own, seen] = [await list(), await list(can)];
  // 25 is 10 for butterfly_1 and 15 for host_1.
  expect(seen).toMatchObject({
    showcase: ['host_1', 'butterfly_1'],
    unlocked: 2,
    points: 25,
    total: own.items.length,
  });
  const progress = ({ items }: AchievementList) => items.find((item) => item.id === 'butterfly_2')!.progress;
  expect([progress(own), progress(seen)]).toEqual([3, 0]);
  expect(JSON.stringify(own)).not.toContain('night_owl');
});

test('what is earned already is not measured again', async () => {
  await ayse.ask('POST /api/me/achievements/ack', { ids: await pending() });
  const measured = new Set<string>();
  for (const family of families) {
    // The real function is taken before the spy replaces it, or the mock would call itself.
    const { measure } = family;
    vi.spyOn(family, 'measure').mockImplementation((...of) => {
      measured.add(family.family);
      return measure(...of);
    });
  }
  expect(await pending()).toEqual([]);
  await list();
  // butterfly still has two open tiers, while the only tier of host is earned.
  expect([measured.has('butterfly'), measured.has('host')]).toEqual([true, false]);
});
