import { createContext, type ReactNode } from 'react';

/** What stands first in the bar, in place of the way home. */
export const BarStartContext = createContext<ReactNode>(null);
