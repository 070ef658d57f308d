/*
 * Reads `hideClass` from the nearest `HideContext`; the component renders again when it changes.
 */
import { use } from 'react';
import { HideContext } from './HideContext.ts';

export function useHideClass(): boolean {
  return use(HideContext).hideClass;
}
