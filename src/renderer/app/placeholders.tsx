/** What the main area shows in place of a channel. */
import { CloudOff, Hash } from 'lucide-react';
import type { ReactNode } from 'react';
import { ClientStore } from '../core/store/index.ts';
import { translate, translateText } from '../core/translate.ts';
import { MessageSkeleton } from '../messaging/index.ts';
import { Button, EmptyState, Skeleton } from '../shell/kit/index.ts';
import { NavButton } from '../shell/layout/index.ts';

/** The shape of a conversation. */
export const ChannelLoading = () => (
  <div role="status" aria-label={translate('Yükleniyor…')} className="chat-view">
    <header className="view-head">
      <NavButton />
      <Skeleton className="h-4 w-32 md:ml-13" />
    </header>
    <div className="chat-frame justify-end overflow-hidden">
      <MessageSkeleton />
    </div>
    <Skeleton className="mx-4 mt-2 mb-6 h-11 flex-none rounded-lg" />
  </div>
);

/**
 * Trying again selects the same server once more; the promise is dropped, so nothing here waits
 * for the outcome or reports a second failure. The title is a fixed text, while `message` is
 * handed in and goes through `translateText`.
 */
export const ServerLoadError = ({ serverId, message }: { serverId: string; message: string }) => (
  <Centred>
    <EmptyState
      icon={<CloudOff size={32} />}
      title={translate('Sunucu yüklenemedi')}
      action={
        <Button
          variant="secondary"
          size="sm"
          onClick={() => void ClientStore.getState().selectServer(serverId)}
        >
          {translate('Tekrar dene')}
        </Button>
      }
    >
      {translateText(message)}
    </EmptyState>
  </Centred>
);

/**
 * `hasVoice` only picks the sentence: with it the reader is pointed to the voice channels on the
 * left, without it they learn that no channel at all is visible to them. The caller has to work it
 * out, as nothing here reads a store. `Centred` may stand further down as a `const` because it is
 * first used when a component is drawn, after the module has run.
 */
export const NoTextChannel = ({ hasVoice }: { hasVoice: boolean }) => (
  <Centred>
    <EmptyState icon={<Hash size={32} />} title={translate('Metin kanalı yok')}>
      {hasVoice
        ? translate('Bu sunucuda görebildiğin bir metin kanalı yok. Soldan bir ses kanalına katılabilirsin.')
        : translate('Bu sunucuda görebildiğin bir kanal yok.')}
    </EmptyState>
  </Centred>
);

/** In a narrow window with the way back to the channels. */
const Centred = ({ children }: { children: ReactNode }) => (
  <div className="grid min-h-0 flex-1 place-items-center p-4">
    <div className="absolute top-1.5 left-2">
      <NavButton />
    </div>
    {children}
  </div>
);
