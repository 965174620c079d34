/*
 * Draws the session's latest measurements as rows of label and value, with advice on top while
 * netWarn is set and a note below while RED is on. The values pass through unit or percent, which
 * turn null into a dash, so that what wasn't measured can't be mistaken for 0. Nothing is measured
 * here; the rows change when the store does.
 */
import type { ReactNode } from 'react';
import { translate } from '../../core/translate.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';

/** How the connection was when it was last measured. */
export function ConnectionStatsTooltip() {
  // Stats and warning are selected one by one, so that other changes of the session, such as
  // muting, don't draw this again.
  const stats = voiceSessionStore((session) => session.stats);
  const netWarn = voiceSessionStore((session) => session.netWarn);
  return (
    <span className="connection-stats">
      {netWarn && (
        <small className="text-warn">
          {netWarn === 'up'
            ? translate('Sesin diğerlerine düzensiz gidiyor; seni gecikmeli duyabilirler.')
            : translate('Diğerlerinin sesi sana düzensiz geliyor; gecikmeli duyabilirsin.')}{' '}
          {translate('Kablolu bağlantı ya da internetini kullanan programları durdurmak yardımcı olur.')}
        </small>
      )}
      <Row label={translate('Gecikme')}>{unit(stats.rtt, 'ms')}</Row>
      <Row label={translate('Giden paket kaybı')}>{percent(stats.loss)}</Row>
      <Row label={translate('Tahminle doldurulan ses')}>{percent(stats.concealed)}</Row>
      <Row label={translate('Giden ses jitter’ı')}>{unit(stats.sendJitter, 'ms')}</Row>
      <Row label={translate('Gelen ses jitter’ı')}>{unit(stats.jitter, 'ms')}</Row>
      <Row label={translate('Ses tamponu beklemesi')}>{unit(stats.bufferDelay, 'ms')}</Row>
      <small>
        {translate(
          'İlgili yönde ses akışı yokken jitter ölçülmez (—). Tampon değeri gerçek beklemedir; toplam gecikme değildir.',
        )}
      </small>
      <Row label={translate('Uygulanan ses hedefi')}>{unit(stats.codecTarget, 'kbps')}</Row>
      <Row label={translate('Ses verisi (RTP)')}>{unit(stats.bitrate, 'kbps')}</Row>
      {stats.red && (
        <small>
          {translate(
            'RED kayıp koruması ek veri gönderir; RTP hızı ses hedefini aşabilir. Ağ başlıkları bu ölçüme dahil değildir.',
          )}
        </small>
      )}
    </span>
  );
}

const Row = ({ label, children }: { label: string; children: ReactNode }) => (
  <span className="row">
    <span>{label}</span>
    {children}
  </span>
);

const UNKNOWN = '—';
/**
 * Only null is unknown: 0 reads “0 ms”, and 42 reads “42 ms”.
 */
const unit = (value: number | null, name: string) => (value === null ? UNKNOWN : `${value} ${name}`);
/**
 * Expects a value that is already in percent, not a fraction: 2.34 gives “%2.3”, and 0.04 gives
 * “%0.0”. The sign is part of the translated text, so each language can put it where it belongs.
 */
const percent = (value: number | null) =>
  value === null ? UNKNOWN : translate('%{n}', { n: value.toFixed(1) });
