/*
 * Sends my votes and the ending of a poll, and puts the outcome into the store as a `poll_update`.
 * A vote is shown before the server has answered, while an ending waits for the poll that the
 * server returns.
 */
import type { Id, Message, Poll } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { changeAtOnce } from '../../core/own-changes.ts';
import { ClientStore, myChoices, withMyVote } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { toastApiError } from '../shared/toast-api-error.ts';

type Place = Pick<Message, 'id' | 'channel_id'>;

/** `choices` are all of mine, ascending; none takes my vote back. */
export async function vote(message: Place & { poll: Poll }, choices: number[]): Promise<void> {
  const { id } = message;
  const userId = ClientStore.getState().me?.id;
  if (!userId) return;
  await changeAtOnce({
    subject: `vote ${id}`,
    before: myChoices(message.poll),
    value: choices,
    // `mine` is passed in rather than taken from `choices`, so the earlier choices can be shown
    // again the same way after a refusal.
    show: (mine) => showVote(message, userId, mine),
    send: (mine) => restApi.vote(id, mine),
  }).catch(toastApiError(translate('Oy verilemedi.')));
}

/** As if the server had told of it. */
function showVote({ id, channel_id }: Place, user_id: Id, choices: number[]): void {
  const { messages, handle } = ClientStore.getState();
  // Looked up afresh, since others may have voted after `message` was rendered and their votes
  // would be lost.
  const before = messages[channel_id]?.items.find((message) => message.id === id)?.poll;
  if (!before) return;
  const poll = withMyVote(before, myChoices(before), choices);
  handle({ t: 'poll_update', d: { channel_id, message_id: id, poll, user_id, choices } });
}

/**
 * A refusal is left to the caller; unlike `vote`, it shows no toast.
 */
export async function endPoll({ id, channel_id }: Place): Promise<void> {
  const poll = await restApi.endPoll(id);
  ClientStore.getState().handle({
    t: 'poll_update',
    d: { channel_id, message_id: id, poll, user_id: null, choices: null },
  });
}
