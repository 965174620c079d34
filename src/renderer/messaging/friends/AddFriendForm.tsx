import { Check, Copy } from 'lucide-react';
import { useState } from 'react';
import type { User } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';
import { sendFriendRequest } from '../../core/people/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, Button, useSubmit } from '../../shell/kit/index.ts';

const RESULT_ID = 'add-friend-result';

/** How the last thing that was tried went. */
interface Result {
  failed?: boolean;
  text: string;
}

export function AddFriendForm() {
  const me = ClientStore((state) => state.me);
  const [handle, setHandle] = useState('');
  const [result, setResult] = useState<Result | null>(null);

  const { isBusy, submit } = useSubmit(async () => {
    if (!handle.trim()) return;
    const answer = await sendFriendRequest(handle);
    if (!answer.ok) return setResult({ failed: true, text: answer.error });
    const { user, status } = answer.friend;
    const name = user.display_name;
    setHandle('');
    setResult({
      text:
        status === 'friend'
          ? translate('{name} ile artık arkadaşsınız.', { name })
          : translate('{name} adlı kişiye istek gönderildi. Kabul edince arkadaş listende görünür.', {
              name,
            }),
    });
  });

  return (
    <div className="add-friend">
      <form className={joinClassNames(result?.failed && 'has-error')} onSubmit={submit}>
        <h2>{translate('Arkadaş ekle')}</h2>
        <p className="kit-hint">
          {translate('Kullanıcı adı ve etiketiyle ekleyebilirsin. Örneğin: oyuncu#4821')}
        </p>
        <div className="kit-input">
          <input
            autoFocus
            value={handle}
            placeholder={translate('kullanıcıadı#1234')}
            aria-label={translate('Kullanıcı adı ve etiket')}
            aria-invalid={result?.failed}
            aria-describedby={RESULT_ID}
            spellCheck={false}
            autoComplete="off"
            onChange={({ currentTarget }) => {
              setHandle(currentTarget.value);
              setResult(null);
            }}
          />
          <Button type="submit" disabled={!handle.trim()} busy={isBusy}>
            {translate('Arkadaşlık isteği gönder')}
          </Button>
        </div>
        <p id={RESULT_ID} role="status" className="result">
          {result && !result.failed && <Check size={16} aria-hidden />}
          {result?.text}
        </p>
      </form>
      {me && <OwnHandle me={me} onCopied={(text) => setResult({ text })} />}
    </div>
  );
}

/** What others have to type to find me. */
function OwnHandle({ me, onCopied }: { me: User; onCopied(text: string): void }) {
  const handle = `${me.username}#${me.tag}`;
  const copy = async () => {
    try {
      await navigator.clipboard.writeText(handle);
      onCopied(translate('{handle} panoya kopyalandı.', { handle }));
    } catch {
      // It stands there to be copied by hand.
    }
  };
  return (
    <div className="own-handle">
      <Avatar user={me} />
      <p>
        <small>{translate('Seni eklemeleri için')}</small>
        {handle}
      </p>
      <Button variant="secondary" size="sm" onClick={() => void copy()}>
        <Copy size={16} aria-hidden />
        {translate('Kopyala')}
      </Button>
    </div>
  );
}
