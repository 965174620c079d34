/*
 * Shows where an update of the desktop program stands: a line of text while it installs, a button
 * when the reader has to act, and otherwise nothing. The status comes from the host through
 * useHostValue, which gets a starting value, a question and a subscription. A click merely asks
 * the host to install; what is shown changes when the host reports a new status.
 */
import { Download, RefreshCw } from 'lucide-react';
import type { KorvaBridge, UpdateStatus } from '../../../bridge/korva.ts';
import { translate } from '../../core/translate.ts';
import { Spinner, Tooltip } from '../kit/index.ts';
import { IS_MAC_UA } from './platform.ts';
import { useHostValue } from './use-host-value.ts';

/** Tells of a new version of the program; a click gets it. */
export function UpdateButton() {
  const status = useUpdateStatus();
  if (status.state === 'installing') {
    return (
      <p role="status" className="installing">
        <Spinner size={14} />
        {translate('KORVA {version} kuruluyor…', { version: status.version })}
      </p>
    );
  }
  // Besides hiding the button, this narrows the type to the two states that carry a version, which
  // offerText needs.
  if (status.state !== 'ready' && status.state !== 'manual') return null;
  const label = offerText(status);
  const Glyph = status.state === 'ready' ? RefreshCw : Download;
  return (
    <Tooltip label={label} side="bottom">
      <button type="button" className="tool" aria-label={label} onClick={() => window.korva?.installUpdate()}>
        <Glyph size={16} aria-hidden />
        <i />
      </button>
    </Tooltip>
  );
}

/**
 * 'ready' needs no more than a restart. 'manual' means that it couldn't install itself, and the
 * steps then differ between a Mac and other systems.
 */
function offerText({ state, version }: { state: 'ready' | 'manual'; version: string }): string {
  if (state === 'ready') return translate('KORVA {version} hazır · Şimdi yeniden başlat', { version });
  return IS_MAC_UA
    ? translate(
        "KORVA {version} çıktı · İndirme sayfasını aç. Kendiliğinden kurulamadı: yeni sürümü Uygulamalar'a sürükle.",
        { version },
      )
    : translate('KORVA {version} kendiliğinden kurulamadı · Kurulum dosyasını indirip çalıştır', { version });
}

/**
 * This and the two functions below stand outside the hook, so that each render passes the same
 * object and the same functions.
 */
const IDLE: UpdateStatus = { state: 'idle' };
const askStatus = (korva: KorvaBridge) => korva.updateStatus();
const followStatus = (korva: KorvaBridge, listener: (status: UpdateStatus) => void) =>
  korva.onUpdateStatus(listener);

/**
 * Begins with IDLE, for which UpdateButton shows nothing.
 */
export const useUpdateStatus = (): UpdateStatus => useHostValue(IDLE, askStatus, followStatus);
