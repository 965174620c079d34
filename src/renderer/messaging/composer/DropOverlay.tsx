import { Upload } from 'lucide-react';
import { createPortal } from 'react-dom';
import { translate } from '../../core/translate.ts';
import { portalRoot } from '../../shell/kit/index.ts';
import type { ChatChannel } from '../shared/chat-channel.ts';
import { dropLabel } from './composer-texts.ts';

/** Over the whole window while files are held over it: says where they would go. */
export const DropOverlay = ({ channel }: { channel: ChatChannel }) =>
  createPortal(
    <div className="drop-overlay">
      <div>
        <Upload size={32} aria-hidden />
        <strong>{translate('Dosyaları bırak')}</strong>
        <p>{dropLabel(channel)}</p>
      </div>
    </div>,
    portalRoot(),
  );
