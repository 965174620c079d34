import { apiErrorText } from '../../core/api/index.ts';
import { toast } from '../../shell/kit/index.ts';

/** Handles a failed request: the server's reason, or what is given when it has none. */
export const toastApiError =
  (fallback: string) =>
  (error: unknown): void => {
    toast.error(apiErrorText(error, fallback));
  };
