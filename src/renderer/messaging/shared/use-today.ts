import { useSyncExternalStore } from 'react';
import { tickerFor } from '../../core/now.ts';
import { startOfDay } from '../../core/tokens/index.ts';

const clock = tickerFor(60_000);
const today = () => startOfDay(clock.now());

/** Changes at midnight, when "Bugün" has to become "Dün". */
export const useToday = (): number => useSyncExternalStore(clock.subscribe, today);
