import type { Id } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import { Tooltip } from '../kit/index.ts';
import { joinedChannel } from './channel-filter.ts';

interface JitterIndicatorProps {
  userId: Id;
  channelId: Id;
  size?: number;
}

/** Somebody's sound arrives late; known only of people in my own channel. */
export function JitterIndicator({ userId, channelId, size = 15 }: JitterIndicatorProps) {
  const isMe = ClientStore((state) => state.me?.id === userId);
  // The channel is compared first, so a person listed under another channel gets no glyph,
  // whatever `jittery` holds. For me only the value 'up' counts; for others a missing entry reads
  // as false.
  const isShown = voiceSessionStore(
    (session) =>
      joinedChannel(session) === channelId &&
      (isMe ? session.netWarn === 'up' : Boolean(session.jittery[userId])),
  );
  if (!isShown) return null;
  const label = isMe
    ? translate('Bağlantın dalgalı: sesin diğerlerine gecikmeli gidiyor')
    : translate('Bağlantısı dalgalı: sesi gecikmeli gelebilir');
  return (
    <Tooltip label={label}>
      <span role="img" aria-label={label} className="flex text-warn">
        <SignalIcon size={size} weak />
      </span>
    </Tooltip>
  );
}

/** Three bars; of a weak connection only the first is full. */
export const SignalIcon = ({ size, weak }: { size: number; weak?: boolean }) => (
  <svg
    width={size}
    height={size}
    viewBox="0 0 24 24"
    stroke="currentColor"
    strokeWidth="3"
    strokeLinecap="round"
    aria-hidden
  >
    <path d="M5 15v4" />
    <path d="M12 10v9M19 5v14" opacity={weak ? 0.28 : 1} />
  </svg>
);
