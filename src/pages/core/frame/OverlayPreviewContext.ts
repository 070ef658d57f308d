import { createContext } from 'react';

/** Below it, overlays are looked at by the operator and are not on air. */
export const OverlayPreviewContext = createContext(false);
