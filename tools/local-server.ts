/** The server that `npm start` and `npm run dev` open on this computer, with the same data. */
import { DataInUse } from '../src/server/core/database.ts';
import { createServer, type KorvaServer, type ServerOptions } from '../src/server/server.ts';
import { dataFolder, port } from './settings.ts';

/** Where it can't run, it says why and ends the command. */
export async function openServer(options: ServerOptions = {}): Promise<KorvaServer> {
  try {
    const server = await createServer({ folder: dataFolder, port, log: console.error, ...options });
    // Loading the media rooms stops everything for a moment: better now than in the middle of an evening.
    setTimeout(() => void import('../src/server/rooms/room-server.ts'), 5000).unref();
    return server;
  } catch (error) {
    const reason = reasonOf(error as Failure);
    if (!reason) throw error;
    console.error(reason);
    process.exit(1);
  }
}

/** From the network, the disk or SQLite. */
type Failure = NodeJS.ErrnoException & { port?: number; errcode?: number };

/** What the user can do something about; nothing for a mistake of the program. */
function reasonOf(error: Failure): string | undefined {
  const { code, errcode, syscall, message, port: taken } = error;
  if (error instanceof DataInUse) {
    return `Korva runs already with the data in ${dataFolder}. KORVA_DATA chooses another folder.`;
  }
  // With a host there are two ports.
  if (code === 'EADDRINUSE') return `Port ${taken} is taken by another program. KORVA_PORT chooses another.`;
  if (code === 'ERR_SOCKET_BAD_PORT' || syscall === 'listen' || syscall === 'getaddrinfo') {
    return `Korva can't listen where KORVA_HOST and KORVA_PORT say: ${message}`;
  }
  // SQLite's 1 is a statement that it doesn't understand.
  if (syscall || (errcode ?? 1) !== 1) {
    return `Korva can't use the data in ${dataFolder} (KORVA_DATA chooses another folder): ${message}`;
  }
  return undefined;
}
