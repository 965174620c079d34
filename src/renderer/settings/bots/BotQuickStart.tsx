/*
 * Leads from a new bot to a running one in four steps that nobody ticks by hand. Whether a step is
 * done follows from `inServer`, `online` and the local `hasExample`. The example script is made
 * from the configured server address and can be saved or copied, and the start command is made
 * from the token. When the parent learns that the bot has connected, the new `online` ticks the
 * remaining steps that depend on it.
 */
import { Check, Copy, Download, ExternalLink, LoaderCircle } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { apiConfig } from '../../core/api/index.ts';
import { saveFile } from '../../core/save-file.ts';
import { translate, translateRich } from '../../core/translate.ts';
import { Button, IconButton } from '../../shell/kit/index.ts';
import { SettingsGroup } from '../../shell/settings-frame/index.ts';
import { copyNamedValue } from './copy-named-value.ts';
import { botRunCommand, exampleBotScript, TOKEN_PLACEHOLDER } from './example-bot.ts';

/**
 * Opened with `noopener,noreferrer`, so the new page gets neither a handle on this window nor a
 * referrer.
 */
const NODE_DOWNLOAD = 'https://nodejs.org/en/download';

interface Props {
  /** Only just made: then the command carries it. */
  token: string | null;
  /**
   * Ticks steps 2, 3 and 4 together, whatever was clicked here, because a connected bot must
   * already have a program that runs. With `online` true and `inServer` false, step 1 alone is
   * still open.
   */
  online: boolean;
  /**
   * Also false while the servers are being loaded, so step 1 can tick itself a moment after the
   * page opens.
   */
  inServer: boolean;
}

/** From a new bot to one that answers. The steps tick themselves off. */
export function BotQuickStart({ token, online, inServer }: Props) {
  // Lasts as long as this page is open. On a later visit step 3 is open again, unless the bot is
  // online.
  const [hasExample, setHasExample] = useState(false);
  const download = () => {
    // The script is put together in the browser at the click, with the API address already in it.
    // A Blob stores strings as UTF-8, and the type says so for whoever opens the file.
    const script = new Blob([exampleBotScript(apiConfig.baseUrl)], { type: 'text/javascript;charset=utf-8' });
    // The steps below speak of `bot.mjs` by name, so a new name has to be changed there too. The
    // `.mjs` ending makes Node.js read the file as an ES module without a package.json.
    saveFile(script, 'bot.mjs');
    setHasExample(true);
  };
  const copy = async () => {
    // Copying counts as having the example only if it worked. Otherwise step 3 stays open.
    if (await copyNamedValue(exampleBotScript(apiConfig.baseUrl), translate('Kod'))) setHasExample(true);
  };
  // Made once per render, so the line shown and the line copied are the same. The status under it
  // has three states: online gives a check mark, offline with a token a spinner, and offline
  // without one no icon but the advice to replace `TOKEN_PLACEHOLDER`. The last is the usual case
  // on a later visit, as the token is dropped when the page is left.
  const command = botRunCommand(token);
  return (
    <SettingsGroup title={translate('Hızlı başlangıç')}>
      <ol className="bot-steps">
        <Step number={1} title={translate('Botu bir sunucuya ekle')} done={inServer}>
          <p className="kit-hint">
            {inServer
              ? translate('Bot en az bir sunucuda.')
              : translate(
                  'Yukarıdaki “Sunucuya ekle” ile. Bot yalnızca bulunduğu sunucuların mesajlarını görür.',
                )}
          </p>
        </Step>
        <Step number={2} title={translate('Node.js’i kur (bir kez)')} done={online}>
          <p className="kit-hint">
            {translate(
              'Botu çalıştıran program. LTS sürümünü indirip kur; kurduktan sonra açık terminalleri kapatıp yeniden aç.',
            )}
          </p>
          <div className="my-2">
            <Button
              variant="secondary"
              size="sm"
              onClick={() => window.open(NODE_DOWNLOAD, '_blank', 'noopener,noreferrer')}
            >
              <ExternalLink size={16} aria-hidden />
              {translate('Node.js’i indir')}
            </Button>
          </div>
          <p className="kit-hint">
            {translateRich('Kurulu mu? Terminalde {cmd} yaz: v22 ya da üstü görünmeli.', {
              cmd: <code>node -v</code>,
            })}
          </p>
        </Step>
        <Step number={3} title={translate('Örnek kodu indir')} done={hasExample || online}>
          <p className="kit-hint">
            {translate(
              'Tek dosya, ek paket yok. !ping, !zar, !sec ve !yardim komutlarıyla gelir; yenisini eklemek bir satır.',
            )}
          </p>
          <div className="my-2 flex flex-wrap gap-2">
            <Button variant="secondary" size="sm" onClick={download}>
              <Download size={16} aria-hidden />
              {translate('bot.mjs indir')}
            </Button>
            <Button variant="ghost" size="sm" onClick={() => void copy()}>
              {translate('Kodu kopyala')}
            </Button>
          </div>
        </Step>
        <Step number={4} title={translate('Terminalde başlat')} done={online}>
          <p className="kit-hint">
            {navigator.userAgent.includes('Windows')
              ? translate(
                  'bot.mjs’in olduğu klasörü (genelde İndirilenler) aç, boş bir yere Shift + sağ tık → “Terminalde aç”, sonra bu komutu yapıştır:',
                )
              : translate('bot.mjs’in olduğu klasörde bir terminal aç ve bu komutu yapıştır:')}
          </p>
          <div className="bot-code">
            <code>{command}</code>
            <IconButton
              label={translate('Komutu kopyala')}
              onClick={() => void copyNamedValue(command, translate('Komut'))}
            >
              <Copy size={16} aria-hidden />
            </IconButton>
          </div>
          <p role="status" className="bot-progress">
            {online ? (
              <Check size={14} aria-hidden />
            ) : (
              token && <LoaderCircle size={14} aria-hidden className="kit-spinner" />
            )}
            <span>
              {online
                ? translate('Bot bağlandı. Bir metin kanalına !yardim yazıp dene.')
                : token
                  ? translate('Komut jetonunu içeriyor. Bot bağlanınca burası kendiliğinden güncellenir.')
                  : translate('{token} yerine jetonunu yaz. Jetonu kaybettiysen aşağıdan yenile.', {
                      token: TOKEN_PLACEHOLDER,
                    })}
            </span>
          </p>
          {!online && (
            <p className="kit-hint">
              {translate(
                '“node tanınmıyor” hatası: Node.js kurulu değil ya da kurduktan sonra terminal yeniden açılmadı. “Cannot find module”: terminal bot.mjs’in klasöründe değil.',
              )}
            </p>
          )}
        </Step>
      </ol>
    </SettingsGroup>
  );
}

interface StepProps {
  number: number;
  title: string;
  done: boolean;
  children: ReactNode;
}

/**
 * A finished step shows a check mark in place of its number but keeps its children, so the
 * instructions can be read and the command copied again later.
 */
const Step = ({ number, title, done, children }: StepProps) => (
  <li data-done={done}>
    <span className="step">{done ? <Check size={14} aria-hidden /> : number}</span>
    <div className="min-w-0 flex-1">
      <strong>{title}</strong>
      {children}
    </div>
  </li>
);
