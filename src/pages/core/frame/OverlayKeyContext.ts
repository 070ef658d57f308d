import { createContext } from 'react';

/** The overlay that a component is part of; its cue, settings and styles go by this key. */
export const OverlayKeyContext = createContext<string | null>(null);
