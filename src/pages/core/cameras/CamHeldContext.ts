import { createContext } from 'react';

/** Cameras below stand still and open no connection. */
export const CamHeldContext = createContext(false);
