/*
 * Warns during a call that the microphone isn't being heard, and offers a retry and the voice
 * settings. The issue is read from the voice session and turned into advice that depends on the
 * cause and on where the program runs. BannerPlace keeps the last warning in view while it slides
 * shut.
 */
import { MicOff } from 'lucide-react';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import {
  noCaptureReason,
  type VoiceSession,
  voiceFacade,
  voiceSessionStore,
} from '../../core/voice/index.ts';
import { Button } from '../kit/index.ts';
import { BannerPlace } from './Banner.tsx';
import { IS_MAC_UA } from './platform.ts';
import './titlebar.css';

type MicIssue = NonNullable<VoiceSession['micIssue']>;

/** The others don't hear me, because the microphone can't be opened. */
export function MicIssueBanner() {
  const issue = voiceSessionStore(({ status, canSpeak, afk, micIssue }) =>
    status === 'connected' && canSpeak && !afk ? micIssue : null,
  );
  // Reads the store at the click, so the banner needn't render again when it changes. Both the
  // text and the last button use it.
  const openSettings = () => uiStore.getState().openSettings('voice');
  return (
    <BannerPlace>
      {issue && (
        <div role="alert" className="window-banner danger">
          <button type="button" className="text" onClick={openSettings}>
            <span className="disc">
              <MicOff size={16} aria-hidden />
            </span>
            <span>
              <strong>{translate('Sesini alamıyoruz')}</strong> · {micIssueText(issue)}
            </span>
          </button>
          <Button variant="secondary" size="sm" onClick={() => voiceFacade.retryMic()}>
            {translate('Tekrar dene')}
          </Button>
          <Button variant="ghost" size="sm" onClick={openSettings}>
            {translate('Ses ayarları')}
          </Button>
        </div>
      )}
    </BannerPlace>
  );
}

/** What happened, and what to do. */
function micIssueText(issue: MicIssue): string {
  // A reason found here goes before the recorded issue, and its text is shown as it is.
  const refusal = noCaptureReason();
  if (refusal) return refusal;
  switch (issue) {
    // The way to grant the permission depends on the surroundings, so this case has three texts;
    // each path returns and none falls through to the next case.
    case 'denied':
      // Without the bridge the program is a page in a browser, where the permission sits at the
      // address bar and not in the system's settings.
      if (!window.korva) {
        return translate('Mikrofon izni kapalı: adres çubuğundaki simgeden bu sayfaya izin ver.');
      }
      // A desktop program on anything but a Mac gets the directions for Windows.
      return IS_MAC_UA
        ? translate(
            'Mikrofon izni kapalı: Sistem Ayarları > Gizlilik ve Güvenlik > Mikrofon bölümünden KORVA’ya izin ver.',
          )
        : translate(
            'Mikrofon izni kapalı: Windows Ayarları > Gizlilik ve güvenlik > Mikrofon bölümünden masaüstü uygulamalarına izin ver.',
          );
    case 'missing':
      return translate('Mikrofon bulunamadı. Bir mikrofon tak ya da ses ayarlarından seç.');
    case 'busy':
      return translate('Mikrofonu başka bir uygulama kullanıyor olabilir. Onu kapatıp tekrar dene.');
    // Catches the remaining kinds of issue, so that one added later still gets a usable text.
    default:
      return translate('Mikrofon açılamadı. Ses ayarlarından başka bir mikrofon seçip tekrar dene.');
  }
}
