// What the page knows of the pictures that it has tried. One that failed isn't tried again, so that no graphic shows a
// broken picture twice; but pages live for days, so those that the service may have owed them get another chance.
import { useSyncExternalStore } from 'react';
import { listeners } from '#common/lib/listeners.ts';
import { onServiceBack } from '../../core/live/pageClient.ts';

export type PictureState = 'loading' | 'ok' | 'error';

/** By address. */
const states = new Map<string, PictureState>();
const changes = listeners<void>();

/** Undefined for one that was neither loaded ahead nor has failed. */
export function pictureState(address: string): PictureState | undefined {
  return states.get(address);
}

/** Most pictures that can't be had are only late. */
const RETRY_MS = 5 * 60_000;

let stopWaiting: (() => void) | null = null;

export function markPictureFailed(address: string): void {
  if (states.get(address) === 'error') return;
  stopWaiting ??= onServiceBack(forgetFailures);
  states.set(address, 'error');
  tryLater(address);
  changes.emit();
}

/** By address: one that fails again after the service was away still has its last one. */
const retries = new Map<string, ReturnType<typeof setTimeout>>();

/** Out of sight: what stands in its place on air stays there until the picture has come. */
function tryLater(address: string): void {
  const found = () => {
    states.delete(address);
    changes.emit();
  };
  const retry = () => {
    if (states.get(address) !== 'error') return;
    if (typeof Image === 'undefined') return found();
    const image = new Image();
    image.onload = found;
    image.onerror = () => tryLater(address);
    image.src = address;
  };
  clearTimeout(retries.get(address));
  retries.set(address, setTimeout(retry, RETRY_MS));
}

function forgetFailures(): void {
  stopWaiting?.();
  stopWaiting = null;
  for (const [address, state] of states) if (state === 'error') states.delete(address);
  changes.emit();
}

/** Loads the pictures ahead of their moment; each of them once. */
export function preloadPictures(addresses: readonly string[]): void {
  for (const address of addresses) {
    if (states.has(address)) continue;
    states.set(address, 'loading');
    if (typeof Image === 'undefined') continue;
    const image = new Image();
    image.onload = () => states.set(address, 'ok');
    image.onerror = () => markPictureFailed(address);
    image.src = address;
  }
}

export type PictureSource = string | null | undefined;

/** The first address that is none and hasn't failed; null when none is left. */
export function useFirstPicture(sources: readonly PictureSource[]): string | null {
  return useSyncExternalStore(changes.subscribe, () => firstPicture(sources));
}

function firstPicture(sources: readonly PictureSource[]): string | null {
  return sources.find((source) => source && states.get(source) !== 'error') ?? null;
}
