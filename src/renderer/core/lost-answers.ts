import { ApiError } from './api/index.ts';

/** Whether what was asked for may be done all the same: the server has refused nothing, but nobody knows its answer. */
export const isAnswerLost = (failure: unknown): boolean =>
  failure instanceof ApiError && ['network', 'unavailable', 'bad_response'].includes(failure.code);
