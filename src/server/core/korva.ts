import type { Database } from './database.ts';
import type { Hub } from './hub.ts';
import type { Limits } from './limits.ts';
import type { Mail } from './mail.ts';
import type { Rights } from './rights.ts';

/** What every area works with. */
export interface Korva {
  db: Database;
  hub: Hub;
  rights: Rights;
  limits: Limits;
  /** Folder of uploaded files; made on first use. */
  filesFolder: string;
  /** Seals what has to be read again, such as the secrets of authenticator applications. */
  key: Buffer;
  /** The name by which a proxy leads here, with its port where that isn't 443. */
  name?: string;
  /** Where other computers reach this server; nothing where they don't. Networks come and go while it runs. */
  address: () => string | undefined;
  /** Where people in voice channels and calls meet. */
  rooms: RoomsAccess;
  /** Mails that would be sent; without it the server has no e-mail. */
  outbox?: Mail[];
  /** One change: all of it is stored, then its events go out; or none of it. */
  change: <Result>(work: () => Result) => Result;
  log: (line: string, error?: unknown) => void;
}

/** A server of media rooms: this one's own, or a LiveKit server. */
export interface RoomsAccess {
  address: string;
  key: string;
  secret: string;
  isOwn: boolean;
}
