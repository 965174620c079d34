import { translate } from '../../core/translate.ts';
import { noCaptureReason } from '../../core/voice/index.ts';

/** What a failure says, for the log. */
export const messageOf = (error: unknown): string => (error instanceof Error ? error.message : String(error));

/** The room's server answers, but sound and picture don't reach it: they go another way, which many networks close. */
export const blockedText = (): string =>
  translate(
    'Ağın ya da sunucunun güvenlik duvarı sesi (UDP) geçirmiyor. Başka bir ağda, örneğin telefonunun internetiyle dene.',
  );

/** What to do about a failure. Browsers and libraries speak of it to programmers, in English. */
export function adviceOn(error: unknown): string {
  const refusal = noCaptureReason();
  if (refusal) return refusal;
  switch (error instanceof Error ? error.name : '') {
    case 'NotAllowedError':
      return window.korva
        ? translate('Sistem ayarlarından KORVA’ya izin ver.')
        : translate('Adres çubuğundaki simgeden bu sayfaya izin ver.');
    case 'NotReadableError':
      return translate('Başka bir uygulama kullanıyor olabilir; onu kapatıp tekrar dene.');
    default:
      return translate('Biraz sonra tekrar dene.');
  }
}
