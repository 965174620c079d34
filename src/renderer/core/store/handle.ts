/** The one road by which server data changes: frames, and answers of requests as if they had come as frames. */
import type { GatewayFrame } from '../../../domain/frames.ts';
import { announceChanges, change, peek } from './client-store.ts';
import { effects } from './effects.ts';
import { byName } from './events/event-handlers.ts';
import { steps } from './events/index.ts';
import { addToRecordings } from './frame-recorder.ts';
import { forgetMoments } from './moments.ts';
import type { ClientState } from './types.ts';

type Effect = (data: unknown, before: ClientState) => void | (() => void);

const effectsByName = byName<Effect>(effects);

/** Applies a frame and tells views at once. */
export function handle(frame: GatewayFrame): void {
  receive(frame);
  announceChanges();
}

/** Applies a frame; views hear of it together with the frames that wait behind it. */
export function receive(frame: GatewayFrame): void {
  const { t, d } = frame;
  addToRecordings(frame);
  forgetMoments(frame);
  const after = effectsByName.get(t)?.(d, peek());
  const step = steps.get(t);
  if (step) change((state) => step(state, d));
  after?.();
}
