/** How long a line stays, for readers that come late to it. */
const STAYS_MS = 10_000;

const region = document.createElement('div');
region.setAttribute('aria-live', 'polite');
region.className = 'sr-only';
document.body.append(region);

/** Tells screen readers, once they have finished a sentence, what others see at a glance or know by a tone. */
export function say(text: string): void {
  const line = document.createElement('p');
  line.textContent = text;
  region.append(line);
  setTimeout(() => line.remove(), STAYS_MS);
}
