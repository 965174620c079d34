import { Ellipsis } from 'lucide-react';
import { type MouseEvent, useEffect, useRef, useState } from 'react';
import type { Message } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import { type Anchor, IconButton } from '../../shell/kit/index.ts';
import { Slot } from '../../shell/slots.tsx';
import { toggleReaction } from '../reactions/toggle-reaction.ts';
import './actions.css';
import { type MessageAction, messageActions } from './message-actions.ts';
import type { MessageRights } from './message-rights.ts';

/** Mounted when the pointer or the focus first comes to a row: it may be in it already. */
interface MessageToolbarHostProps extends MessageRights {
  message: Message;
  /** The row's element, which carries `data-mid`. */
  row: HTMLElement;
  /** The visit began with a finger, which leaves no pointer behind. */
  isTouched: boolean;
  /** The row's menu is open: the toolbar stays. */
  hold: boolean;
  /** Opens the row’s menu at the button, and closes it again. */
  onMore(anchor: Anchor): void;
}

/** The tools at the corner of a message; they are in the page only while somebody is there. */
export function MessageToolbarHost({ row, isTouched, ...rest }: MessageToolbarHostProps) {
  const isVisited = useIsVisited(row, isTouched);
  const [picker, setPicker] = useState<Element | null>(null);
  if (!isVisited && !picker && !rest.hold) return null;
  return <MessageToolbar {...rest} picker={picker} onPicker={setPicker} />;
}

interface MessageToolbarProps extends Omit<MessageToolbarHostProps, 'row' | 'isTouched'> {
  /** The button whose emoji picker is open. */
  picker: Element | null;
  onPicker(button: Element | null): void;
}

function MessageToolbar(props: MessageToolbarProps) {
  const { message, hold, onMore, picker, onPicker } = props;
  const { react, reply, edit, pin, remove } = messageActions(message, props);
  // The touch that brings the tools presses none of them: the browser gives its click to what lies there by then.
  const wasTouched = useRef(false);
  const press = (event: MouseEvent) => {
    const isByHand = event.detail > 0;
    if (isByHand && !wasTouched.current) event.stopPropagation();
  };
  return (
    <div
      className="message-toolbar"
      onPointerDownCapture={() => void (wasTouched.current = true)}
      onClickCapture={press}
    >
      <div>
        <IconButton
          label={react.label}
          aria-expanded={picker !== null}
          onClick={({ currentTarget }) => onPicker(picker ? null : currentTarget)}
        >
          <react.Icon size={18} aria-hidden />
        </IconButton>
        {picker && (
          <Slot
            name="emojiPicker"
            anchor={picker}
            onPick={(emoji) => void toggleReaction(message, emoji)}
            onClose={() => onPicker(null)}
          />
        )}
        <Tool action={reply} />
        <Tool action={edit} />
        <Tool action={pin} />
        <Tool action={remove} hint={translate('Shift: onaysız sil')} />
        <IconButton
          label={translate('Diğer')}
          aria-haspopup="menu"
          aria-expanded={hold}
          onClick={({ currentTarget }) => onMore(currentTarget)}
        >
          <Ellipsis size={18} aria-hidden />
        </IconButton>
      </div>
    </div>
  );
}

const Tool = ({ action, hint }: { action: MessageAction | false; hint?: string }) =>
  action && (
    <IconButton
      label={action.label}
      hint={hint}
      danger={action.danger}
      onClick={({ shiftKey }) => action.run(shiftKey)}
    >
      <action.Icon size={18} aria-hidden />
    </IconButton>
  );

/** Whether the pointer is on the row, or the keyboard in it. */
function useIsVisited(row: HTMLElement, isTouched: boolean): boolean {
  const [isHovered, setHovered] = useState(() => isTouched || row.matches(':hover'));
  const [hasFocus, setHasFocus] = useState(
    () => row.matches(':focus-visible') || row.querySelector(':focus-visible') !== null,
  );

  useEffect(() => {
    const listening = new AbortController();
    const { signal } = listening;
    // A fast pointer was gone before anybody listened, and so was the field in which the message was edited.
    // oxlint-disable-next-line react/set-state-in-effect
    if (!isTouched && !row.matches(':hover')) setHovered(false);
    if (!row.matches(':focus-within')) setHasFocus(false);
    const enter = () => setHovered(true);
    // A finger leaves with every tap: the tools stay until the next one elsewhere.
    const leave = ({ pointerType }: PointerEvent) => pointerType !== 'touch' && setHovered(false);
    const press = ({ target }: PointerEvent) => !row.contains(target as Node) && setHovered(false);
    const focus = ({ target }: FocusEvent) => setHasFocus((target as Element).matches(':focus-visible'));
    const blur = ({ relatedTarget }: FocusEvent) => relatedTarget || setHasFocus(false);
    const move = ({ target }: FocusEvent) => isNear(target as Element, row) || setHasFocus(false);
    row.addEventListener('pointerenter', enter, { signal });
    row.addEventListener('pointerleave', leave, { signal });
    window.addEventListener('pointerdown', press, { signal });
    row.addEventListener('focusin', focus, { signal });
    row.addEventListener('focusout', blur, { signal });
    window.addEventListener('focusin', move, { signal });
    return () => listening.abort();
  }, [row, isTouched]);

  return isHovered || hasFocus;
}

/** In the row, or in a layer over it, which gives the focus back to the button that opened it. */
function isNear(focused: Element, row: HTMLElement): boolean {
  const layer = focused.closest('[role="dialog"], [role="menu"]');
  return row.contains(focused) || (layer !== null && !layer.contains(row));
}
