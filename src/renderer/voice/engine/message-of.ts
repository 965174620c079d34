import { translate } from '../../core/translate.ts';

/** What a failure says, for people and for the log. */
export const messageOf = (error: unknown): string => (error instanceof Error ? error.message : String(error));

/** The room's server answers, but sound and picture don't reach it: they go another way, which many networks close. */
export const blockedText = (): string =>
  translate(
    'Ağın ya da sunucunun güvenlik duvarı sesi (UDP) geçirmiyor. Başka bir ağda, örneğin telefonunun internetiyle dene.',
  );
