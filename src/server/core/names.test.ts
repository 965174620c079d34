import { expect, test } from 'vitest';
import { cleanName } from './names.ts';

test.each([
  ['\u200b', ''],
  ['\u3164', ''],
  [' \u00ad\u2800\ufe0f ', ''],
  ['\u202enimda', 'nimda'],
  ['Ay\u0007şe\n  Can', 'Ay şe Can'],
  ['👩‍🚀', '👩‍🚀'],
  ['❤️', '❤️'],
  ['می‌خواهم', 'می‌خواهم'],
])('%j is called %j', (typed, name) => expect(cleanName(typed)).toBe(name));
