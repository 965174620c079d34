/*
 * Tells that the game at this table needs a newer version and offers the way to get it. Where the
 * desktop program has put its object on `window`, the button follows the state of the update. In a
 * plain browser, loading the page again is enough.
 */
import { Download, RefreshCw } from 'lucide-react';
import { reloadPage } from '../core/reload.ts';
import { translate } from '../core/translate.ts';
import { Button } from '../shell/kit/index.ts';
import { useUpdateStatus } from '../shell/titlebar/index.ts';

/** For a table of a game that only later versions know. */
export function UnsupportedGameNotice() {
  return (
    <div className="game-message">
      <p>{translate('Bu masadaki oyun uygulamanın yeni sürümünde. Güncelleyince oynayabilirsin.')}</p>
      {window.korva ? (
        <ProgramUpdate />
      ) : (
        <Button size="sm" onClick={reloadPage}>
          <RefreshCw size={16} aria-hidden />
          {translate('Sayfayı yenile')}
        </Button>
      )}
    </div>
  );
}

function ProgramUpdate() {
  const status = useUpdateStatus();
  // Both buttons call the same function, and only their words and icons differ by state.
  const install = () => window.korva?.installUpdate();
  if (status.state === 'ready') {
    return (
      <Button size="sm" onClick={install}>
        <RefreshCw size={16} aria-hidden />
        {translate('Güncelle ve yeniden başlat')}
      </Button>
    );
  }
  // It couldn't install itself, so none would ever be ready.
  if (status.state === 'manual') {
    return (
      <Button size="sm" onClick={install}>
        <Download size={16} aria-hidden />
        {translate('Yeni sürümü indir ({v})', { v: status.version })}
      </Button>
    );
  }
  // Every state other than `ready` and `manual` ends here. The text gives way to a button when the
  // status changes.
  return <p>{translate('Yeni sürüm iniyor; hazır olunca burada yeniden başlatabilirsin.')}</p>;
}
