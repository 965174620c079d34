/** Messages that the server sends; it writes them in Turkish. */
export const server = {} as const;
