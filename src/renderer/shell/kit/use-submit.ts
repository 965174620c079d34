import { type SyntheticEvent, useRef, useState } from 'react';
import { apiErrorText } from '../../core/api/index.ts';
import { toast } from './toast.tsx';

/** Shows why something failed, in the form itself. Gets nothing when the next attempt begins. */
export type ShowError = (text: string | undefined, failure?: unknown) => void;

/**
 * For whatever a form or a button asks of the server: one thing at a time, and a failure is told. What was typed
 * stays. Without `onError` a toast tells it.
 *
 *     const [error, setError] = useState<string>();
 *     const { isBusy, submit } = useSubmit(setError);
 *     <form onSubmit={submit(save, translate('Kaydedilemedi.'))}>
 *
 * `submit` takes the work, and the text for a failure that doesn't say why.
 */
export function useSubmit(onError: ShowError = toastError) {
  const [isBusy, setBusy] = useState(false);
  // The second of two quick presses comes before the state has changed.
  const isRunning = useRef(false);

  const run = async (work: () => unknown, errorText: string) => {
    if (isRunning.current) return;
    isRunning.current = true;
    setBusy(true);
    onError(undefined);
    try {
      await work();
    } catch (failure) {
      onError(apiErrorText(failure, errorText), failure);
    }
    isRunning.current = false;
    setBusy(false);
  };
  const submit = (work: () => unknown, errorText: string) => (event?: SyntheticEvent) => {
    event?.preventDefault();
    void run(work, errorText);
  };
  return { isBusy, submit };
}

const toastError: ShowError = (text) => text && toast.error(text);
