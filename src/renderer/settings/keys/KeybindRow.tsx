/*
 * Draws one shortcut row: the action's title, a status line under it, and the buttons that record,
 * clear or move its key. The row creates a single recorder and hands it to both the status text
 * and the controls, so the two agree on whether it is listening or asking about a move. The bound
 * key itself comes from the audio store. A press on the main button starts listening, the recorder
 * stores the next usable key, and the store change then redraws both halves.
 */
import { X } from 'lucide-react';
import { type ReactNode, useEffect, useRef } from 'react';
import {
  bindLabels,
  bindOf,
  globalHotkeyStore,
  type HotkeyAction,
  hotkeyAction,
  type HotkeyId,
  isMouseBind,
  setKeybind,
} from '../../core/hotkeys/index.ts';
import { say } from '../../core/say.ts';
import { audioStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, IconButton, KeyCap } from '../../shell/kit/index.ts';
import { SettingRow } from '../../shell/settings-frame/index.ts';
import { type KeyRecorder, useKeyRecorder } from './use-key-recorder.ts';
import './keybinds.css';

interface KeybindRowProps {
  action: HotkeyAction;
  /**
   * Replaces the visible title alone. The button's spoken name is still built from the action's
   * own label, so a row titled "Sus" keeps a button named after "Bas-sustur".
   */
  title?: string;
}

/** An action, its key, and the way to another one. */
export function KeybindRow({ action, title = action.label }: KeybindRowProps) {
  // Called once per row. A second call in one of the halves would have its own row id, hint and
  // pending move, and would not see this one listening.
  const rec = useKeyRecorder(action);
  return (
    <SettingRow
      title={title}
      hint={<KeybindStatus action={action} rec={rec} />}
      control={<KeybindControls action={action} rec={rec} />}
    />
  );
}

/** A `KeybindRow` among other settings, with a title of its own. */
export const InlineKeybind = ({ id, title }: { id: HotkeyId; title: string }) => (
  <KeybindRow action={hotkeyAction(id)!} title={title} />
);

/**
 * Both halves take the same recorder object, never one of their own.
 */
interface PartProps {
  action: HotkeyAction;
  rec: KeyRecorder;
}

/**
 * The selector returns a plain string, so a change elsewhere in the audio settings doesn't redraw
 * the row. An empty string means that no key is assigned.
 */
const useBind = ({ id }: HotkeyAction): string => audioStore((audio) => bindOf(id, audio));

/** What the key does, or what the row waits for. */
function KeybindStatus({ action, rec: { listening, hint, pending } }: PartProps) {
  // All the store hooks run before the first early return, since React needs the same hooks in the
  // same order on every render.
  const bind = useBind(action);
  const isPtt = audioStore(({ inputMode }) => inputMode === 'ptt');
  const isTaken = globalHotkeyStore(({ status }) => status[action.id] === 'taken');
  const supported = globalHotkeyStore((state) => state.supported);

  // The checks run from the most urgent to the most general, and the first match wins. A refused
  // key leaves the row listening, so its reason takes the place of the prompt here.
  if (listening) {
    return (
      <span role="status" className={hint ? 'text-danger-text' : undefined}>
        {hint ??
          (action.kind === 'hold'
            ? translate('Bir tuşa ya da fare düğmesine bas (Esc ile vazgeç)')
            : translate('Tuş birleşimine ya da fare düğmesine bas (Esc ile vazgeç)'))}
      </span>
    );
  }
  if (pending) {
    return (
      <span className="text-warn">
        {translate('{keys} “{action}” için kullanılıyor. Buraya taşınsın mı?', {
          keys: bindLabels(action.id, pending.value).join('+'),
          action: pending.from.label,
        })}
      </span>
    );
  }
  // The "taken" message is for global press actions on a keyboard key. Hold actions and mouse
  // buttons are left out and fall through to the text about where the key works.
  const isGlobalPress = action.kind === 'press' && action.scope === 'global' && !isMouseBind(bind);
  if (window.korva && bind && isGlobalPress && isTaken) {
    return (
      <span className="text-danger-text">
        {translate('Kaydedilemedi: bu birleşimi başka bir uygulama kullanıyor')}
      </span>
    );
  }
  if (bind && action.id === 'ptt' && !isPtt) {
    return translate(
      'Giriş modu ses etkinliği: bas-konuş şu an kapalı (Ses ve görüntü ayarlarından açılır).',
    );
  }
  return whereItWorks(action, bind, supported);
}

