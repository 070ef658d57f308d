import { createContext } from 'react';

export interface StatePreview {
  readonly elementId: string;
  /** The state's id, or its place in the list. */
  readonly state: string;
  /** Its condition, as JSON: what other elements look like then belongs to the picture, too. */
  readonly when?: string | undefined;
}

/** The one state that an editor shows of an element, whether its condition holds or not. */
export const StatePreviewContext = createContext<StatePreview | null>(null);
