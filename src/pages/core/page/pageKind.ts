// What this page is for, by its address. Imports nothing, so that everything may ask.
import type { ClientKind } from '#common/domain/live/hubMessages.ts';

export type SourceKind = Exclude<ClientKind, 'localcam-view'>;

/** Whether the route in the fragment carries the flag: "#/program?control=1" has "control=1". */
export function hasRouteFlag(hash: string, flag: string): boolean {
  return hash.includes(`?${flag}`) || hash.includes(`&${flag}`);
}

/** How the page presents itself to the service. */
export function sourceKind(hash = pageHash()): SourceKind {
  if (hasRouteFlag(hash, 'control=1')) return 'preview';
  if (hasRouteFlag(hash, 'ndi=1')) return 'app';
  if (hash.startsWith('#/program')) return 'obs-program';
  return hash.startsWith('#/overlay/') ? 'obs-overlay' : 'app';
}

/** A page that draws what goes on air, wherever it is shown; not one that an operator cues from. */
export function isBroadcastOutputPage(hash = pageHash()): boolean {
  return /^#\/(program|overlay\/)/.test(hash) && !hasRouteFlag(hash, 'control=1');
}

/**
 * Cars carry their league's numbers there: graphics show the same ones on air and in a preview, and commentators speak of
 * them. Operators' own pages need those of the simulator, which obeys no others.
 */
export function hasAirNumbers(hash = pageHash()): boolean {
  return /^#\/(program|overlay\/|commentator\b)/.test(hash);
}

/** All graphics together, on air or in the operator's monitor. */
export const isProgramPage = (): boolean => pageHash().startsWith('#/program');

/** A page whose picture goes out: a browser source of OBS or the page that video output captures. */
export function isOnAirPage(): boolean {
  if (!hasWindow() || isFramed()) return false;
  const hash = pageHash();
  if (hasRouteFlag(hash, 'ndi=1')) return !hasRouteFlag(hash, 'control=1');
  return sourceKind(hash).startsWith('obs-');
}

/** A look at the show inside the application; its cameras are placeholders. */
export function isPreviewPage(): boolean {
  // "?preview" alone is a source in OBS that shows one overlay at its own size.
  return sourceKind() === 'preview' || (hasWindow() && isFramed());
}

/** Opened with "?placeholder=1" before the fragment: the whole page lives on demo data and asks for no files. */
export function isDemoPage(): boolean {
  return hasRouteFlag(globalThis.location?.search ?? '', 'placeholder=1');
}

/** Captured as one picture: everything stands in its final state. */
export function isStillRender(): boolean {
  return pageQuery().get('still') === '1' || hasRouteFlag(pageHash(), 'still=1');
}

/** Pages on air always move; elsewhere the viewer's own preference counts. */
export function reducedMotionOn(): boolean {
  if (!hasWindow() || (isBroadcastOutputPage() && !isDemoPage())) return false;
  return matchMedia('(prefers-reduced-motion: reduce)').matches;
}

export function motionReduced(force = false): boolean {
  return force || reducedMotionOn();
}

function hasWindow(): boolean {
  return typeof window !== 'undefined';
}

function isFramed(): boolean {
  return window.top !== window;
}

function pageHash(): string {
  return globalThis.location?.hash ?? '';
}

function pageQuery(): URLSearchParams {
  return new URLSearchParams(globalThis.location?.search ?? '');
}
