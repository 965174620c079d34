import { ChartColumn, Plus, Upload } from 'lucide-react';
import { useRef } from 'react';
import { translate } from '../../core/translate.ts';
import { Menu, Tooltip, useAnchor } from '../../shell/kit/index.ts';
import type { ChatChannel } from '../shared/chat-channel.ts';
import { openChatDialog } from '../shared/chat-dialog-store.ts';

interface AddButtonProps {
  channel: ChatChannel;
  slowmode: number;
  onFiles(files: File[]): void;
}

/** Adds files, or begins a poll. */
export function AddButton({ channel, slowmode, onFiles }: AddButtonProps) {
  const { anchor, toggle, close } = useAnchor();
  const input = useRef<HTMLInputElement>(null);
  const chooseFiles = () => input.current?.click();
  return (
    <>
      <Tooltip label={translate('Ekle')}>
        <button
          type="button"
          aria-label={translate('Ekle: dosya ya da anket')}
          aria-haspopup="menu"
          aria-expanded={anchor !== null}
          className="kit-icon-button"
          onClick={toggle}
        >
          <Plus size={20} aria-hidden />
        </button>
      </Tooltip>
      <input
        ref={input}
        type="file"
        multiple
        hidden
        onChange={({ currentTarget }) => {
          onFiles([...(currentTarget.files ?? [])]);
          // The same file can be chosen again.
          currentTarget.value = '';
        }}
      />
      {anchor && (
        <Menu
          anchor={anchor}
          onClose={close}
          items={[
            {
              label: translate('Dosya yükle'),
              icon: <Upload size={16} aria-hidden />,
              onSelect: chooseFiles,
            },
            {
              label: translate('Anket oluştur'),
              icon: <ChartColumn size={16} aria-hidden />,
              onSelect: () => openChatDialog({ kind: 'poll', channel, slowmode }),
            },
          ]}
        />
      )}
    </>
  );
}
