/*
 * Components that call this render again whenever the nearest HideContext changes.
 */
import { use } from 'react';
import { HideContext } from './contexts/HideContext.ts';

export function useHideClass(): boolean {
  return use(HideContext).hideClass;
}
