/** "!çal" and the like. */
const COMMAND = /!\p{L}[\p{L}\d-]*/gu;
/** What introduces a list of commands, at the end of the words before it. */
const LIST_HEADING = /[\s.:·]*(?:Yöneticiler|Herkes)?[\s:]*$/u;

/** Whoever makes a bot describes it in one text: what it does, then its commands. */
export function parseBotDescription(text: string): { tagline: string; commands: string[] } {
  const commands = text.match(COMMAND) ?? [];
  const about = commands[0] ? text.slice(0, text.indexOf(commands[0])) : text;
  const tagline = about.trim().replace(LIST_HEADING, '');
  return { tagline: tagline.endsWith('.') ? tagline : `${tagline}.`, commands: [...new Set(commands)] };
}
