/*
 * Names the author of the message being answered and offers a button that calls onCancel; whether
 * a reply is under way is the caller's to keep.
 */
import { X } from 'lucide-react';
import type { Message } from '../../../domain/records.ts';
import { ClientStore, findUser } from '../../core/store/index.ts';
import { translate, translateRich } from '../../core/translate.ts';
import { IconButton } from '../../shell/kit/index.ts';

/** Says whom the next message answers. */
export function ReplyBar({ message: { author }, onCancel }: { message: Message; onCancel(): void }) {
  // The stored user wins over the copy in the message, which serves when the store has none.
  const name = ClientStore(() => (findUser(author.id) ?? author).display_name);
  return (
    <div className="reply-bar">
      <p className="truncate">
        {translateRich('{name} kişisine yanıt veriyorsun', { name: <strong>{name}</strong> })}
      </p>
      <IconButton label={translate('Yanıtı iptal et (Esc)')} onClick={onCancel}>
        <X size={16} aria-hidden />
      </IconButton>
    </div>
  );
}
