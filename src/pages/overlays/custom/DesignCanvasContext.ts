import { createContext } from 'react';

/** Below it, a graphic is being designed: crawls stand still and charts show samples. */
export const DesignCanvasContext = createContext(false);
