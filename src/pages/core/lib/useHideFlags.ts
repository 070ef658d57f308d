/*
 * Reads one flag from the nearest HideContext, following its later changes.
 */
import { use } from 'react';
import { HideContext } from './contexts/HideContext.ts';

export function useHideFlags(): boolean {
  return use(HideContext).hideFlags;
}
