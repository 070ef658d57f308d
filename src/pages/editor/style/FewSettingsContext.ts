import { createContext } from 'react';

/** Only the usual settings are wanted: sections leave out what few people change. */
export const FewSettingsContext = createContext(false);
