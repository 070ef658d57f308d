import { createContext } from 'react';

/** Whether overlays that are forced into view show as much as they ever may: how much of the picture is theirs? */
export const FullSamplesContext = createContext(false);
