/*
 * Offers three ways to carry settings along: syncing with the account, exporting to a file and
 * importing from one. An import takes two steps: `read` parses the chosen file into a preview, and
 * only a confirmation in ImportDialog applies it. The preview state links the two, as setting it
 * opens the dialog and null closes it. SyncRow works apart from this, straight on
 * settingsSyncStore.
 */
import { Download, Upload } from 'lucide-react';
import { type ChangeEvent, useRef, useState } from 'react';
import {
  applySettingsImport,
  exportSettings,
  parseSettingsImport,
  type SettingsImport,
} from '../../../core/settings-sync/files.ts';
import { setSettingsSyncEnabled, settingsSyncStore } from '../../../core/settings-sync/index.ts';
import { translate, translateText, uiLocale } from '../../../core/translate.ts';
import { Button, FormDialog, Requested, toast } from '../../../shell/kit/index.ts';
import { SettingRow, SettingsGroup, SwitchRow } from '../../../shell/settings-frame/index.ts';

/**
 * Built once when the module loads, as creating a formatter is costly compared with using it.
 */
const DATE_TIME_FORMAT = new Intl.DateTimeFormat(uiLocale, { dateStyle: 'medium', timeStyle: 'short' });

/** Settings that follow the account, or go with a file. */
export function SettingsSyncSection() {
  // The file input is hidden, so the import button opens the file chooser by clicking it through
  // this ref.
  const chooser = useRef<HTMLInputElement>(null);
  const [preview, setPreview] = useState<SettingsImport | null>(null);

  // Nothing is applied here. A file that can't be read or parsed ends in a toast, and the preview
  // stays as it was.
  const read = async ({ target }: ChangeEvent<HTMLInputElement>) => {
    // Must be taken before the value is cleared, since that empties the input's file list as well.
    // A missing list is treated as an empty one.
    const [file] = target.files ?? [];
    // So that the same file can be chosen again.
    target.value = '';
    // With no file chosen there is nothing to report, so this ends without an error.
    if (!file) return;
    try {
      // The await belongs inside the try: without it, a failed file read would not be caught here.
      setPreview(parseSettingsImport(await file.text()));
    } catch (error) {
      toast.error(translate('Ayarlar içe aktarılamadı'), {
        description: translateText((error as Error).message),
      });
    }
  };

  return (
    <SettingsGroup title={translate('Ayar senkronu')}>
      <input ref={chooser} type="file" accept="application/json,.json" hidden onChange={read} />
      <SyncRow />
      <SettingRow
        title={translate('Ayarları dışa aktar')}
        hint={translate(
          'Ayarlarını bir JSON dosyasına kaydeder; başka bir hesapta ya da kurulumda içe aktarabilirsin.',
        )}
        control={
          <Button variant="secondary" size="sm" onClick={exportSettings}>
            <Download size={16} aria-hidden />
            {translate('Dışa aktar')}
          </Button>
        }
      />
      <SettingRow
        title={translate('Ayarları içe aktar')}
        hint={translate('Dışa aktardığın dosyayı seç; uygulamadan önce neyin değişeceğini gösteririz.')}
        control={
          <Button variant="secondary" size="sm" onClick={() => chooser.current?.click()}>
            <Upload size={16} aria-hidden />
            {translate('İçe aktar')}
          </Button>
        }
      />
      <Requested request={preview}>
        {(found, open) => <ImportDialog found={found} open={open} onClose={() => setPreview(null)} />}
      </Requested>
    </SettingsGroup>
  );
}

/**
 * A server without support makes the switch disabled and off, whatever `enabled` says, and the
 * hint explains why in place of the usual text.
 */
function SyncRow() {
  const { enabled, supported, syncedAt } = settingsSyncStore();
  const scope = translate(
    'Görünüm, bildirim, ses ve tuş atamaların her cihazda aynı olur. Ses aygıtları, mikrofon düzeyi ve yakınlaştırma bu cihazda kalır.',
  );
  // Falsy while sync is off or has not happened yet. The filter in the hint then drops it, so only
  // the scope is shown, without a trailing space.
  const last =
    enabled &&
    syncedAt &&
    translate('Son eşitleme: {when}.', { when: DATE_TIME_FORMAT.format(new Date(syncedAt)) });
  return (
    <SwitchRow
      title={translate('Ayarlarımı hesabımla eşitle')}
      hint={
        supported
          ? [scope, last].filter(Boolean).join(' ')
          : translate('Bu sunucu ayar senkronunu desteklemiyor; ayarların yalnızca bu cihazda.')
      }
      checked={enabled && supported}
      disabled={!supported}
      onChange={setSettingsSyncEnabled}
    />
  );
}

interface ImportDialogProps {
  /**
   * The parsed file, with one entry for each group of settings; `changed` counts the differences
   * in that group.
   */
  found: SettingsImport;
  open: boolean;
  onClose(): void;
}

/**
 * A group with 3 changes shows that number, while one with 0 reads as the same, because 0 is
 * falsy.
 */
const ImportDialog = ({ found, ...dialog }: ImportDialogProps) => (
  <FormDialog
    {...dialog}
    title={translate('Ayarlar içe aktarılsın mı?')}
    description={translate(
      'Bu cihazdaki ayarların dosyadakilerle değişir. Ses aygıtların ve yakınlaştırma olduğu gibi kalır.',
    )}
    action={translate('İçe aktar')}
    run={() => {
      // Applies the very object whose changes were listed, without reading the file again, so what
      // the user confirmed is what gets applied. If this throws, the success toast is skipped.
      applySettingsImport(found);
      toast.success(translate('Ayarlar içe aktarıldı'));
    }}
  >
    <ul>
      {found.groups.map(({ key, label, changed }) => (
        <li key={key} className="flex justify-between gap-4 border-b border-line py-2 last:border-0">
          <span className="min-w-0">{label}</span>
          <span className="shrink-0 text-muted">
            {changed ? translate('{n} değişiklik', { n: changed }) : translate('Aynı')}
          </span>
        </li>
      ))}
    </ul>
  </FormDialog>
);
