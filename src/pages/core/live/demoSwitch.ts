// Whether the page fills gaps in the live data with an invented race.
import { listeners } from '../../../common/lib/listeners.ts';
import { hasRouteFlag, isDemoPage } from '../lib/pageKind.ts';

let switchedOn = false;
const changes = listeners<void>();

export function demoDataOn(): boolean {
  return switchedOn || isDemoPage() || hasRouteFlag(globalThis.location?.hash ?? '', 'placeholder=1');
}

/** For this page, until it is loaded again. A page whose address asks for demo data keeps it. */
export function setDemoData(on: boolean): void {
  if (on === switchedOn) return;
  switchedOn = on;
  changes.emit();
}

export const onDemoDataChange = changes.subscribe;
