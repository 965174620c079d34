/** What a failure says, for people and for the log. */
export const messageOf = (error: unknown): string => (error instanceof Error ? error.message : String(error));
