import { createContext } from 'react';

/** Closes the tool around, for what leads on to another place. */
export const CloseToolContext = createContext<() => void>(() => {});
