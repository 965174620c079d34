/*
 * Lets somebody choose after how many days attachments are deleted, and saves the choice. A choice
 * goes through choose, which ignores it, saves it at once or asks first, and then through save,
 * which tells the parent what the server answered. The list is driven by `days`, so the mark moves
 * only when the parent passes the new number.
 */
import type { Id } from '../../../domain/records.ts';
import { isAnswerLost, restApi } from '../../core/api/index.ts';
import { joinClassNames } from '../../core/classes.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate, translateWithContext } from '../../core/translate.ts';
import { useAction } from '../../shell/kit/index.ts';
import { RadioList, SettingsGroup } from '../../shell/settings-frame/index.ts';

interface Props {
  serverId: Id;
  /** 0: for ever. */
  days: number;
  /**
   * Comes from the parent, so it may hold numbers that the table of texts below doesn't know.
   */
  choices: readonly number[];
  onChange(days: number): void;
  /** Nobody knows any more what the server has. */
  onLost(): void;
}

/**
 * Texts only: a number listed here is not offered unless it is also among the choices. They are
 * translated when the module is loaded.
 */
const RETENTION_OPTIONS: Record<number, { label: string; hint: string }> = {
  0: { label: translate('Kapalı'), hint: translate('Dosyalar kendiliğinden silinmez.') },
  90: { label: translate('{n} gün', { n: 90 }), hint: translate('3 aydan eski eklerin dosyaları silinir.') },
  180: {
    label: translate('{n} gün', { n: 180 }),
    hint: translate('6 aydan eski eklerin dosyaları silinir.'),
  },
  365: { label: translate('1 yıl'), hint: translate('1 yıldan eski eklerin dosyaları silinir.') },
};

/**
 * The table comes first, so 365 reads "1 yıl"; a number it lacks, such as 30, becomes "30 gün" and
 * gets no hint.
 */
const labelOf = (days: number): string => RETENTION_OPTIONS[days]?.label ?? translate('{n} gün', { n: days });

/** How long files are kept. To keep them for ever again is harmless; everything else asks first. */
export function RetentionGroup({ serverId, days, choices, onChange, onLost }: Props) {
  const { isBusy, run: save } = useAction(async (wanted: number) => {
    try {
      // Reports the number that the server returns, not the one that was asked for.
      onChange((await restApi.setRetention(serverId, wanted)).retention_days);
    } catch (failure) {
      // Without an answer the change may or may not have been made, so neither the old number nor
      // the new one can be relied on, and the parent is told.
      if (isAnswerLost(failure)) onLost();
      // Thrown on so that useAction still learns of the failure; swallowed here, it would look
      // like a success.
      throw failure;
    }
  }, translate('Kaydedilemedi.'));
  // With 90 days set, choosing 90 does nothing, 0 is saved at once and 180 opens the question
  // first.
  const choose = (wanted: number) => {
    if (isBusy || wanted === days) return;
    if (!wanted) return void save(wanted);
    uiStore.getState().ask({
      title: translate('Eski ekler {period} sonra silinsin mi?', { period: labelOf(wanted) }),
      body: translate(
        'Bu süreden eski mesajların ekleri bir saat içinde silinmeye başlar ve geri getirilemez. Mesajların metni kalır; sabitlenmiş mesajların eklerine dokunulmaz.',
      ),
      action: translateWithContext('silme', 'Aç'),
      danger: true,
      // Returns the promise of the saving, so the dialog gets something to wait for.
      run: () => save(wanted),
    });
  };

  return (
    <SettingsGroup
      title={translate('Saklama süresi')}
      hint={translate(
        'Açıkken bu süreden eski eklerin dosyaları her saat silinir; mesajların metni kalır ve dosyanın yerinde kısa bir not görünür. Sabitlenmiş mesajların ekleri silinmez.',
      )}
    >
      <div aria-busy={isBusy} className={joinClassNames(isBusy && 'pointer-events-none opacity-60')}>
        <RadioList
          label={translate('Saklama süresi')}
          value={String(days)}
          options={choices.map((count) => ({
            value: String(count),
            label: labelOf(count),
            hint: RETENTION_OPTIONS[count]?.hint,
          }))}
          onChange={(value) => choose(Number(value))}
        />
      </div>
    </SettingsGroup>
  );
}
