import { createContext } from 'react';
import type { Id, Role } from '../../../domain/records.ts';

/** What mentions in a text are looked up in. The message list provides it; elsewhere it is empty. */
export interface MarkdownLookups {
  roles: ReadonlyMap<Id, Role>;
  usernames: ReadonlySet<string>;
}

export const MarkdownContext = createContext<MarkdownLookups>({ roles: new Map(), usernames: new Set() });
