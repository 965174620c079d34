/*
 * Checks that cleanName drops unseen signs from Latin names but keeps those that emojis and
 * Persian words need.
 */
import { expect, test } from 'vitest';
import { cleanName } from './names.ts';

// Of q's hundred marks four stay, as only those behind four others go.
test.each([
  ['\u200b', ''],
  ['\u3164', ''],
  [' \u00ad\u2800\ufe0f ', ''],
  ['\u202enimda', 'nimda'],
  ['Ay\u0007şe\n  Can', 'Ay şe Can'],
  ['A\u200dy\u034fşe1\u200d\u200b\u200d', 'Ayşe1'],
  ['Ays\u0327e', 'Ayşe'],
  [`q${'\u0323'.repeat(100)}`, `q${'\u0323'.repeat(4)}`],
  ['1️⃣ 🏴󠁧󠁢󠁳󠁣󠁴󠁿', '1️⃣ 🏴󠁧󠁢󠁳󠁣󠁴󠁿'],
  ['👩‍🚀', '👩‍🚀'],
  ['❤️', '❤️'],
  ['می‌خواهم', 'می‌خواهم'],
])('%j is called %j', (typed, name) => expect(cleanName(typed)).toBe(name));
