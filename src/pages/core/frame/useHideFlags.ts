/*
 * Reads `hideFlags` from the nearest `HideContext`; the component renders again when it changes.
 */
import { use } from 'react';
import { HideContext } from './HideContext.ts';

export function useHideFlags(): boolean {
  return use(HideContext).hideFlags;
}
