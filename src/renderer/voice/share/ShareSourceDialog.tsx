/*
 * Lets the user pick a source and settings, then starts a share or moves the running one to that
 * source. The offer of sources and sound support comes from useShareOffer, the settings from
 * SharePicker, and the selection lives here. Submitting waits for the answer about sound, stores
 * the changed settings, and calls startShare or switchShareSource. Those return false when the
 * dialog should stay open, while a thrown failure goes to `tell`, which fetches the sources anew
 * to explain it.
 */
import { SlidersHorizontal } from 'lucide-react';
import { useState } from 'react';
import { apiErrorText } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { type ShareInfo, voiceFacade, voiceSessionStore } from '../../core/voice/index.ts';
import { Button, IconButton, Modal, toast, useSubmit } from '../../shell/kit/index.ts';
import { adviceOn } from '../engine/message-of.ts';
import { saveSharePrefs, type SharePrefs } from '../share-settings.ts';
import { shareSummary } from './share-texts.ts';
import type { ShareDialogProps } from './SharePicker.tsx';
import { ShareQualityPanel } from './ShareQualityPanel.tsx';
import { ShareSources } from './ShareSources.tsx';
import { useShareOffer } from './use-share-offer.ts';
import { useWhileOpen } from './use-while-open.ts';
import './share-picker.css';

interface ShareSourceDialogProps extends ShareDialogProps {
  /** Gives the running share another source, instead of starting one. */
  isSwitch: boolean;
}

/** Chooses a window or screen. In a browser tab the browser asks for it, when the share starts. */
export function ShareSourceDialog(props: ShareSourceDialogProps) {
  const { open, onClose, prefs, chosen, onChange, isSwitch } = props;
  const isDesktop = window.korva !== undefined;
  const sharing = voiceSessionStore((session) => session.sharing);
  // Before that there is nowhere to send it to.
  const isWaiting = voiceSessionStore(({ status }) => !isSwitch && status !== 'connected');
  // `audioSupported` is what is known at this render, for display; `whenAudioSupported` is awaited
  // on submit, when the answer must be final.
  const { sources, askSources, audioSupported, whenAudioSupported } = useShareOffer();
  // May still hold the id of a source that has left the list. The button therefore depends on
  // `source`, looked up below, and not on this id.
  const [selected, setSelected] = useState<string>();
  const [showSettings, setShowSettings] = useState(false);
  const close = useWhileOpen(onClose);
  const audio = prefs.audio && audioSupported;

  const failed = isSwitch ? translate('Kaynak değiştirilemedi') : translate('Yayın başlatılamadı');
  // Asks for the sources before it words the message. With 'window:1:0' selected and just
  // 'window:2:0' left, the window is gone and the user is told to pick another. An empty list
  // proves nothing about the selection, so the error's own text is used then.
  const tell = async (failure: unknown) => {
    const left = await askSources();
    const isGone = left.length > 0 && !left.some(({ id }) => id === selected);
    toast.error(failed, {
      description: isGone
        ? translate('Seçtiğin pencere ya da ekran artık yok. Başka birini seç.')
        : apiErrorText(failure, adviceOn(failure)),
    });
  };
  const { isBusy, submit } = useSubmit(
    async () => {
      // Repeats part of the button's conditions, because a double click on a tile submits without
      // going through the button.
      if (isWaiting || (isDesktop && !selected)) return;
      // After a quick double click the answer may be on its way.
      const request = { ...prefs, sourceId: selected, audio: prefs.audio && (await whenAudioSupported) };
      saveSharePrefs(chosen);
      // False is no failure: no message is added here, the dialog stays open and the list is
      // refreshed.
      const isDone = isSwitch ? await switchShareSource(request) : await startShare(request);
      if (isDone) close();
      else void askSources();
    },
    undefined,
    (_, failure) => failure !== undefined && void tell(failure),
  );

  const source = sources?.find(({ id }) => id === selected);
  // Choosing the live source again counts as a change only if sound or quality differ. The button
  // heeds this on the desktop alone, since in a browser the source isn't known beforehand.
  const isUnchanged =
    isSwitch && selected === sharing?.source && audio === sharing?.audio && !hasNewQuality(prefs, sharing);
  // On the desktop the settings wait behind a button, to leave room for the sources. In a browser
  // there are no tiles, so the settings are shown from the start.
  return (
    <Modal
      open={open}
      onClose={onClose}
      width={isDesktop ? 900 : 560}
      title={isSwitch ? translate('Yayın kaynağını değiştir') : translate('Ekranını yayınla')}
      description={isSwitch && translate('Yayın kesilmez; izleyenler yeni kaynağı hemen görür.')}
      footer={
        <>
          <div className="share-summary">
            <strong>
              {isDesktop
                ? (source?.name ?? translate('Bir kaynak seç'))
                : translate('Tarayıcı seçicisi açılacak')}
            </strong>
            <small>{shareSummary({ ...prefs, audio })}</small>
          </div>
          {isDesktop && (
            <IconButton
              label={translate('Kalite ve ses ayarları')}
              tip={showSettings && translate('Ayarları gizle')}
              active={showSettings}
              className="self-center"
              onClick={() => setShowSettings(!showSettings)}
            >
              <SlidersHorizontal size={18} aria-hidden />
            </IconButton>
          )}
          <Button variant="ghost" onClick={onClose}>
            {translate('Vazgeç')}
          </Button>
          <Button
            // On the desktop a source comes first.
            data-autofocus={!isDesktop || undefined}
            busy={isBusy && (isSwitch ? translate('Değiştiriliyor…') : translate('Başlatılıyor…'))}
            disabled={isWaiting || (isDesktop && (!source || isUnchanged))}
            onClick={submit}
          >
            {isSwitch ? translate('Kaynağı değiştir') : translate('Yayına başla')}
          </Button>
        </>
      }
    >
      {isDesktop && (
        <ShareSources
          sources={sources}
          selected={selected}
          live={isSwitch ? sharing?.source : undefined}
          isLow={showSettings}
          onSelect={setSelected}
          onChoose={submit}
        />
      )}
      {(showSettings || !isDesktop) && (
        <ShareQualityPanel prefs={prefs} update={onChange} audioSupported={audioSupported} />
      )}
    </Modal>
  );
}

