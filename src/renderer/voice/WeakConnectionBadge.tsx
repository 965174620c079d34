import { translate } from '../core/translate.ts';
import type { ConnectionQuality } from '../core/voice/index.ts';
import { SignalIcon } from '../shell/channels/index.ts';
import { Tooltip } from '../shell/kit/index.ts';

/** In the corner of somebody's tile, while their connection is weak or lost. */
export function WeakConnectionBadge({ quality }: { quality: ConnectionQuality }) {
  if (quality !== 'poor' && quality !== 'lost') return null;
  const label = quality === 'lost' ? translate('Bağlantısı koptu') : translate('Bağlantısı zayıf');
  return (
    <Tooltip label={label}>
      <span
        role="img"
        aria-label={label}
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- the keyboard reaches its tooltip too
        tabIndex={0}
        className="absolute top-2 right-2 z-1 grid size-7 place-items-center rounded-md bg-veil text-warn"
      >
        <SignalIcon size={16} weak />
      </span>
    </Tooltip>
  );
}
