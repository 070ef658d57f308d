import { createContext } from 'react';

/** What the operator does with the layout of the program monitor. */
export interface LayoutEditState {
  editing: boolean;
  aspectLocked: boolean;
  /** Shown so that they can be placed, whether on air or not. */
  forcedKeys: readonly string[];
  hiddenKeys: readonly string[];
  activeKey: string | null;
  previewKey: string | null;
}

export const idleLayoutEdit: LayoutEditState = {
  editing: false,
  aspectLocked: true,
  forcedKeys: [],
  hiddenKeys: [],
  activeKey: null,
  previewKey: null,
};

export const LayoutEditContext = createContext(idleLayoutEdit);
