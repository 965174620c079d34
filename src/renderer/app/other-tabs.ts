import { apiConfig } from '../core/api/index.ts';
import { ClientStore } from '../core/store/index.ts';

/** Whoever signs out at a shared computer leaves no other tab open to the next person. Returns what ends it. */
export function signOutWithOtherTabs(): () => void {
  const onStorage = ({ oldValue, newValue }: StorageEvent) => {
    // A tab may have another account, which goes on.
    const isMySession = oldValue !== null && oldValue === apiConfig.token;
    if (isMySession && newValue === null) ClientStore.getState().signOut();
  };
  window.addEventListener('storage', onStorage);
  return () => window.removeEventListener('storage', onStorage);
}
