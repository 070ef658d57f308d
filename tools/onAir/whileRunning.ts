// What the program page says while the race runs: false is what was true at no moment of the last seconds, and stays.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { Figure } from './figures.ts';
import type { RaceOnAir } from './followRace.ts';
import type { ShownFact } from './shownFacts.ts';
import { isOfRaceBefore, untrue, untrueClock, untrueLap } from './truths.ts';

export interface FalseText {
  readonly overlay: string;
  readonly kind: string;
  readonly what: string;
}

export interface Doubt extends FalseText {
  /** The same one goes on as long as this does. */
  readonly key: string;
}

/** Longer than a text that comes or goes, or a row on its way to another place. A busy page may draw nothing between two readings. */
const STAYS_MS = 1500;
const STAYS_READINGS = 4;
/** They tell of the car in the picture alone. */
const ofShownCar = /^(driver-card|telemetry|sector-info|corner-bug|onboard-bug|car-render)$/;
/** Lines of a list are further apart. */
const LINE_PX = 8;
/** Each car stands there once, in the order of the places. */
const inOrder = /^(leaderboard|horizontal-leaderboard|own graphic)$/;
/** Others, too, tell of cars by the flag that they have. */
const BANNER = 'flag-banner';

export function readWhileRunning(figureOf: (fact: ShownFact) => Figure | undefined) {
  let standing = new Map<string, { readonly since: number; readonly readings: number }>();
  const told = new Set<string>();
  return (
    facts: readonly ShownFact[],
    lately: readonly RaceOnAir[],
    now: number,
    others: readonly Doubt[],
  ): readonly FalseText[] => {
    // A new session has begun, which the page doesn't know yet.
    if (lately.length === 0) return [];
    const doubts = [
      ...facts.flatMap((fact) => falseText(fact, figureOf(fact), lately)),
      ...falseOrder(facts, lately),
      ...others,
    ];
    standing = new Map(
      doubts.map(({ key }) => {
        const { since = now, readings = 0 } = standing.get(key) ?? {};
        return [key, { since, readings: readings + 1 }];
      }),
    );
    return doubts.filter(({ key }) => {
      const { since = now, readings = 0 } = standing.get(key) ?? {};
      const isNew = now - since >= STAYS_MS && readings >= STAYS_READINGS && !told.has(key);
      if (isNew) told.add(key);
      return isNew;
    });
  };
}

function falseText(
  fact: ShownFact,
  figure: Figure | undefined,
  lately: readonly RaceOnAir[],
): readonly Doubt[] {
  const { overlay, slot, label, text, carNumber } = fact;
  const doubt = (kind: string, truth: string) => ({
    ...{ overlay, kind: `${kind}, ${overlay} ${slot} ${label}` },
    ...{ what: `"${text}"${carNumber && ` of #${carNumber}`}, true: ${truth}` },
    key: [kind, overlay, slot, label, text, carNumber].join(),
  });
  if (lately.some((race) => isOfRaceBefore(fact, race))) return [];
  const check = (kind: string, truthIn: (race: RaceOnAir) => string | null | undefined) => {
    const truths = lately.map(truthIn);
    const [truth] = truths;
    return truth && truths.every(Boolean) ? [doubt(kind, truth)] : [];
  };
  if (slot === 'flag')
    return overlay === BANNER ? check('flag', ({ flag }) => (flag === text ? null : flag)) : [];
  if (!carNumber)
    return [
      ...check('lap', (race) => untrueLap(fact, race)),
      ...check('clock', (race) => untrueClock(fact, race)),
    ];
  const ofOther = ofShownCar.test(overlay)
    ? check('another car', ({ cars, director }) => {
        const shown = cars.find(({ carIdx }) => carIdx === director.focusedCarIdx)?.carNumber;
        return shown === carNumber ? null : `#${shown}`;
      })
    : [];
  return [...ofOther, ...(figure ? check(figure, (race) => untrue(fact, figure, race)) : [])];
}

/** Cars of one class that stand in an older order than their places. */
function falseOrder(facts: readonly ShownFact[], lately: readonly RaceOnAir[]): readonly Doubt[] {
  const rows = new Map<string, ShownFact[]>();
  for (const fact of facts) {
    if (!inOrder.test(fact.overlay) || !fact.carNumber) continue;
    const ofGraphic = rows.get(fact.overlay) ?? [];
    if (!ofGraphic.some(({ carNumber }) => carNumber === fact.carNumber)) ofGraphic.push(fact);
    rows.set(fact.overlay, ofGraphic);
  }
  return [...rows].flatMap(([overlay, ofCars]) => {
    const [first] = ofCars;
    const line = ({ y = 0 }: ShownFact) => Math.round(y / LINE_PX);
    const order = ofCars
      .filter(({ slot }) => slot === first?.slot)
      .toSorted((a, b) => line(a) - line(b) || (a.x ?? 0) - (b.x ?? 0));
    return order.flatMap((fact, index) => {
      const next = order.slice(index + 1).find((other) => classIn(lately, other) === classIn(lately, fact));
      const isFalse = next && lately.every(({ cars }) => place(cars, fact) > place(cars, next));
      if (!isFalse) return [];
      const what = `#${fact.carNumber} stands before #${next.carNumber}`;
      return [{ overlay, kind: `order, ${overlay}`, what, key: `${overlay} ${what}` }];
    });
  });
}

const carOf = (cars: readonly StandingsCar[], { carNumber }: ShownFact) =>
  cars.find((car) => car.carNumber === carNumber);
const place = (cars: readonly StandingsCar[], fact: ShownFact) => carOf(cars, fact)?.position ?? 0;
const classIn = ([race]: readonly RaceOnAir[], fact: ShownFact) => carOf(race?.cars ?? [], fact)?.classId;
