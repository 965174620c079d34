/*
 * Checks how a bot's description is split into a tagline that ends in a full stop and its
 * commands, without repeats, in order.
 */
import { expect, test } from 'vitest';
import { parseBotDescription } from './bot-description.ts';

test.each([
  ['Çalar. Yöneticiler: !çal, !dur', 'Çalar.', ['!çal', '!dur']],
  ['Müzik çalar · Herkes !çal !çal', 'Müzik çalar.', ['!çal']],
  ['!YARDIM-2 ve !yardım', '.', ['!YARDIM-2', '!yardım']],
  ['Merhaba! 3 dilde selam verir!1', 'Merhaba! 3 dilde selam verir!1.', []],
])('“%s”', (text, tagline, commands) => expect(parseBotDescription(text)).toEqual({ tagline, commands }));
