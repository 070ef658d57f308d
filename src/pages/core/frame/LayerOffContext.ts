import { createContext } from 'react';

/** Below it, an overlay that is switched off stays ready: it goes on counting, but shows nothing and needs no place. */
export const LayerOffContext = createContext(false);
