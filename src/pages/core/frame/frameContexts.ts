import { createContext } from 'react';

/** The element that the overlay is drawn in; null outside of a frame and before it stands. */
export const FrameRootContext = createContext<HTMLElement | null>(null);

/** How far the operator has moved the overlay down, in stage pixels, and how much it is stretched. */
export const LayoutOffsetContext = createContext({ y: 0, scaleY: 1 });

/** The overlay is kept off the picture or lies below another: what it draws meanwhile is seen by nobody. */
export const UnseenContext = createContext(false);

/** A setting, the camera or its place on the screen keeps the overlay off the picture: it takes that from nobody. */
export const KeptOffContext = createContext(false);

/** The overlay stands in a graphic that is more than the overlay's own design. */
export const PartOfGraphicContext = createContext(false);
