/** What several places tell of conversations. */
import type { DmChannel, Id } from '../../../domain/records.ts';
import { notesStore } from '../../core/people/index.ts';
import { ClientStore, dmDisplayName, valuesOf } from '../../core/store/index.ts';

/** Follows the names that I give to people. */
export const useDmName = (dm: Pick<DmChannel, 'name' | 'recipients'>): string =>
  notesStore(() => dmDisplayName(dm));

/** Whether anybody is in the conversation's call. */
export const useHasCall = (dmId: Id): boolean =>
  ClientStore(({ voiceStates }) =>
    valuesOf(voiceStates).some(({ server_id, channel_id }) => server_id === null && channel_id === dmId),
  );

/** Those without a message last. */
export const newestFirst = (dms: readonly DmChannel[]): DmChannel[] =>
  dms.toSorted((a, b) => {
    const [first, second] = [a.last_message_at ?? '', b.last_message_at ?? ''];
    return first < second ? 1 : first > second ? -1 : 0;
  });
