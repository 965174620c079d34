/*
 * Shows a freshly issued token with a copy button. The panel brings itself into view on mount and
 * again for each new token. A click hands the token to copyNamedValue, and only its answer of true
 * turns the button to the copied state.
 */
import { Check, Copy, KeyRound } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { translate } from '../../core/translate.ts';
import { Button } from '../../shell/kit/index.ts';
import { copyNamedValue } from './copy-named-value.ts';

/** The bot's password, which nobody can ask for again. */
export function OneTimeTokenPanel({ token }: { token: string }) {
  const [copied, setCopied] = useState<string>();
  // Compares tokens instead of keeping a flag. After krv_a is copied, a renewed krv_b makes this
  // false again with no reset.
  const isCopied = copied === token;
  // It is renewed much further down.
  const panel = useRef<HTMLElement>(null);
  // The section is rendered in every case, so the ref is set by the time the effect runs. With
  // 'nearest' the page stays still when the panel is already in full view.
  useEffect(() => void panel.current!.scrollIntoView({ block: 'nearest' }), [token]);
  return (
    <section ref={panel} className="bot-token" aria-label={translate('Jeton')}>
      <strong>
        <KeyRound size={18} aria-hidden />
        {translate('Jetonu şimdi kopyala; bir daha gösterilmez')}
      </strong>
      <div className="bot-code">
        <code>{token}</code>
        <Button
          size="sm"
          onClick={async () => {
            // A failed copy leaves the button as it was, so it can be pressed again. The token
            // marked is the one that was on screen at the click, even if another arrives during
            // the wait.
            if (await copyNamedValue(token, translate('Jeton'))) setCopied(token);
          }}
        >
          {isCopied ? <Check size={16} aria-hidden /> : <Copy size={16} aria-hidden />}
          {isCopied ? translate('Kopyalandı') : translate('Kopyala')}
        </Button>
      </div>
      <p className="kit-hint">
        {translate(
          'Jetonu kimseyle paylaşma, ekran görüntüsünde de gösterme. Kodun içine yazma; aşağıdaki komut onu başlatırken verir.',
        )}
      </p>
    </section>
  );
}
