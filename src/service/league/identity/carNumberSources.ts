import type { NumberClash } from '#common/domain/bridge/roster.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { normaliseCarNumber } from '#common/race/carNumber.ts';
import type { Crews, LeagueStubs, NumberSources } from '../contracts.ts';

interface Wish {
  /** As it is compared. */
  number: string;
  /** "07" isn't "7" to viewers. */
  shown: string;
  from: 'hub' | 'override';
}
interface Entrant {
  custId: number;
  driver: string;
  simNumber: string;
  wish: Wish | undefined;
}

/**
 * The numbers that league and operator want, as far as no two cars then show the same. Who shares a car
 * with others shows their number while he has none of his own.
 */
export function carNumberSources(
  stubs: LeagueStubs,
  overrides: SceneConfig['onAirOverrides'],
  cars: readonly SimCar[],
  crews: Crews = new Map(),
): NumberSources {
  const wishes = new Map<number, Wish>();
  const wish = (custId: number, asked: string | undefined, from: Wish['from']) => {
    const shown = (asked ?? '').trim().toUpperCase();
    if (custId > 0 && shown) wishes.set(custId, { number: normaliseCarNumber(shown), shown, from });
  };
  for (const [custId, { stubCarNumber }] of stubs) wish(custId, stubCarNumber, 'hub');
  for (const [custId, { number }] of Object.entries(overrides)) wish(Number(custId), number, 'override');
  for (const [custId, others] of crews) {
    const theirs = others.map((id) => wishes.get(id)).find(Boolean);
    if (theirs && !wishes.has(custId)) wishes.set(custId, theirs);
  }

  const field = new Map<number, Entrant>();
  for (const { custId, carNumber, driverName } of cars) {
    if (custId <= 0 || field.has(custId)) continue;
    if (isContent(wishes.get(custId), carNumber)) wishes.delete(custId);
    const driver = driverName || `#${custId}`;
    field.set(custId, { custId, driver, simNumber: carNumber, wish: wishes.get(custId) });
  }
  const others = cars
    .filter(({ custId }) => custId <= 0)
    .map(({ carNumber }) => normaliseCarNumber(carNumber));
  const held = holdClashes([...field.values()], new Set(others));

  const byCust: Record<number, string> = {};
  const bySim: Record<string, string> = {};
  for (const [custId, { shown }] of wishes) {
    // Tables that name the others of his car must not give it another number than it shows.
    if ([custId, ...(crews.get(custId) ?? [])].some((id) => held.has(id))) continue;
    byCust[custId] = shown;
    const simNumber = field.get(custId)?.simNumber;
    if (simNumber) bySim[simNumber] = shown;
  }
  const clashes = [...field.values()].flatMap(({ custId, driver, simNumber, wish }): NumberClash[] =>
    wish && held.has(custId)
      ? [{ custId, driver, wanted: wish.shown, shown: simNumber, from: wish.from }]
      : [],
  );
  clashes.sort((a, b) => a.driver.localeCompare(b.driver) || a.custId - b.custId);
  return { byCust, bySim, clashes };
}

/** An operator who types "007" for the simulator's 7 wants these zeros. */
function isContent(wish: Wish | undefined, simNumber: string): boolean {
  if (wish?.from === 'override') return wish.shown === simNumber;
  return wish?.number === normaliseCarNumber(simNumber);
}

/** Who must keep the simulator's number. Each one held can take a number back from another, so it goes on until nobody is. */
function holdClashes(field: readonly Entrant[], taken: ReadonlySet<string>): Set<number> {
  const held = new Set<number>();
  const wished = ({ custId, wish }: Entrant) => (held.has(custId) ? undefined : wish);
  for (;;) {
    const groups = Map.groupBy(field, (car) => wished(car)?.number ?? normaliseCarNumber(car.simNumber));
    const before = held.size;
    for (const [number, group] of groups) {
      const changed = group.filter(wished);
      const isFree = changed.length === group.length && !taken.has(number);
      const winner = isFree ? (changed.find(({ wish }) => wish?.from === 'override') ?? changed[0]) : null;
      for (const car of changed) if (car !== winner) held.add(car.custId);
    }
    if (held.size === before) return held;
  }
}
