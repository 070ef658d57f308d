/*
 * Hands out the whole LayoutEditContext value, so any change rerenders callers.
 */
import { use } from 'react';
import { LayoutEditContext, type LayoutEditState } from './contexts/LayoutEditContext.ts';

export function useLayoutEdit(): LayoutEditState {
  return use(LayoutEditContext);
}
