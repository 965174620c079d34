import type { ServerPermissions } from '../../../domain/permissions.ts';
import type { Server } from '../../../domain/records.ts';

/** What each page of a server's settings is given. */
export interface ServerPageProps {
  server: Server;
  /** What I may do there. */
  access: ServerPermissions;
}
