import { createContext } from 'react';

/** Below it, everything keeps the last live data that it saw. */
export const LiveDataPausedContext = createContext(false);
