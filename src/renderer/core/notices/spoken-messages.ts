/** Who writes what, for screen readers. A busy evening is told in few words. */
import type { Message } from '../../../domain/records.ts';
import { say } from '../say.ts';
import { displayText } from '../store/lookups.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';
import { translate } from '../translate.ts';
import { messagePreviewText } from './message-preview.ts';

const GAP_MS = 4000;
const MOST_WHOLE = 3;

interface News {
  from: string;
  line: string;
}

let waiting: News[] = [];
let timer: ReturnType<typeof setTimeout> | undefined;

/** The first is said at once, what comes soon after it together. */
export function sayMessage(message: Message, from: string): void {
  const text = noticeText(message);
  waiting.push({ from, line: message.kind === 'join' ? text : `${from}: ${text}` });
  if (timer === undefined) sayWaiting();
}

function sayWaiting(): void {
  const news = waiting;
  waiting = [];
  timer = news.length ? setTimeout(sayWaiting, GAP_MS) : undefined;
  if (news.length <= MOST_WHOLE) {
    for (const { line } of news) say(line);
    return;
  }
  const names = [...new Set(news.map(({ from }) => from))].join(', ');
  say(`${translate('{n} yeni mesaj', { n: news.length })}: ${names}`);
}

emptyOnSignOut(() => void (waiting = []));

/** What a notice says of a message. */
export const noticeText = (message: Message): string =>
  message.kind === 'join'
    ? translate('{name} sunucuya katıldı', { name: message.author.display_name })
    : messagePreviewText(message, displayText(message.content, message.channel_id));
