/*
 * Lists ready-made request lines for someone writing a bot, each under a label and with a button
 * that copies it. The lines are built anew on each render from the configured base address, so
 * they point at the server this client itself talks to. What can't be known here, such as the
 * token or the channel, stands in them as a translated placeholder.
 */
import { Copy } from 'lucide-react';
import { apiConfig } from '../../core/api/index.ts';
import { translate, translateWithContext } from '../../core/translate.ts';
import { IconButton } from '../../shell/kit/index.ts';
import { copyNamedValue } from './copy-named-value.ts';

/** How a bot signs in, and what it asks for most. */
export const BotApiReference = () => (
  <ul className="bot-api">
    {apiLines(apiConfig.baseUrl).map(({ label, value }) => (
      <li key={label}>
        <span>{label}</span>
        <code title={value}>{value}</code>
        <IconButton
          label={translate('{name}: kopyala', { name: label })}
          onClick={() => void copyNamedValue(value, label)}
        >
          <Copy size={16} aria-hidden />
        </IconButton>
      </li>
    ))}
  </ul>
);

function apiLines(server: string): { label: string; value: string }[] {
  const token = translate('<jeton>');
  const channel = translate('<kanal>');
  const message = `${server}/api/messages/${translate('<mesaj>')}`;
  const messages = `${server}/api/channels/${channel}/messages`;
  return [
    { label: translate('Kimlik doğrulama'), value: `Authorization: Bot ${token}` },
    {
      label: translate('Canlı olaylar'),
      value: `${server.replace(/^http/, 'ws')}/api/gateway?token=Bot%20${token}`,
    },
    {
      label: translateWithContext('bot api', 'Mesaj gönder'),
      value: `POST ${messages}  { "content": "…", "reply_to_id": "…" }`,
    },
    { label: translate('Mesajları oku'), value: `GET ${messages}?limit=50` },
    { label: translate('Mesajı düzenle'), value: `PATCH ${message}  { "content": "…" }` },
    { label: translate('Mesajı sil'), value: `DELETE ${message}` },
    { label: translate('Tepki ekle'), value: `PUT ${message}/reactions/${translate('<emoji>')}` },
    { label: translate('Sunucu ayrıntısı'), value: `GET ${server}/api/servers/${translate('<sunucu>')}` },
  ];
}
