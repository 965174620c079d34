/*
 * Draws a plain loading line as long as `bootError` is null, and otherwise the translated error
 * with two ways on: calling the store's `boot` at once, or signing out.
 */
import { ClientStore } from '../core/store/index.ts';
import { translate, translateText } from '../core/translate.ts';
import { AppLogo, Button } from '../shell/kit/index.ts';

/** While the page finds out who is signed in, and as long as the server can't be reached. */
export function BootScreen() {
  const error = ClientStore((state) => state.bootError);
  // The actions are read without subscribing, so here only a change of `bootError` makes the
  // component draw again. `boot` is called under `void` because its result isn't used.
  const { boot, signOut } = ClientStore.getState();
  return (
    <main className="flex flex-1 flex-col items-center justify-center gap-4 bg-rail p-6 text-center text-muted">
      <AppLogo size={44} className="text-ember" />
      {error === null ? (
        <p role="status">{translate('Yükleniyor…')}</p>
      ) : (
        <>
          <div>
            <p role="status" className="font-semibold text-fg">
              {translate('Sunucuya ulaşılamıyor, yeniden deneniyor…')}
            </p>
            <p className="mt-1 max-w-120 text-small">{translateText(error)}</p>
          </div>
          <div className="flex gap-2">
            <Button size="sm" onClick={() => void boot()}>
              {translate('Şimdi dene')}
            </Button>
            <Button size="sm" variant="secondary" onClick={signOut}>
              {translate('Çıkış yap')}
            </Button>
          </div>
        </>
      )}
    </main>
  );
}
