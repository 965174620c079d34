/*
 * Subscribes to three preferences and applies each in an effect of its own, so changing one
 * doesn't apply the others again.
 */
import { useEffect } from 'react';
import { prefsStore } from '../core/stores/index.ts';

/** Brings zoom, text size and reduced motion from the preferences to the page. */
export function useAppearanceBasics(): void {
  const zoom = prefsStore((prefs) => prefs.zoom);
  const chatSize = prefsStore((prefs) => prefs.chatSize);
  const reduceMotion = prefsStore((prefs) => prefs.reduceMotion);
  const { style, dataset } = document.documentElement;
  useEffect(() => void window.korva?.setZoom(zoom), [zoom]);
  useEffect(() => style.setProperty('--chat-size', `${chatSize}px`), [chatSize, style]);
  // When the preference is off, the attribute is removed from the root element, not set to a false
  // value.
  useEffect(() => {
    if (reduceMotion) dataset.reduceMotion = '';
    else delete dataset.reduceMotion;
  }, [reduceMotion, dataset]);
}
