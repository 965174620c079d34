import { type SyntheticEvent, useRef, useState } from 'react';
import { apiErrorText } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from './toast.tsx';

/** Shows why something failed, at its field. Gets nothing when the next attempt begins. */
export type ShowError = (text: string | undefined, failure?: unknown) => void;

/**
 * For whatever a form or a button asks of the server: it is sent once, and a failure is told. What was typed stays.
 *
 *     const [error, setError] = useState<string>();
 *     const { isBusy, submit } = useSubmit(save, translate('Kaydedilemedi.'), setError);
 *     <form onSubmit={submit}>
 *
 * The text is for a failure that doesn't say why. Without `onError` a toast tells it.
 */
export function useSubmit(work: () => unknown, errorText?: string, onError?: ShowError) {
  const { isBusy, run } = useAction(work, errorText, onError);
  const submit = (event?: SyntheticEvent) => {
    event?.preventDefault();
    void run();
  };
  return { isBusy, submit };
}

/** For one of several choices, as `useSubmit` is for a form: `run` takes along which one. */
export function useAction<Choice extends unknown[]>(
  work: (...choice: Choice) => unknown,
  errorText = translate('İşlem yapılamadı.'),
  onError: ShowError = toastError,
) {
  const [isBusy, setBusy] = useState(false);
  // The second of two quick presses comes before the state has changed.
  const isRunning = useRef(false);

  const run = async (...choice: Choice) => {
    if (isRunning.current) return;
    isRunning.current = true;
    setBusy(true);
    onError(undefined);
    try {
      await work(...choice);
    } catch (failure) {
      onError(apiErrorText(failure, errorText), failure);
    }
    isRunning.current = false;
    setBusy(false);
  };
  return { isBusy, run };
}

const toastError: ShowError = (text) => text && toast.error(text);
