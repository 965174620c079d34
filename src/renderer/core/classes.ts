/** Joins class names: texts, lists and the keys whose value holds, with single blanks between them. */
export { clsx as joinClassNames } from 'clsx';
