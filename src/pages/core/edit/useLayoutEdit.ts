/*
 * Gives a component the layout editor's state from the nearest provider.
 */
import { use } from 'react';
import { LayoutEditContext, type LayoutEditState } from './LayoutEditContext.ts';

export function useLayoutEdit(): LayoutEditState {
  return use(LayoutEditContext);
}
