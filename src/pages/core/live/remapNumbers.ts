// Cars of a league carry its numbers on air, whatever the simulator calls them.

import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { DisplayNumbers } from '#common/race/carNumber.ts';

/** Payloads are no deeper; theirs is the cost of each further level. */
const MAX_DEPTH = 8;

/** These say which number they mean. */
const exactNumbers: ReadonlySet<string> = new Set(['displayCarNumber', 'rosterCarNumber', 'simCarNumber']);

/** Null where cars carry the simulator's. */
export function displayNumbersOf({
  displayNumbers: byCust,
  displayNumbersBySim: bySim,
}: Pick<SessionPayload, 'displayNumbers' | 'displayNumbersBySim'>): DisplayNumbers | null {
  return byCust || bySim ? { byCust: byCust ?? {}, bySim: bySim ?? {} } : null;
}

/** The payload with the numbers that go on air; what holds none stays the same object. */
export function remapDisplayNumbers<T>(payload: T, numbers: DisplayNumbers): T {
  return remap(payload, numbers, 0) as T;
}

function remap(value: unknown, numbers: DisplayNumbers, depth: number): unknown {
  if (depth > MAX_DEPTH) return value;
  if (Array.isArray(value)) return remapItems(value, numbers, depth);
  return isRecord(value) ? remapFields(value, numbers, depth) : value;
}

function remapItems(items: readonly unknown[], numbers: DisplayNumbers, depth: number): readonly unknown[] {
  let copy: unknown[] | null = null;
  for (const [index, item] of items.entries()) {
    const changed = remap(item, numbers, depth + 1);
    if (changed === item) continue;
    copy ??= [...items];
    copy[index] = changed;
  }
  return copy ?? items;
}

function remapFields(
  record: Readonly<Record<string, unknown>>,
  numbers: DisplayNumbers,
  depth: number,
): Readonly<Record<string, unknown>> {
  let copy: Record<string, unknown> | null = null;
  const { carNumber } = record;
  if (typeof carNumber === 'string') {
    const shown = numberOfCar(carNumber, record.custId, numbers);
    if (shown !== undefined && shown !== carNumber)
      copy = { ...record, carNumber: shown, simCarNumber: carNumber };
  }
  for (const key of Object.keys(record)) {
    // The operator's own choices name cars as the simulator does.
    if (depth === 0 && (key === 'theme' || key === 'sceneConfig')) continue;
    const value = record[key];
    const changed =
      typeof value === 'string' ? numberIn(key, value, numbers) : remap(value, numbers, depth + 1);
    if (changed === value) continue;
    copy ??= { ...record };
    copy[key] = changed;
  }
  return copy ?? record;
}

function numberOfCar(carNumber: string, custId: unknown, { byCust, bySim }: DisplayNumbers) {
  return typeof custId === 'number' && custId > 0 ? byCust[custId] : entry(bySim, carNumber);
}

/** Texts such as `attackerCarNumber`. */
function numberIn(key: string, value: string, { bySim }: DisplayNumbers): string {
  return key.endsWith('CarNumber') && !exactNumbers.has(key) ? (entry(bySim, value) ?? value) : value;
}

/** A car number is any text, so only own entries count. */
function entry(bySim: Readonly<Record<string, string>>, carNumber: string): string | undefined {
  return Object.hasOwn(bySim, carNumber) ? bySim[carNumber] : undefined;
}
