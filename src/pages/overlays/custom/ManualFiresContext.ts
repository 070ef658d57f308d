import { createContext } from 'react';

/** Trigger id → wall time in ms until which the operator's own fire lasts. */
export const ManualFiresContext = createContext<Readonly<Record<string, number>> | null>(null);
