/*
 * New recovery codes are requested with the password, then listed for copying or saving as a text
 * file. The dialog has two steps, told apart by whether `codes` is set: the password field first,
 * the list afterwards. From the second step on, useCodesGuard takes over closing and the footer,
 * so that the codes aren't lost by a stray click. The view and the guard are exported, so another
 * dialog that shows codes can use the same pair.
 */
import { Copy, Download, TriangleAlert } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { restApi } from '../../../core/api/index.ts';
import { saveFile } from '../../../core/save-file.ts';
import { ClientStore } from '../../../core/store/index.ts';
import { translate } from '../../../core/translate.ts';
import { Button, copyWithToast, FormDialog } from '../../../shell/kit/index.ts';
import { PasswordField } from './fields.tsx';

/**
 * onChanged reports a success while the dialog is still open; onClose is a separate call that
 * comes later, once the user has dealt with the codes.
 */
export interface SecurityDialogProps {
  open: boolean;
  onClose(): void;
  /** The account's security is another one now. */
  onChanged(): void;
}

/** Makes new codes, and shows them this once. */
export function RegenerateCodesDialog({ open, onClose, onChanged }: SecurityDialogProps) {
  const [password, setPassword] = useState('');
  // Undefined until the server has answered. This one value switches the description, the content,
  // the dialog's step and the guard.
  const [codes, setCodes] = useState<string[]>();
  const [error, setError] = useState<string>();
  // The guard's result is spread into FormDialog in place of the raw onClose. Passing onClose
  // there directly would let the dialog close without the question.
  const guard = useCodesGuard(codes !== undefined, onClose);
  return (
    <FormDialog
      open={open}
      {...guard}
      title={translate('Kurtarma kodları')}
      step={codes}
      description={
        !codes && translate('Devam etmek için şifreni gir. Yeni kodlar eskilerini geçersiz kılar.')
      }
      action={translate('Kodları oluştur')}
      underWay={translate('Oluşturuluyor…')}
      disabled={!password}
      run={async () => {
        // If the request rejects, neither this nor onChanged takes effect, and the password step
        // stays with its error.
        setCodes((await restApi.recoveryCodes(password)).codes);
        onChanged();
        // The work succeeded, but the dialog must stay open for its second step; the forms that
        // are finished after one step return nothing.
        return false;
      }}
      errorText={translate('Kodlar oluşturulamadı.')}
      onError={setError}
    >
      {codes ? (
        <RecoveryCodesView codes={codes} />
      ) : (
        <PasswordField value={password} onChange={setPassword} error={error} autoFocus />
      )}
    </FormDialog>
  );
}

/**
 * Each code serves as its own list key, so the codes must differ from one another.
 */
export const RecoveryCodesView = ({ codes }: { codes: readonly string[] }) => (
  <div>
    <p className="flex gap-2 rounded-md bg-warn-soft px-3 py-2 text-small text-fg-2">
      <TriangleAlert size={16} className="mt-px shrink-0 text-warn" aria-hidden />
      {translate(
        'Bu kodları şimdi kaydet: bir daha gösterilmez. Her biri bir kez kullanılır; şifreni unutursan ya da telefonun yanında değilse girişte işine yarar.',
      )}
    </p>
    <ol className="recovery-codes" aria-label={translate('Kurtarma kodları')}>
      {codes.map((code) => (
        <li key={code}>{code}</li>
      ))}
    </ol>
    <div className="flex flex-wrap gap-2">
      <Button
        variant="secondary"
        size="sm"
        // The field that had the focus is gone.
        autoFocus
        onClick={() => copyWithToast(codes.join('\n'), translate('Kodlar kopyalandı'))}
      >
        <Copy size={16} aria-hidden />
        {translate('Kopyala')}
      </Button>
      <Button variant="secondary" size="sm" onClick={() => download(codes)}>
        <Download size={16} aria-hidden />
        {translate('İndir (.txt)')}
      </Button>
    </div>
  </div>
);

/**
 * Puts one code on each line below a short heading. Two codes give the heading, the rule of use, a
 * blank line and the two codes; the last empty entry makes the file end with a line break. If no
 * user is loaded, the heading is filled with an empty name.
 */
function download(codes: readonly string[]): void {
  const { me } = ClientStore.getState();
  const lines = [
    translate('KORVA kurtarma kodları ({user})', { user: me ? `@${me.username}` : '' }),
    translate('Her kod bir kez kullanılır.'),
    '',
    ...codes,
    '',
  ];
  const file = new Blob([lines.join('\n')], { type: 'text/plain;charset=utf-8' });
  saveFile(file, translate('korva-kurtarma-kodlari.txt'));
}

/** While codes are on screen, closing the dialog asks first: they are never shown again. */
export function useCodesGuard(hasCodes: boolean, close: () => void): { onClose(): void; footer?: ReactNode } {
  const [isAsking, setAsking] = useState(false);
  // This return has to stay below useState: hooks must run on every render, and hasCodes changes
  // from false to true while the dialog is mounted.
  if (!hasCodes) return { onClose: close };
  return {
    // An attempt to close only raises the question. The real `close` is reached through the footer
    // alone, by confirming that the codes are saved or by closing anyway.
    onClose: () => setAsking(true),
    footer: isAsking ? (
      <>
        <p role="alert" className="mb-1 w-full">
          {translate('Kodları kaydetmeden kapatılsın mı? Bir daha gösterilmez.')}
        </p>
        <Button variant="ghost" autoFocus onClick={() => setAsking(false)}>
          {translate('Geri dön')}
        </Button>
        <Button variant="danger" onClick={close}>
          {translate('Yine de kapat')}
        </Button>
      </>
    ) : (
      <Button onClick={close}>{translate('Kaydettim')}</Button>
    ),
  };
}
