/** Going anywhere by typing a part of its name. */
export { QuickSwitcherMount } from './QuickSwitcherMount.tsx';