/**
 * `sourceId` is undefined in a browser tab, where nothing is selected here.
 */
type Chosen = SharePrefs & { sourceId: string | undefined };

/** False when nothing is shared then: the browser's picker was closed, or the engine has said why. */
async function startShare(request: Chosen): Promise<boolean> {
  // The call can resolve without a share having begun, so the store decides.
  await voiceFacade.startShare(request);
  return voiceSessionStore.getState().sharing !== null;
}

/** False when the old source goes on; why, the engine has said. */
async function switchShareSource(chosen: Chosen): Promise<boolean> {
  const { sourceId, audio, preset, mode, layers } = chosen;
  // The source goes first: if it can't be switched, the quality of the old one stays untouched.
  if (!(await voiceFacade.switchShare({ sourceId, audio }))) return false;
  // Read after the switch, so that the comparison and the sound value come from the share as it is
  // now. Passing its own `audio` back keeps the quality update from altering the sound.
  const { sharing } = voiceSessionStore.getState();
  if (sharing && hasNewQuality({ preset, mode, layers }, sharing)) {
    await voiceFacade.updateShare({ preset, mode, layers, audio: sharing.audio });
  }
  return true;
}

/**
 * With no share, `live?.preset` is undefined and differs from any preset, so the result is true
 * before `live.mode` is reached.
 */
const hasNewQuality = (
  { preset, mode, layers }: Pick<SharePrefs, 'preset' | 'mode' | 'layers'>,
  live: ShareInfo | null,
): boolean => preset !== live?.preset || mode !== live.mode || layers !== live.layers;
