/** The animation features, in a chunk of their own. */
export { domAnimation } from 'motion/react';
