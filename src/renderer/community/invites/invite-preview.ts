import { useEffect, useState } from 'react';
import type { InvitePreview } from '../../../domain/records.ts';
import { ApiError, restApi } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';

export type PreviewResult = { status: 'ok'; preview: InvitePreview } | { status: 'invalid'; message: string };

const INVITE_PREVIEW_TTL_MS = 60_000;

/** The answers of the last minute, by code; a running request serves everybody who asks meanwhile. */
const invitePreviewCache = new Map<string, { result: Promise<PreviewResult>; askedAt: number }>();

export function loadInvitePreview(code: string): Promise<PreviewResult> {
  const known = invitePreviewCache.get(code);
  if (known && Date.now() - known.askedAt <= INVITE_PREVIEW_TTL_MS) return known.result;
  const entry = { result: ask(code), askedAt: Date.now() };
  invitePreviewCache.set(code, entry);
  return entry.result;
}

async function ask(code: string): Promise<PreviewResult> {
  try {
    return { status: 'ok', preview: await restApi.invitePreview(code) };
  } catch (error) {
    const status = error instanceof ApiError ? error.status : 0;
    // Nobody has answered: the next one to ask may have more luck.
    if (status === 0) invitePreviewCache.delete(code);
    const message =
      status === 404 ? translate('Davet geçersiz ya da süresi dolmuş') : translate('Davet yüklenemedi');
    return { status: 'invalid', message };
  }
}

/** What the code leads to, as far as it's known. */
export function useInvitePreview(code: string): PreviewResult | { status: 'loading' } {
  const [known, setKnown] = useState<{ code: string; result: PreviewResult }>();
  useEffect(() => {
    let isWanted = true;
    void loadInvitePreview(code).then((result) => isWanted && setKnown({ code, result }));
    return () => {
      isWanted = false;
    };
  }, [code]);
  return known?.code === code ? known.result : { status: 'loading' };
}
