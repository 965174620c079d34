const CODE_SPANS = /```[\s\S]*?```|`[^`\n]+`/g;
/** Neither blank nor punctuation: stands where a stretch was cut, so that no pattern takes a cut for an end. */
const CUT = '\u0001';

/** Changes a message text everywhere but inside code. */
export function outsideCode(text: string, transform: (text: string) => string): string {
  if (!text.includes('`')) return transform(text);

  const changed = (from: number, to: number) => {
    const before = from > 0 ? CUT : '';
    const after = to < text.length ? CUT : '';
    const stretch = transform(before + text.slice(from, to) + after);
    return stretch.slice(before.length, stretch.length - after.length);
  };

  let result = '';
  let end = 0;
  for (const span of text.matchAll(CODE_SPANS)) {
    result += changed(end, span.index) + span[0];
    end = span.index + span[0].length;
  }
  return result + changed(end, text.length);
}
