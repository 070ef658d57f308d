import { createContext } from 'react';

/** Below it, an overlay that is switched off stays ready: it goes on counting, but shows nothing and needs no place. */
export const LayerOffContext = createContext(false);

/** Below it, the parts of a graphic leave the picture, each in its own way: its layer won't move. */
export const PartsLeaveContext = createContext(false);
