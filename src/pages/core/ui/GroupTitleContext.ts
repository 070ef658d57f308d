import { createContext } from 'react';

/** The heading of the group in which sections stand: none of them says it again. */
export const GroupTitleContext = createContext<string | null>(null);
