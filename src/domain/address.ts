/** Where a Korva server on this computer listens, unless told otherwise. */
export const LOCAL_PORT = 4780;
