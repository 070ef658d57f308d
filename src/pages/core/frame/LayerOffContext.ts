import { createContext } from 'react';

/** Below it, an overlay that is switched off leaves, or stays ready: then it goes on counting, but shows nothing. */
export const LayerOffContext = createContext(false);

/** It has left the picture, and needs no place there any more. */
export const LayerGoneContext = createContext(false);

/** Below it, the parts of a graphic leave the picture, each in its own way: its layer won't move. */
export const PartsLeaveContext = createContext(false);
