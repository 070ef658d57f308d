import { createContext } from 'react';

/** On in editors: built-in overlays inside a graphic show without waiting for their moment. */
export const EngineArmingContext = createContext(false);
