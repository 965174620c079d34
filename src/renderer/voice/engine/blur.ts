/** Blurs what is behind a person. */

export const blurInUse: () => boolean = () => false;

/** Answers what ends it. */
export const onBlurInUse: (listener: (inUse: boolean) => void) => () => void = () => () => {};
