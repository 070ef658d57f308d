// Whether the page fills gaps in the live data with an invented race. What is on air never does, so the race is fetched
// when a page first asks for it.
import type { Topic, TopicPayloads } from '#common/domain/live/payloads.ts';
import { listeners } from '#common/lib/listeners.ts';
import { hasRouteFlag, isDemoPage } from '../page/pageKind.ts';
import type { liveOrDemo } from './demoData.ts';

let switchedOn = false;
/** The page's address, which stays the same while it lives, asks for demo data. */
let isAddressed: boolean | undefined;
let fill: typeof liveOrDemo | null = null;
let isAskedFor = false;
const changes = listeners<void>();

export function demoDataOn(): boolean {
  isAddressed ??= isDemoPage() || hasRouteFlag(globalThis.location?.hash ?? '', 'placeholder=1');
  return switchedOn || isAddressed;
}

/** For this page, until it is loaded again. A page whose address asks for demo data keeps it. */
export function setDemoData(on: boolean): void {
  if (on === switchedOn) return;
  switchedOn = on;
  changes.emit();
}

/** Hears the switch, and the arrival of the invented race. */
export const onDemoDataChange = changes.subscribe;

/** What fills the gaps; null while demo data is off or still on its way. */
export function demoFill(): typeof liveOrDemo | null {
  if (!demoDataOn()) return null;
  if (!isAskedFor) loadFill();
  return fill;
}

/** The live payload; while demo data is on, the invented one where there is too little live data. */
export function withDemoFallback<T extends Topic>(
  topic: T,
  payload: TopicPayloads[T] | null,
): TopicPayloads[T] | null {
  const filled = demoFill();
  return filled ? filled(topic, payload) : payload;
}

function loadFill(): void {
  isAskedFor = true;
  import('./demoData.ts').then(
    ({ liveOrDemo }) => {
      fill = liveOrDemo;
      changes.emit();
    },
    (error: unknown) => console.warn('[QOR] the demo data could not be loaded:', error),
  );
}
