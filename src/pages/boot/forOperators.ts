import type { ComponentType } from 'react';
import { mayChange } from '../core/server/mayChange.ts';

type Load = () => Promise<ComponentType>;

/** Who may only watch gets a page that says so, not one full of keys that do nothing. */
export function forOperators(load: Load): Load {
  return async () => {
    if (await mayChange()) return load();
    return (await import('../control/visits/GuestPage.tsx')).GuestPage;
  };
}
