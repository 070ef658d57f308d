import { createContext } from 'react';

/** True in a window that shows one panel alone: there the panel has no frame of the control window around it. */
export const OwnWindowContext = createContext(false);
