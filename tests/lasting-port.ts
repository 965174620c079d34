/**
 * For a server that is to come back where it was. The system gives such a port to nobody who asks for any, so it is
 * still free then.
 */
export const lastingPort = (): number => 20_000 + Math.floor(Math.random() * 12_000);
