/** Reads the fields of a request; what is missing, of another type or out of bounds is refused with a sentence. */
import { invalid } from './errors.ts';

/** Told where a rule has no sentence of its own. */
export const INVALID = 'İstek eksik ya da hatalı.';

interface TextRules {
  /** Counted in code points. */
  min?: number;
  max?: number;
  pattern?: RegExp;
  /** The sentence for a text that breaks a rule. */
  message?: string;
}

export class Fields<Name extends string = string> {
  readonly #values: Record<string, unknown>;

  constructor(values: unknown) {
    this.#values = isObject(values) ? values : {};
  }

  /** True when the field was sent, null included. */
  has(name: Name): boolean {
    return Object.hasOwn(this.#values, name) && this.#values[name] !== undefined;
  }

  raw(name: Name): unknown {
    return this.has(name) ? this.#values[name] : undefined;
  }

  text(name: Name, { min = 0, max = 4000, pattern, message = INVALID }: TextRules = {}): string {
    const value = this.raw(name);
    if (typeof value !== 'string') throw invalid(message);
    const length = value.length > max * 2 ? Infinity : [...value].length;
    // SQLite's texts end at a NUL: what comes after one would be lost.
    const isWhole = !value.includes('\0');
    if (!isWhole || length < min || length > max || pattern?.test(value) === false) throw invalid(message);
    return value;
  }

  /** A text, or null for null and for a text of blanks only. */
  textOrNull(name: Name, rules?: TextRules): string | null {
    const value = this.raw(name);
    if (value === null || (typeof value === 'string' && !value.trim())) return null;
    return this.text(name, rules);
  }

  optionalText(name: Name, rules?: TextRules): string | undefined {
    return this.has(name) ? this.text(name, rules) : undefined;
  }

  id(name: Name): string {
    return this.text(name, { min: 1, max: 64 });
  }

  idOrNull(name: Name): string | null {
    return this.raw(name) === null ? null : this.id(name);
  }

  flag(name: Name): boolean {
    const value = this.raw(name);
    if (typeof value !== 'boolean') throw invalid(INVALID);
    return value;
  }

  integer(name: Name, { min = 0, max = Number.MAX_SAFE_INTEGER, message = INVALID } = {}): number {
    const value = this.raw(name);
    if (!Number.isInteger(value) || (value as number) < min || (value as number) > max)
      throw invalid(message);
    return value as number;
  }

  number(name: Name, { min = -Infinity, max = Infinity, message = INVALID } = {}): number {
    const value = this.raw(name);
    if (typeof value !== 'number' || !(value >= min && value <= max)) throw invalid(message);
    return value;
  }

  /** A whole number of a query, brought within its bounds; what is missing or no number counts as the usual. */
  count(name: Name, usual: number, max: number, min = 1): number {
    const value = Math.trunc(Number(this.raw(name) || NaN));
    return Number.isNaN(value) ? usual : Math.min(Math.max(value, min), max);
  }

  oneOf<const Choice extends string | number>(
    name: Name,
    choices: readonly Choice[],
    message = INVALID,
  ): Choice {
    const choice = choices.find((c) => c === this.raw(name));
    if (choice === undefined) throw invalid(message);
    return choice;
  }

  time(name: Name): string {
    const time = Date.parse(this.text(name, { max: 64 }));
    const text = Number.isNaN(time) ? '' : new Date(time).toISOString();
    // Times are compared as texts: years of more than four digits would stand in the wrong place.
    if (text.length !== 24) throw invalid(INVALID);
    return text;
  }

  timeOrNull(name: Name): string | null {
    return this.raw(name) === null ? null : this.time(name);
  }

  /** A list of objects, each read by the same function. */
  list<Item>(name: Name, read: (item: Fields) => Item, { max = 1000, message = INVALID } = {}): Item[] {
    return this.#array(name, max, message).map((item) => {
      if (!isObject(item)) throw invalid(message);
      return read(new Fields(item));
    });
  }

  /** A list of at most `most` texts, each within the rules. */
  texts(name: Name, rules: TextRules = {}, most = 1000): string[] {
    return this.#array(name, most, rules.message ?? INVALID).map((value) =>
      new Fields({ value }).text('value', rules),
    );
  }

  ids(name: Name, most = 1000): string[] {
    return [...new Set(this.texts(name, { min: 1, max: 64 }, most))];
  }

  #array(name: Name, max: number, message: string): unknown[] {
    const value = this.raw(name);
    if (!Array.isArray(value) || value.length > max) throw invalid(message);
    return value;
  }
}

const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);
