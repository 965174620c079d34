/*
 * Edits the name and colour of a folder in a draft with a live preview. The draft starts from the
 * folder, stays in local state while the person types or picks a swatch, and reaches editFolder
 * when the form runs. Should the folder's own name or colour change meanwhile, the draft is
 * replaced by the new values.
 */
import { Check } from 'lucide-react';
import { type CSSProperties, useState } from 'react';
import { FOLDER_NAME_MAX } from '../../../domain/limits.ts';
import type { Server } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Field, FormDialog, radioGroupKeys, TextInput } from '../kit/index.ts';
import { DEFAULT_FOLDER_COLOR, editFolder, FOLDER_COLORS, folderColor, folderName } from './folders.ts';
import { FolderMiniIcons } from './FolderTile.tsx';
import type { RailFolder } from './rail-items.ts';

interface FolderSettingsDialogProps {
  folder: RailFolder;
  servers: readonly Server[];
  onClose(): void;
}

/** Name and colour of a folder. */
export function FolderSettingsDialog({ folder, servers, onClose }: FolderSettingsDialogProps) {
  // The folder that the draft was made from. It is compared with the prop to tell a change from
  // outside from the person's own edits, which touch name and color but not this.
  const [source, setSource] = useState(folder);
  const [name, setName] = useState(folder.name ?? '');
  // Goes through folderColor rather than folder.color, so that the draft holds a colour which can
  // be compared with the swatches.
  const [color, setColor] = useState(folderColor(folder));
  // Changed on another device meanwhile: begin again from there.
  if (source.name !== folder.name || source.color !== folder.color) {
    // Set while rendering, so React starts over with the new values before anything outdated is
    // shown. Storing the new folder makes the condition false again; without it this would repeat
    // without end. What was typed but not saved is dropped, while a change to the folder's servers
    // alone leaves the draft as it is.
    setSource(folder);
    setName(folder.name ?? '');
    setColor(folderColor(folder));
  }
  // Passing null as the name yields what the folder is called without one. It serves as the
  // placeholder, and as the title of the preview when the field is blank or holds nothing but
  // spaces.
  const serverNames = folderName({ name: null }, servers);

  return (
    <FormDialog
      open
      onClose={onClose}
      title={translate('Klasör ayarları')}
      run={() => editFolder(ClientStore.getState().servers, folder.id, { name, color })}
    >
      <div className="flex items-center gap-3">
        <span className="rail-folder-preview" style={{ '--folder': color } as CSSProperties}>
          <FolderMiniIcons servers={servers} />
        </span>
        <span className="min-w-0">
          <strong className="block truncate text-read font-semibold">{name.trim() || serverNames}</strong>
          <span className="text-small text-muted">{translate('{n} sunucu', { n: servers.length })}</span>
        </span>
      </div>
      <Field
        label={translate('Klasör adı')}
        hint={translate('Boş bırakırsan sunucu adları görünür. En fazla {n} karakter.', {
          n: FOLDER_NAME_MAX,
        })}
      >
        {(id) => (
          <TextInput
            id={id}
            value={name}
            maxLength={FOLDER_NAME_MAX}
            placeholder={serverNames}
            onChange={(event) => setName(event.target.value)}
          />
        )}
      </Field>
      <div className="kit-field">
        <span className="text-small leading-4 font-semibold text-fg-2">{translate('Klasör rengi')}</span>
        <div
          role="radiogroup"
          aria-label={translate('Klasör rengi')}
          tabIndex={-1}
          className="flex flex-wrap gap-2"
          onKeyDown={radioGroupKeys}
        >
          {FOLDER_COLORS.map((choice) => (
            <button
              key={choice.color}
              type="button"
              role="radio"
              aria-checked={choice.color === color}
              aria-label={
                choice.color === DEFAULT_FOLDER_COLOR
                  ? translate('{color} (varsayılan)', { color: choice.label })
                  : choice.label
              }
              title={choice.label}
              tabIndex={choice.color === color ? 0 : -1}
              className="rail-swatch"
              style={{ background: choice.color }}
              onClick={() => setColor(choice.color)}
            >
              {choice.color === color && <Check size={18} aria-hidden />}
            </button>
          ))}
        </div>
      </div>
    </FormDialog>
  );
}
