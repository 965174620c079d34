export { dropPending, outboxStore } from './outbox-store.ts';
export { queueMessage, retryQueued } from './send-queue.ts';
export { pendingRows } from './server-copies.ts';
