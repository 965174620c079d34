/*
 * Asks what to do with a stranger's first message: accept it, ignore it or block the sender. The
 * banner draws itself for conversations marked as a request and goes away once that mark is gone
 * from the conversation it is given. The answers themselves are carried out by the people module.
 */
import { Ban, Inbox } from 'lucide-react';
import type { DmChannel } from '../../../domain/records.ts';
import {
  acceptMessageRequest,
  blockAndIgnoreRequest,
  ignoreMessageRequest,
} from '../../core/people/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, useAction } from '../../shell/kit/index.ts';

/** Above the messages of somebody who isn't a friend: whether I want to read more of them. */
export function MessageRequestBanner({ dm }: { dm: DmChannel }) {
  // The function to run is the argument, so accepting and ignoring share one busy flag. That flag
  // disables the three buttons while an answer is under way.
  const { isBusy, run: answer } = useAction((act: (request: DmChannel) => Promise<void>) => act(dm));
  const [stranger] = dm.recipients;
  // This return has to come after the hook above, since React needs the same hooks on each render.
  // A request without a recipient has no name to show and draws nothing.
  if (!dm.request || !stranger) return null;

  return (
    <section aria-label={translate('Mesaj isteği')} className="request-banner">
      <Inbox size={18} aria-hidden />
      <div className="words">
        <strong>{translate('{name} sana mesaj göndermek istiyor', { name: stranger.display_name })}</strong>
        <p>
          {translate(
            'Arkadaşın değil. Kabul edene kadar bildirim almazsın; yanıt yazmak da isteği kabul eder.',
          )}
        </p>
      </div>
      <div className="actions">
        <Button variant="ghost" size="sm" disabled={isBusy} onClick={() => blockAndIgnoreRequest(dm)}>
          <Ban size={16} aria-hidden />
          {translate('Engelle')}
        </Button>
        <Button
          variant="secondary"
          size="sm"
          disabled={isBusy}
          onClick={() => void answer(ignoreMessageRequest)}
        >
          {translate('Yok say')}
        </Button>
        <Button size="sm" disabled={isBusy} onClick={() => void answer(acceptMessageRequest)}>
          {translate('Kabul et')}
        </Button>
      </div>
    </section>
  );
}
