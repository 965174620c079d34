/*
 * Picks the heading for the very beginning of a chat by the channel's kind. Conversations and
 * voice chats leave early for components of their own, while forum posts and the remaining kinds
 * are put together in place. Each path ends in `Start`, which alone holds the markup, so a change
 * of layout there reaches every kind. Nothing is remembered here: the output follows from the
 * channel that is passed in.
 */
import type { ReactNode } from 'react';
import { translate, translateRich } from '../../core/translate.ts';
import { ChannelKindIcon } from '../../shell/channels/ChannelKindIcon.tsx';
import { Avatar, Users, UserTag } from '../../shell/kit/index.ts';
import type { ChatChannel, ConversationChannel } from '../shared/chat-channel.ts';

/** Stands above the first message ever. */
export function ChannelStart({ channel }: { channel: ChatChannel }) {
  const { kind, name } = channel;
  // Leaves before the glyph is made: a conversation shows an avatar or the group icon instead of a
  // channel icon.
  if (kind === 'dm') return <DmStart channel={channel} />;
  if (kind === 'voice') return <VoiceChatStart name={name} />;
  const glyph = <ChannelKindIcon kind={kind} size={32} />;
  if (kind === 'forum_post') {
    return (
      <Start glyph={glyph} title={name}>
        {translate('Gönderinin başı. Yanıtlar bu gönderinin içinde kalır.')}
      </Start>
    );
  }
  return (
    <Start glyph={glyph} title={translate('#{name} kanalına hoş geldin', { name })}>
      {kind === 'announcement'
        ? translate(
            '#{name} duyuru kanalının başlangıcı. Burada yalnızca yöneticiler yazar; başka sunucular takip edebilir.',
            { name },
          )
        : translate('#{name} kanalının başlangıcı burası. İlk mesajı sen yaz.', { name })}
    </Start>
  );
}

const VoiceChatStart = ({ name }: { name: string }) => (
  <Start glyph={<ChannelKindIcon kind="voice" size={32} />} title={translate('{name} sohbeti', { name })}>
    {translate(
      'Ses kanalının yazışmaları burada. Kanalı görebilen herkes okuyabilir; sesten çıkınca da kalır.',
    )}
  </Start>
);

function DmStart({ channel: { name, dm } }: { channel: ConversationChannel }) {
  const [partner] = dm.recipients;
  // A conversation for two without a partner in `recipients` falls back to the group's heading,
  // since the avatar, the user name and the tag below can't do without one.
  if (dm.kind === 'group' || !partner) {
    return (
      <Start glyph={<Users size={32} aria-hidden />} title={name}>
        {translate('Grubun başlangıcı burası. Yazdıkların yalnızca bu gruptakilere gider.')}
      </Start>
    );
  }
  return (
    <Start
      glyph={<Avatar user={partner} size={80} />}
      title={name}
      under={
        <>
          {partner.username}
          <UserTag user={partner} />
        </>
      }
    >
      {translateRich('{name} ile özel mesajlarının başlangıcı burası.', {
        name: <strong>{partner.display_name}</strong>,
      })}
    </Start>
  );
}

interface StartProps {
  glyph: ReactNode;
  title: string;
  /**
   * Left out, its paragraph isn't drawn at all.
   */
  under?: ReactNode;
  children: ReactNode;
}

const Start = ({ glyph, title, under, children }: StartProps) => (
  <header className="chat-start">
    {glyph}
    <h2>{title}</h2>
    {under && <p className="text-muted">{under}</p>}
    <p>{children}</p>
  </header>
);
