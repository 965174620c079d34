import http from 'node:http';
import type { AddressInfo } from 'node:net';
import { gzipSync } from 'node:zlib';
import sharp from 'sharp';
import { afterAll, expect, test } from 'vitest';
import { startServer } from '../testing.ts';
import { copyPicture, linkCard, musicCard } from './link-cards.ts';
import { fetchPublicPage, isPublicAddress, NoPage } from './public-pages.ts';

const korva = await startServer();
const can = await korva.person('can');

test.each([
  'http://127.0.0.1/',
  'http://localhost/',
  'http://2130706433/',
  'http://0x7f.1/',
  'http://[::1]/',
  'http://[::ffff:10.0.0.1]/',
  'http://169.254.169.254/latest/meta-data',
  'http://192.168.1.1/',
  'http://ben:sifre@8.8.8.8/',
  'file:///etc/passwd',
  'ftp://8.8.8.8/',
  'bir adres değil',
])('no card for %s', async (address) => {
  expect(await can.status(`GET /api/embeds?url=${encodeURIComponent(address)}`)).toBe(404);
  await expect(fetchPublicPage(address)).rejects.toThrow(NoPage);
});

test.each([
  ['8.8.8.8', true],
  ['172.15.0.1', true],
  ['172.31.255.255', false],
  ['100.64.0.1', false],
  ['0.0.0.0', false],
  ['255.255.255.255', false],
  ['2606:4700::1', true],
  ['fe80::1', false],
  ['fd00::1', false],
  ['64:ff9b::a00:1', false],
  ['2002:a00:1::', false],
  ['::ffff:8.8.8.8', false],
])('%s is public: %s', (address, expected) => expect(isPublicAddress(address)).toBe(expected));

test('every address on the way to a page is checked, and a page ends somewhere', async () => {
  const frame = (background: string) =>
    sharp({ create: { width: 8, height: 8, channels: 3, background } })
      .png()
      .toBuffer();
  const cat = await sharp([await frame('teal'), await frame('red')], { join: { animated: true } })
    .gif()
    .toBuffer();
  const web = http.createServer((request, response) => {
    const places: Record<string, string> = {
      '/away': 'http://127.0.0.2:1/',
      '/round': '/round',
      '/near': '/page',
    };
    const location = places[request.url!];
    if (location) return response.writeHead(302, { location }).end();
    if (request.url === '/cat.gif') return response.writeHead(200, { 'content-type': 'image/gif' }).end(cat);
    response.writeHead(200, { 'content-type': 'text/html', 'content-encoding': 'gzip' });
    response.end(gzipSync(`<title>Uzun</title>${'x'.repeat(request.url === '/long' ? 5_000_000 : 10)}`));
  });
  await new Promise<void>((resolve) => web.listen(0, '127.0.0.1', resolve));
  afterAll(() => web.close());
  const base = `http://127.0.0.1:${(web.address() as AddressInfo).port}`;
  const fetchHere = (path: string) => fetchPublicPage(base + path, (address) => address === '127.0.0.1');
  expect(await fetchHere('/near')).toMatchObject({ url: `${base}/page`, type: 'text/html' });
  expect((await fetchHere('/long')).text).toHaveLength(512 * 1024);
  await expect(fetchHere('/away')).rejects.toThrow('not public');
  await expect(fetchHere('/round')).rejects.toThrow('too many redirects');

  const copy = await copyPicture(can.id, `${base}/cat.gif`, (address) => address === '127.0.0.1');
  expect(await sharp(copy).metadata()).toMatchObject({ format: 'webp', pages: 2 });
  expect(await copyPicture(can.id, `${base}/cat.gif`)).toBeUndefined();
});

const page = (url: string, text: string, type = 'text/html') => ({ url, type, text });

test('a card tells what the page says of itself, and nothing that could do harm', () => {
  const text = `<head><title>Yedek</title><meta property="og:title" content="Çay &amp; simit &#x1F375;">
    <meta content='Kısa   özet' name=description><meta property="og:image" content="/resim.png">
    <meta name="theme-color" content="red;background:url(x)"></head>`;
  expect(linkCard(page('https://www.ornek.com/yazi/1', text))).toEqual({
    kind: 'link',
    url: 'https://www.ornek.com/yazi/1',
    site_name: 'ornek.com',
    title: 'Çay & simit 🍵',
    description: 'Kısa özet',
    image: 'https://www.ornek.com/resim.png',
  });
  expect(
    linkCard(page('https://ornek.com', '<meta property="og:image" content="javascript:alert(1)">')),
  ).toBeUndefined();
  expect(linkCard(page('https://ornek.com/a.png', '', 'image/png'))).toMatchObject({ kind: 'image' });
  const video = linkCard(page('https://youtu.be/dQw4w9WgXcQ?t=1m5s', '<title>Klip</title>'));
  expect(video).toMatchObject({
    kind: 'video',
    provider: 'youtube',
    video_id: 'dQw4w9WgXcQ',
    video_start: 65,
  });
  const song = page('https://open.spotify.com/intl-tr/track/1', '<meta property="og:title" content="Şarkı">');
  expect(musicCard(song)).toMatchObject({ kind: 'track', title: 'Şarkı', image: null });
});
