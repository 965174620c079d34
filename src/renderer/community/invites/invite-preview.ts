import type { InvitePreview } from '../../../domain/records.ts';
import { ApiError, restApi } from '../../core/api/index.ts';
import { answerCache } from '../../core/caches/index.ts';
import { translate } from '../../core/translate.ts';

type PreviewResult = { status: 'ok'; preview: InvitePreview } | { status: 'invalid'; message: string };

const INVITE_PREVIEW_TTL_MS = 60_000;

const previews = answerCache((code) => restApi.invitePreview(code), {
  maxAge: INVITE_PREVIEW_TTL_MS,
  // When nobody has answered, the next one to ask may have more luck.
  failureAge: (error) => (statusOf(error) ? INVITE_PREVIEW_TTL_MS : 0),
});

/** What the code leads to, as far as it's known. */
export function useInvitePreview(code: string): PreviewResult | { status: 'loading' } {
  const { answer, error } = previews.useAnswer(code);
  if (error !== undefined) return invalid(error);
  return answer ? { status: 'ok', preview: answer } : { status: 'loading' };
}

const invalid = (error: unknown): PreviewResult => ({
  status: 'invalid',
  message:
    statusOf(error) === 404
      ? translate('Davet geçersiz ya da süresi dolmuş')
      : translate('Davet yüklenemedi'),
});

const statusOf = (error: unknown): number => (error instanceof ApiError ? error.status : 0);
