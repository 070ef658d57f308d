import { createContext } from 'react';

export interface ShowingOverlay {
  key: string;
  /** Overlays that stay beside it. */
  keepUp: readonly string[];
  /** The race is seen through it, so that nothing may stay below it, not even another one that has the screen. */
  hasWindows?: boolean;
  /** It goes. The others come back a moment later, unless another one follows it. */
  leaves?: true;
}

export interface ShowingOverlays {
  /** Some overlay has the whole screen. */
  active: boolean;
  showing: readonly ShowingOverlay[];
  report: (key: string, on: boolean, keepUp?: readonly string[], hasWindows?: boolean) => void;
}

/** The overlays that have taken over the screen, for those that make room. */
export const ShowingOverlaysContext = createContext<ShowingOverlays>({
  active: false,
  showing: [],
  report: () => {},
});
