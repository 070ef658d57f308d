import { createContext } from 'react';
import type { HubPageId } from '../state/intent.ts';

/** The pages that this version has: nothing leads to others. */
export const KnownPagesContext = createContext<readonly HubPageId[]>([]);
