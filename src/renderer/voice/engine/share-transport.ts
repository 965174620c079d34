/** What the browser is told about every picture that is sent: the codec, and what to start with. */

export const preferH264Codecs: () => void = () => {};

export const installSdpBitratePatch: () => void = () => {};
