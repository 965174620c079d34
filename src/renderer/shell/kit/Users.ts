import { createLucideIcon } from 'lucide-react';

/** People together, drawn like Lucide's single ones; its own glyph for them no longer is. */
export const Users = createLucideIcon({
  name: 'users',
  size: 24,
  node: [
    ['path', { d: 'M16 21v-2a4 4 0 0 0-4-4H6a4 4 0 0 0-4 4v2', key: 'shoulders' }],
    ['path', { d: 'M16 3.128a4 4 0 0 1 0 7.744', key: 'head-behind' }],
    ['path', { d: 'M22 21v-2a4 4 0 0 0-3-3.87', key: 'shoulder-behind' }],
    ['circle', { cx: '9', cy: '7', r: '4', key: 'head' }],
  ],
});
