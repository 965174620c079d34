import { translate } from '../../core/translate.ts';

/** Whether the bot's program runs. */
export const BotOnlinePill = ({ online }: { online: boolean }) => (
  <span className="bot-state" data-on={online}>
    {online ? translate('Çalışıyor') : translate('Çevrimdışı')}
  </span>
);