/**
 * Picks the text by ruling cases out in turn. In the desktop program, a global press action on F9
 * passes all the early returns and gets the system-wide text, with its own hint in front if it has
 * one. The same action on a mouse button stops earlier, where the answer depends on `supported`.
 */
function whereItWorks({ kind, scope, hint }: HotkeyAction, bind: string, supported: boolean): string {
  const inWindow = translate('KORVA odaktayken');
  if (!window.korva) return hint ?? inWindow;
  if (!bind) return hint ?? (scope === 'local' ? inWindow : translate('Atanınca sistem genelinde çalışır'));
  if (scope === 'local') return inWindow;
  if (kind === 'hold' || isMouseBind(bind)) {
    return supported ? translate('Sesteyken sistem genelinde, oyun odaktayken bile') : inWindow;
  }
  return hint
    ? translate('{hint} Sistem genelinde.', { hint })
    : translate('Sistem genelinde, oyun odaktayken bile');
}

function KeybindControls({ action, rec }: PartProps) {
  const bind = useBind(action);
  // What else stands here comes and goes; this one keeps the focus.
  const main = useRef<HTMLButtonElement>(null);
  const { listening, pending } = rec;
  // Starts as the present key, so nothing is spoken on mounting. After that each real change is
  // spoken once, also when another row's move took the key away.
  const told = useRef(bind);
  useEffect(() => {
    if (told.current !== bind) say(bindLabels(action.id, bind).join('+') || translate('Atanmadı'));
    told.current = bind;
  }, [action, bind]);
  // The button that calls this disappears together with the pending move. Without the focus call a
  // keyboard user would lose their place.
  const dropMove = () => {
    rec.setPending(null);
    main.current?.focus();
  };
  // The clear button goes away too once the key is empty, so the focus returns to the main button.
  const clear = () => {
    setKeybind(action.id, '');
    main.current?.focus();
  };
  return (
    // Escape is for the row, not for the dialog around it.
    <div className="keybind" data-esc-layer={listening || pending !== null || undefined}>
      {pending ? (
        <Button variant="ghost" size="sm" onClick={dropMove}>
          {translate('Vazgeç')}
        </Button>
      ) : (
        <span className="keys">{keyArea(action, bind, listening)}</span>
      )}
      {bind && !listening && !pending && action.id !== 'ptt' ? (
        <IconButton label={translate('Kısayolu temizle')} onClick={clear}>
          <X size={18} aria-hidden />
        </IconButton>
      ) : (
        !pending && <i className="spacer" />
      )}
      <Button
        ref={main}
        variant={pending ? 'primary' : 'secondary'}
        size="sm"
        aria-label={pending || listening ? undefined : recordingLabel(action, bind)}
        onClick={() => (pending ? rec.move() : rec.setListening(!listening))}
      >
        {pending
          ? translate('Taşı')
          : listening
            ? translate('Vazgeç')
            : bind
              ? translate('Değiştir')
              : translate('Ata')}
      </Button>
    </div>
  );
}

/**
 * The visible text is the same on many rows, so the name adds the action to tell them apart.
 */
const recordingLabel = ({ label }: HotkeyAction, bind: string): string =>
  bind
    ? translate('{action} kısayolunu değiştir', { action: label })
    : translate('{action} kısayolunu ata', { action: label });

function keyArea({ id }: HotkeyAction, bind: string, listening: boolean): ReactNode {
  if (listening) return <span className="waiting">{translate('Bekleniyor…')}</span>;
  if (!bind) return <span className="text-faint">{translate('Atanmadı')}</span>;
  return bindLabels(id, bind).map((label) => <KeyCap key={label}>{label}</KeyCap>);
}
