/** The server that `npm start` and `npm run dev` open on this computer, with the same data. */
import path from 'node:path';
import { LOCAL_PORT } from '../src/domain/address.ts';
import { DataInUse } from '../src/server/core/database.ts';
import { createServer, type KorvaServer, type ServerOptions } from '../src/server/server.ts';

export const port = Number(process.env.KORVA_PORT ?? LOCAL_PORT);

const folder = process.env.KORVA_DATA ?? path.join(import.meta.dirname, '../.data');

/** Where another Korva is in the way, it says so and ends the command. */
export async function openServer(options: ServerOptions = {}): Promise<KorvaServer> {
  try {
    return await createServer({ folder, port, log: console.error, ...options });
  } catch (error) {
    // With a host there are two ports.
    const { code, port: taken } = error as NodeJS.ErrnoException & { port?: number };
    const isPortTaken = code === 'EADDRINUSE';
    if (!isPortTaken && !(error instanceof DataInUse)) throw error;
    console.error(
      isPortTaken
        ? `Port ${taken} is taken by another program. KORVA_PORT chooses another.`
        : `Korva runs already with the data in ${folder}. KORVA_DATA chooses another folder.`,
    );
    process.exit(1);
  }
}
