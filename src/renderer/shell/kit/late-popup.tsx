import { type ComponentType, createContext, useEffect, useEffectEvent } from 'react';
import { lazyWithRetry } from '../../core/lazy.ts';
import { translate } from '../../core/translate.ts';
import { toast } from './toast.tsx';

/** Whether what is loaded here floats over the page. */
export const IsPopup = createContext(false);

/** `lazyWithRetry` for menus, dialogs and whole screens: they have no place in the page where a failure could be read. */
export function latePopup<Props extends object>(
  ...load: Parameters<typeof lazyWithRetry<Props>>
): ComponentType<Props> {
  const Popup = lazyWithRetry(...load);
  return function LatePopup(props: Props) {
    return (
      <IsPopup value>
        <Popup {...props} />
      </IsPopup>
    );
  };
}

/** Says that a popup couldn't be loaded, for as long as it is asked for. */
export function FailedPopup({ onRetry }: { onRetry(): void }) {
  const retry = useEffectEvent(onRetry);
  useEffect(() => {
    const id = toast.error(
      translate('Bu bölüm açılamadı. Diğer bölümleri kullanabilir veya yeniden deneyebilirsin.'),
      {
        duration: Infinity,
        action: { label: translate('Tekrar dene'), onClick: () => retry() },
      },
    );
    return () => toast.dismiss(id);
  }, []);
  return null;
}
