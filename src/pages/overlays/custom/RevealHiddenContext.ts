import { createContext } from 'react';

/** On in editors: elements whose condition doesn't hold are drawn all the same, and marked. */
export const RevealHiddenContext = createContext(false);
