/** Texts of the rest of `renderer/shell`. */
export const shell = {} as const;
