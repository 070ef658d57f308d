import { createContext } from 'react';

/** What an overlay leaves out because the field has only one of it, or because the operator says so. */
export const HideContext = createContext({ hideClass: false, hideFlags: false });
