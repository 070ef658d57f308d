// Designs are changed in the new studio, or in the theme editor where the operator has switched the studio off.
import { useSyncExternalStore } from 'react';
import { listeners } from '#common/lib/listeners.ts';

/** Whether this version has the theme editor of before, for those who prefer it. */
export const hasOldEditor: boolean = false;

const KEY = 'qor.labs.newStudio.v1';
const changes = listeners<void>();
/** Holds where the browser keeps nothing. */
let setHere = true;

export function newStudioFlag(): boolean {
  const stored = readStored();
  return stored === 'on' || (stored !== 'off' && setHere);
}

export function setNewStudioFlag(on: boolean): void {
  setHere = on;
  try {
    localStorage.setItem(KEY, on ? 'on' : 'off');
  } catch {
    // Until the page is closed it stays as it was set.
  }
  changes.emit();
}

export function useNewStudioFlag(): [on: boolean, set: (on: boolean) => void] {
  return [useSyncExternalStore(subscribe, newStudioFlag), setNewStudioFlag];
}

function subscribe(onChange: () => void): () => void {
  const stop = changes.subscribe(onChange);
  const onStorage = ({ key }: StorageEvent) => {
    if (key === KEY || key === null) onChange();
  };
  addEventListener('storage', onStorage);
  return () => {
    stop();
    removeEventListener('storage', onStorage);
  };
}

function readStored(): string | null {
  try {
    return localStorage.getItem(KEY);
  } catch {
    return null;
  }
}
