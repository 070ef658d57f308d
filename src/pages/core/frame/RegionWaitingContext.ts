import { createContext } from 'react';

/** The overlay waits until another one leaves its place on the screen. */
export const RegionWaitingContext = createContext(false);
