import { useState } from 'react';
import type { Channel } from '../../../domain/records.ts';
import { displayText } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Modal } from '../kit/index.ts';
import { Slot } from '../slots.tsx';

/** The first line of a channel's topic, in the header of its view; the whole of it on a click. */
export function ChannelTopic({ channel }: { channel: Pick<Channel, 'name' | 'kind' | 'topic'> }) {
  const [isOpen, setOpen] = useState(false);
  const { topic, name, kind } = channel;
  if (!topic) return null;
  return (
    <>
      <button
        type="button"
        title={translate('Kanal konusunun tamamı')}
        className="channel-topic"
        onClick={() => setOpen(true)}
      >
        <span className="sr-only">{translate('Kanal konusu:')} </span>
        <Slot name="previewText" text={displayText(topicLine(topic))} />
      </button>
      <Modal
        open={isOpen}
        onClose={() => setOpen(false)}
        title={kind === 'text' ? `#${name}` : name}
        width={520}
      >
        <div className="max-h-[min(60vh,480px)] overflow-y-auto wrap-anywhere whitespace-pre-wrap">
          <Slot name="messageBody" text={topic} />
        </div>
      </Modal>
    </>
  );
}

/** The first line with anything in it. */
const topicLine = (topic: string): string => topic.split('\n').find((line) => line.trim()) ?? topic;
