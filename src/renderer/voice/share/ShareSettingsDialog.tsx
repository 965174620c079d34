/*
 * Edits the settings of a running share and applies them in one go. Changes gather in the `prefs`
 * and `chosen` of SharePicker and reach the engine only on submit, so leaving the dialog drops
 * them. On submit the changed part is stored for later shares, then the full set goes to the
 * running one. From here the share can also be stopped, or the picker reopened to change its
 * source.
 */
import { apiErrorText } from '../../core/api/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceFacade, voiceSessionStore } from '../../core/voice/index.ts';
import { Button, Modal, toast, useSubmit } from '../../shell/kit/index.ts';
import { adviceOn } from '../engine/message-of.ts';
import { saveSharePrefs, STREAM_PRESETS } from '../share-settings.ts';
import type { ShareDialogProps } from './SharePicker.tsx';
import { ShareQualityPanel } from './ShareQualityPanel.tsx';
import { useWhileOpen } from './use-while-open.ts';

/** Changes the quality and sound of the share that runs. */
export function ShareSettingsDialog({ open, onClose, prefs, chosen, onChange }: ShareDialogProps) {
  // Comes from the share itself: one that was started without sound locks the switch. False also
  // once the share has ended.
  const hasAudio = voiceSessionStore(({ sharing }) => sharing?.hasAudio ?? false);
  const close = useWhileOpen(onClose);
  const { isBusy, submit } = useSubmit(
    async () => {
      // Stores `chosen`, not `prefs`, which also carries the running share's values: opening this
      // for a 720p30 share and changing nothing must not make 720p30 the stored preset. It happens
      // before the update, so the choice is kept even if applying it fails.
      saveSharePrefs(chosen);
      await voiceFacade.updateShare(prefs);
      toast(translate('Yayın ayarları uygulandı'), { description: STREAM_PRESETS[prefs.preset].label });
      close();
    },
    undefined,
    (_, failure) =>
      failure !== undefined &&
      toast.error(translate('Ayarlar uygulanamadı'), {
        description: apiErrorText(failure, adviceOn(failure)),
      }),
  );
  return (
    <Modal
      open={open}
      onClose={onClose}
      width={window.korva ? 760 : 560}
      title={translate('Yayın ayarları')}
      description={translate('Değişiklikler yayını kapatmadan uygulanır; izleyenler izlemeye devam eder.')}
      footer={
        <>
          <Button
            variant="quiet-danger"
            className="mr-auto -ml-4"
            onClick={() => {
              // Closes without waiting for the stop, and a failed stop is swallowed, so nothing is
              // reported here.
              onClose();
              void voiceFacade.stopShare().catch(() => {});
            }}
          >
            {translate('Yayını durdur')}
          </Button>
          <Button variant="secondary" onClick={() => uiStore.getState().openSharePicker('switch')}>
            {translate('Pencere değiştir')}
          </Button>
          <Button variant="ghost" onClick={onClose}>
            {translate('Vazgeç')}
          </Button>
          <Button busy={isBusy && translate('Uygulanıyor…')} onClick={submit}>
            {translate('Uygula')}
          </Button>
        </>
      }
    >
      <ShareQualityPanel
        prefs={prefs}
        update={onChange}
        audioSupported={hasAudio}
        audioHint={
          hasAudio
            ? undefined
            : translate('Bu yayında sistem sesi yakalanmadı; eklemek için yayını yeniden başlat.')
        }
      />
    </Modal>
  );
}
