/**
 * What floating layers agree on. Levels: full-window screens 40, dialogs 50, popovers 60, full-window
 * overlays 70, profile cards 80, menus 90, tooltips 100.
 */
import { createContext, type ReactNode, type SyntheticEvent, useContext } from 'react';

const Level = createContext(0);

/** Tells everything inside on which level it stands, so that popups opened there come out above it. */
export const ZLayer = ({ z, children }: { z: number; children: ReactNode }) => (
  <Level value={z}>{children}</Level>
);

export const useZIndex = (minimum: number): number => Math.max(minimum, useContext(Level) + 1);

const stop = (event: SyntheticEvent) => event.stopPropagation();

/**
 * For the outermost element of a layer: React hands its events on to whatever the layer was opened from, and a
 * row must not be clicked or dragged with its own menu.
 */
export const containedEvents = {
  onClick: stop,
  onDoubleClick: stop,
  onPointerDown: stop,
  onMouseDown: stop,
  onContextMenu: stop,
};

/**
 * Where tooltips and menus go: into the window of what they belong to, and there only what lies inside a full-screen
 * element is visible over it.
 */
export const portalRoot = ({ ownerDocument }: Element = document.body): HTMLElement =>
  (ownerDocument.fullscreenElement as HTMLElement | null) ?? ownerDocument.body;
