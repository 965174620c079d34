/*
 * Swaps a group's name for a text field and sends the new name once the edit ends. Enter, Escape
 * and loss of focus meet in one closing step, which removes the field first and then, for a
 * changed name, starts the request in the background. The server's answer goes to
 * takeConversation; a failure becomes a toast, since the field is gone by then.
 */
import { type KeyboardEvent, useRef, useState } from 'react';
import { GROUP_NAME_MAX } from '../../../domain/limits.ts';
import type { DmChannel } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { takeConversation } from '../../core/people/index.ts';
import { dmDisplayName } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { TextInput, toast } from '../../shell/kit/index.ts';

/** In the place of a group's name, while it gets another. Without one it is called after its people. */
export function GroupRenameInput({ dm, onDone }: { dm: DmChannel; onDone(): void }) {
  // The field also loses the focus by going away.
  const isDone = useRef(false);
  // Somebody else may rename it meanwhile.
  const [before] = useState(dm.name ?? '');
  // Called without a name, it closes and drops the text. An empty string is a real answer that
  // takes the name away: with "Göl kampı" before, "" is sent, while "Göl kampı" again is not.
  const finish = (name?: string) => {
    if (isDone.current) return;
    isDone.current = true;
    onDone();
    if (name !== undefined && name !== before) void renameGroup(dm, name);
  };
  const onKeyDown = (event: KeyboardEvent<HTMLInputElement>) => {
    // While an input method composes, Enter picks its candidate and must not end the edit.
    if (event.nativeEvent.isComposing) return;
    if (event.key === 'Enter') finish(event.currentTarget.value.trim());
    else if (event.key === 'Escape') finish();
    else return;
    event.preventDefault();
    event.stopPropagation();
  };
  return (
    <TextInput
      autoFocus
      className="small rename"
      aria-label={translate('Grup adı')}
      defaultValue={before}
      placeholder={dmDisplayName({ ...dm, name: null })}
      maxLength={GROUP_NAME_MAX}
      onFocus={({ currentTarget }) => currentTarget.select()}
      onBlur={({ currentTarget }) => finish(currentTarget.value.trim())}
      onKeyDown={onKeyDown}
    />
  );
}

async function renameGroup({ id }: DmChannel, name: string): Promise<void> {
  try {
    const dm = await restApi.renameDm(id, name);
    takeConversation(dm);
  } catch (error) {
    toast.error(apiErrorText(error, translate('Grup adı değiştirilemedi.')));
  }
}
