import { createContext } from 'react';
import type { MarkdownLookups } from '../contract.ts';

export const MarkdownContext = createContext<MarkdownLookups>({ roles: new Map(), usernames: new Set() });
