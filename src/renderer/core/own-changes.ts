/**
 * Changing something on the server so that it shows here at once.
 *
 * The changes of one subject are sent one after another, and of those that wait only the newest. What the server tells
 * of the subject meanwhile may be older than they are, my own last change but one for instance: `withOwnChange` keeps
 * the newest in its place. Once all has come that the server said before its last answer, its word counts again. So a
 * refused change goes by itself.
 */
import { inThisSession, pause } from './api/account-session.ts';
import { gateway } from './gateway/index.ts';
import { emptyOnSignOut } from './stores/sign-out.ts';

/** What is changed, with the ids that tell it from others of its kind. */
export type Subject =
  | 'status'
  | 'custom_status'
  | 'dm_privacy'
  | 'email prefs'
  | 'rail'
  | `${'layout' | 'reaction' | 'reminder' | 'roles' | 'saved' | 'voice' | 'vote'} ${string}`;

interface OwnChange<Value> {
  subject: Subject;
  /** What is shown without the change. */
  before: Value;
  value: Value;
  show: (value: Value) => void;
  /** `told` is what the server had, as far as is known. */
  send: (value: Value, told: Value) => Promise<unknown>;
  /** Puts a newer value over an older one, where a value holds only a part of the whole. */
  join?: (older: Value, newer: Value) => Value;
  /** So many milliseconds may bring further changes before one is sent. */
  delay?: number;
}

interface UnderWay<Value> {
  newest: OwnChange<Value>;
  sent?: OwnChange<Value>;
  /** What was sent and hasn't come back as the server's word yet, in the order in which it must. */
  echoes: Value[];
  told: Value;
  /** The server has told something since the last request began. */
  isHeard: boolean;
  settled: Promise<void>;
}

const underWay = new Map<Subject, UnderWay<unknown>>();
/** What a change itself shows isn't the server's word, nor is what a load repeats of it. */
let isShowing = false;

/**
 * Fulfilled when the server has taken the change, with false if a newer one of the subject has taken its place. Fails
 * with the server's refusal, when the page shows again what the server has.
 */
export async function changeAtOnce<Value>(change: OwnChange<Value>): Promise<boolean> {
  const { subject, value, before } = change;
  const known = underWay.get(subject) as UnderWay<Value> | undefined;
  const own = known ? { ...change, value: joined(change, known.newest.value, value) } : change;
  const entry = known ?? begin(own, before);
  entry.newest = own;
  show(own, own.value);
  try {
    await entry.settled;
  } catch (error) {
    if (entry.newest === own) throw error;
  }
  return entry.newest === own;
}

/** What to show when the server tells this of a subject. */
export function withOwnChange<Value>(subject: Subject, told: Value): Value {
  const entry = underWay.get(subject) as UnderWay<Value> | undefined;
  if (!entry || isShowing) return told;
  const { newest, echoes } = entry;
  const isLate = !isOvertaken(entry);
  const echo = echoes.findIndex((value) => JSON.stringify(value) === JSON.stringify(told));
  echoes.splice(0, echo + 1);
  entry.isHeard = true;
  entry.told = joined(newest, entry.told, told);
  return isLate ? joined(newest, told, newest.value) : told;
}

/**
 * Takes what a request has brought, with the news that came meanwhile: nothing of that is told anew. My changes then
 * come on top of it.
 */
export function underOwnChanges(take: () => void): void {
  whileShowing(take);
  for (const entry of underWay.values()) if (!isOvertaken(entry)) show(entry.newest, entry.newest.value);
}

/** What the server has of a subject that is shown like this. */
export const withoutOwnChange = <Value>(subject: Subject, shown: Value): Value =>
  isShowing ? shown : ((underWay.get(subject) as UnderWay<Value> | undefined)?.told ?? shown);

/** Whatever follows the echo of the newest change is newer. */
const isOvertaken = <Value>({ newest, sent, echoes }: UnderWay<Value>): boolean =>
  newest === sent && !echoes.length;

function begin<Value>(newest: OwnChange<Value>, told: Value): UnderWay<Value> {
  // A moment later: whoever sees the change may change it again at once.
  const settled = inThisSession(Promise.resolve()).then(() => bring(entry));
  const entry: UnderWay<Value> = { newest, echoes: [], told, isHeard: false, settled };
  underWay.set(newest.subject, entry as UnderWay<unknown>);
  return entry;
}

async function bring<Value>(entry: UnderWay<Value>): Promise<void> {
  const { subject } = entry.newest;
  let sent: OwnChange<Value>;
  let refusal: { error: unknown } | undefined;
  do {
    const { delay } = entry.newest;
    if (delay) await pause(delay);
    entry.sent = sent = entry.newest;
    entry.echoes.push(sent.value);
    entry.isHeard = false;
    refusal = undefined;
    try {
      await inThisSession(sent.send(sent.value, entry.told));
    } catch (error) {
      refusal = { error };
      entry.echoes.pop();
    }
    const isAllHeard = sent !== entry.newest || (await inThisSession(gateway.caughtUp()));
    if (!refusal && !(entry.isHeard && isAllHeard)) entry.told = joined(sent, entry.told, sent.value);
  } while (sent !== entry.newest);
  underWay.delete(subject);
  if (entry.told !== sent.value) show(sent, entry.told);
  if (refusal) throw refusal.error;
}

const joined = <Value>({ join }: OwnChange<Value>, older: Value, newer: Value): Value =>
  join ? join(older, newer) : newer;

const show = <Value>(change: OwnChange<Value>, value: Value): void => whileShowing(() => change.show(value));

function whileShowing(work: () => void): void {
  const wasShowing = isShowing;
  isShowing = true;
  try {
    work();
  } finally {
    isShowing = wasShowing;
  }
}

emptyOnSignOut(() => underWay.clear());
