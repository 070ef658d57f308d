import { createContext } from 'react';

/** What a colour is called where it is set, such as the colour of the theme that it equals; undefined for the rest. */
export const ColourNameContext = createContext<(colour: string) => string | undefined>(() => undefined);
