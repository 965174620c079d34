import { currentLanguage, translate } from '../../core/translate.ts';

/** Makes an empty window look like the page: its styles, theme and language. */
export function copyStylesToPopout(popout: Document): void {
  copyStyles(popout);
  copyTheme(popout);
  popout.documentElement.lang = currentLanguage;
  popout.documentElement.translate = false;
  namePopout(popout, translate('KORVA · yayın'));
  Object.assign(popout.body.style, { margin: '0', height: '100vh', overflow: 'hidden', background: 'black' });
}

export function namePopout(popout: Document, title: string): void {
  popout.title = title;
}

/** Styles of pieces that are loaded later, and another theme, come to the window too. Returns what ends it. */
export function keepPopoutStyled(popout: Document): () => void {
  const styles = new MutationObserver(() => copyStyles(popout));
  styles.observe(document.head, { childList: true });
  const theme = new MutationObserver(() => copyTheme(popout));
  theme.observe(document.documentElement, { attributes: true });
  copyStyles(popout);
  return () => {
    styles.disconnect();
    theme.disconnect();
  };
}

/** In their order, and only those that aren't there yet: a second copy would load anew. */
function copyStyles(popout: Document): void {
  const copies = popout.head.querySelectorAll('style, link');
  const sources = document.head.querySelectorAll<HTMLStyleElement | HTMLLinkElement>(
    'style, link[rel="stylesheet"]',
  );
  [...sources].slice(copies.length).forEach((source) => {
    const copy = popout.importNode(source, true);
    // The window's own address is no place to start from.
    if (source instanceof HTMLLinkElement) copy.setAttribute('href', source.href);
    popout.head.append(copy);
  });
}

function copyTheme(popout: Document): void {
  const { style, dataset } = document.documentElement;
  const root = popout.documentElement;
  root.style.cssText = `${style.cssText}; color-scheme: dark`;
  for (const name of Object.keys(root.dataset)) delete root.dataset[name];
  Object.assign(root.dataset, dataset);
}
