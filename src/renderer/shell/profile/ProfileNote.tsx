import { StickyNote } from 'lucide-react';
import { type KeyboardEvent, useEffect, useEffectEvent, useId, useRef, useState } from 'react';
import { NOTE_MAX } from '../../../domain/limits.ts';
import type { Id, User } from '../../../domain/records.ts';
import { apiErrorText } from '../../core/api/index.ts';
import { joinClassNames } from '../../core/classes.ts';
import { createStore } from '../../core/create-store.ts';
import { saveNote, useNoteText } from '../../core/people/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { emptyOnSignOut } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { GrowingTextArea, toast } from '../kit/index.ts';
import './profile.css';

/** From here on it says how much room is left. */
const NEARLY_FULL = 200;

interface ProfileNoteProps {
  user: User;
  /** What came with their profile. */
  carried?: string;
  className?: string;
}

/** By person, what I have typed and isn't saved yet: where that fails, the card may be closed by then. */
const noteDrafts = createStore<Record<Id, string | undefined>>(() => ({}));
emptyOnSignOut(() => noteDrafts.setState({}, true));

/** What I write down about somebody. It is saved when I leave it, however that happens. */
export const ProfileNote = (props: ProfileNoteProps) => <NoteField key={props.user.id} {...props} />;

function NoteField({ user, carried, className }: ProfileNoteProps) {
  const id = useId();
  const stored = useNoteText(user.id, carried);
  const draft = noteDrafts((drafts) => drafts[user.id]);
  const setDraft = (next?: string) => noteDrafts.setState({ [user.id]: next });
  /** What is on its way. */
  const [saving, setSaving] = useState<string>();
  const text = draft ?? saving ?? stored;
  const isChanged = draft !== undefined && draft !== stored;
  /** What is on its way, as in `saving`, for the two ways of leaving that may come at once. */
  const newest = useRef<string>(undefined);

  const save = async () => {
    const note = text.trim();
    if (note === (newest.current ?? stored.trim())) return;
    newest.current = note;
    setSaving(note);
    try {
      await saveNote(user.id, { note });
    } catch (error) {
      toast.error(apiErrorText(error, translate('Not kaydedilemedi.')));
      // It is sent when the field is left the next time.
      if (newest.current === note && noteDrafts.getState()[user.id] === undefined) setDraft(text);
    }
    if (newest.current !== note) return;
    newest.current = undefined;
    setSaving(undefined);
  };
  const leave = () => {
    setDraft(undefined);
    void save();
  };
  const handleKey = (event: KeyboardEvent<HTMLTextAreaElement>) => {
    if (event.nativeEvent.isComposing) return;
    if (event.key === 'Enter' && (event.ctrlKey || event.metaKey)) event.currentTarget.blur();
    if (event.key !== 'Escape' || !isChanged) return;
    event.stopPropagation();
    setDraft(undefined);
  };

  // Its card can close under it.
  const saveWhenGone = useEffectEvent(() => {
    if (isChanged && ClientStore.getState().me) leave();
  });
  useEffect(() => () => saveWhenGone(), []);

  return (
    <div className={joinClassNames('profile-note', className)}>
      <label htmlFor={id} className="profile-heading">
        <StickyNote size={14} aria-hidden />
        {translate('Not')}
        <small>{translate('· yalnızca sen görürsün')}</small>
      </label>
      <GrowingTextArea
        id={id}
        value={text}
        maxLength={NOTE_MAX}
        placeholder={translate('Not eklemek için tıkla')}
        // Escape is the field's as long as there is something to take back.
        data-esc-layer={isChanged || undefined}
        onChange={(event) => setDraft(event.target.value)}
        onBlur={leave}
        onKeyDown={handleKey}
      />
      {text.length > NEARLY_FULL && (
        <p className="count">
          {text.length}/{NOTE_MAX}
        </p>
      )}
    </div>
  );
}
