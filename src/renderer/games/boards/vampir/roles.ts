/** What the roles are called, and what the village says about its dead. */
import type { DeathCause, VampirLogEntry, VampirRole } from '../../../../domain/games/vampir.ts';
import type { ContextKey, TextKey } from '../../../catalog/index.ts';
import { translateWithContext, uiLocale } from '../../../core/translate.ts';

/**
 * Both texts are translation keys, not finished words. `name` is looked up in the context 'rol',
 * with a count, by `roleName`; `goal` is a plain key.
 */
interface VampirRoleInfo {
  name: ContextKey<'rol'>;
  /**
   * Goes into inline styles as it is, for pills, names and the night tone of the tokens.
   */
  color: string;
  goal: TextKey;
}

/**
 * The record type demands an entry for each role, so a new role fails to compile until it has a
 * name, colour and goal.
 */
export const VAMPIR_ROLES: Record<VampirRole, VampirRoleInfo> = {
  vampir: {
    name: 'Vampir',
    color: '#ff4d5e',
    goal: 'Her gece arkadaşlarınla bir köylüyü ısır. Gündüz köylü gibi davran; sayınız köylülere yetişince kazanırsınız.',
  },
  koylu: {
    name: 'Köylü',
    color: '#e6c88f',
    goal: 'Gece uyursun. Gündüz konuş, şüphelendiğini oyla; bütün vampirler ölünce köy kazanır.',
  },
  doktor: {
    name: 'Doktor',
    color: '#4fd18b',
    goal: 'Her gece birini koru; ısırılırsa ölmez. Aynı kişiyi iki gece üst üste koruyamazsın, kendini bir kez korursun.',
  },
  gozcu: {
    name: 'Gözcü',
    color: '#b49bff',
    goal: 'Her gece birine bak: vampir mi, değil mi öğren. Bildiğini gündüz dikkatli paylaş; vampirler seni arar.',
  },
  avci: {
    name: 'Avcı',
    color: '#ffa04d',
    goal: 'Köyün yanındasın. Ölünce son bir atış yaparsın: yanında birini götürürsün.',
  },
  soytari: {
    name: 'Soytarı',
    color: '#ff7ad9',
    goal: 'Kimsenin yanında değilsin. Köyü seni asmaya ikna et: asılırsan tek başına kazanırsın.',
  },
};

/** `n`: for so many of them. */
export const roleName = (role: VampirRole, n = 1): string =>
  translateWithContext('rol', VAMPIR_ROLES[role].name, { n });
/** In capitals of the language that is shown. */
export const roleCaps = (role: VampirRole): string => roleName(role).toLocaleUpperCase(uiLocale);

/**
 * Just the roles that choose somebody at night; for the others the lookup gives undefined, which
 * callers have to handle. `toneOf` in the seat token tests for the same three.
 */
export const NIGHT_PROMPTS: Partial<Record<VampirRole, TextKey>> = {
  vampir: 'Kurbanını seç: çemberden birine dokun.',
  doktor: 'Bu gece kimi koruyacaksın?',
  gozcu: 'Kimin vampir olduğuna bakacaksın?',
};

/**
 * These are phrases without a name, to be shown next to one, unlike the whole sentences of
 * `LOG_TEXTS`.
 */
export const DEATH_CAUSE_TEXTS: Record<DeathCause, TextKey> = {
  bite: 'gece ısırıldı',
  hanged: 'köy tarafından asıldı',
  shot: 'avcının okuyla öldü',
};

/**
 * Texts with `{name}` need an entry with a seat. The others, such as 'nohang', can have a null
 * seat because they name nobody.
 */
export const LOG_TEXTS: Record<VampirLogEntry['kind'], TextKey> = {
  bite: '{name} gece ısırıldı',
  hanged: '{name} asıldı',
  shot: '{name} avcının okuyla öldü',
  saved: 'Doktor birini kurtardı',
  quiet: 'Sessiz bir gece geçti',
  nohang: 'Kimse asılmadı',
  noshot: 'Avcı ateş etmedi',
};
