import { createContext } from 'react';

/** The overlay is held: its pop-ups and pages stay where they are. */
export const TimersPausedContext = createContext(false);
