import { withClassPlaces } from '#common/league/points/classPlaces.ts';
import type { CapturedFinishRow } from '#common/league/points/liveRound.ts';
import { sameCarIn } from '#common/league/points/sameCar.ts';

/** Whether cars lie behind a disqualified one. */
export function holdsUpOthers(rows: readonly CapturedFinishRow[]): boolean {
  const last = Math.max(0, ...rows.map(({ dsq, finishPos }) => (dsq ? 0 : finishPos)));
  return rows.some(({ dsq, finishPos }) => dsq && finishPos > 0 && finishPos < last);
}

/** Disqualified cars go to the end, and those behind them move up, as in the results on air. */
export function withDisqualifiedLast(rows: readonly CapturedFinishRow[]): CapturedFinishRow[] {
  const held = new Set(rows.map(({ dsq, finishPos }) => (dsq ? 0 : finishPos)));
  const left = rows.map(({ finishPos }) => finishPos).filter((place) => place > 0 && !held.has(place));
  const free = [...new Set(left)].sort((a, b) => a - b);
  const firstOfThem = Math.max(0, ...rows.map(({ finishPos }) => finishPos)) - free.length + 1;
  return withClassPlaces(
    rows.map((row) => {
      const at = free.indexOf(row.finishPos);
      const movedUp = row.finishPos - free.filter((place) => place < row.finishPos).length;
      if (at < 0) return movedUp === row.finishPos ? row : { ...row, finishPos: movedUp, classPos: movedUp };
      const finishPos = firstOfThem + at;
      const moved = { ...row, finishPos, classPos: finishPos };
      // What is taken back gives the place back.
      return finishPos === row.finishPos ? row : { heldPlace: row.finishPos, ...moved };
    }),
  );
}

/** Whoever is moved to another place takes those along who drove the car with him. */
export function crewOf<Row extends CapturedFinishRow>(rows: readonly Row[], driver: Row): Row[] {
  const isSameCar = sameCarIn(rows);
  return rows.filter((row) => isSameCar(row, driver));
}

/** Race control disqualifies a car, or takes that back: it concerns all who drove it. */
export function withCarRuled(
  rows: readonly CapturedFinishRow[],
  ruled: CapturedFinishRow,
  isOut: boolean,
): CapturedFinishRow[] {
  if (!isOut) return withPardon(rows, ruled);
  const isSameCar = sameCarIn(rows);
  return rows.map((row) => (isSameCar(row, ruled) ? { ...row, dsq: true } : row));
}

/** Takes a disqualification back: the car has the place again that it held, and those who moved up go behind it. */
export function withPardon(
  rows: readonly CapturedFinishRow[],
  pardoned: CapturedFinishRow,
): CapturedFinishRow[] {
  const { heldPlace, finishPos: lastPlace } = pardoned;
  const isSameCar = sameCarIn(rows);
  const isBack = (row: CapturedFinishRow) => row.dsq && isSameCar(row, pardoned);
  if (!heldPlace) return rows.map((row) => (isBack(row) ? { ...row, dsq: false } : row));
  const stillOut = rows.filter((row) => row.dsq && !isBack(row) && (row.heldPlace ?? heldPlace) < heldPlace);
  const finishPos = heldPlace - new Set(stillOut.map((row) => row.heldPlace)).size;
  return withClassPlaces(
    rows.map((row) => {
      if (isBack(row)) {
        const { heldPlace: _, ...driver } = row;
        return { ...driver, dsq: false, finishPos, classPos: finishPos };
      }
      if (row.finishPos < finishPos || row.finishPos >= lastPlace) return row;
      return { ...row, finishPos: row.finishPos + 1, classPos: row.finishPos + 1 };
    }),
  );
}

/** The rows of different cars that would get the points of one place twice. */
export function sharedPlaces(
  rows: readonly CapturedFinishRow[],
  byClass: boolean,
): ReadonlySet<CapturedFinishRow> {
  const placeOf = ({ carClass = '', finishPos }: CapturedFinishRow) =>
    `${byClass ? carClass : ''} ${finishPos}`;
  const placed = Map.groupBy(
    rows.filter(({ finishPos }) => finishPos > 0),
    placeOf,
  );
  const isSameCar = sameCarIn(rows);
  const hasTwoCars = (ofPlace: readonly CapturedFinishRow[]) =>
    ofPlace.some((row) => ofPlace.some((other) => !isSameCar(row, other)));
  return new Set([...placed.values()].filter(hasTwoCars).flat());
}

/** After a car has been moved to the place of another one: those between its old and its new place make room. */
export function withPlacesApart(rows: readonly CapturedFinishRow[], byClass: boolean): CapturedFinishRow[] {
  const placed = rows.filter(({ finishPos }) => finishPos > 0);
  const fields = Map.groupBy(placed, ({ carClass = '' }) => (byClass ? carClass : ''));
  const placeOf = new Map([...fields.values()].flatMap((field) => placesApart(field, placed)));
  return withClassPlaces(
    rows.map((row) => {
      const finishPos = placeOf.get(row) ?? row.finishPos;
      return finishPos === row.finishPos ? row : { ...row, finishPos, classPos: finishPos };
    }),
  );
}

/** The list in the order of its places, by which it is told who is moved next. Whoever has none stands last. */
export function inPlaces<Row extends CapturedFinishRow>(rows: readonly Row[]): Row[] {
  const placeOf = ({ finishPos }: Row) => finishPos || Number.MAX_SAFE_INTEGER;
  return rows.toSorted((a, b) => placeOf(a) - placeOf(b));
}

function placesApart(
  field: readonly CapturedFinishRow[],
  all: readonly CapturedFinishRow[],
): [CapturedFinishRow, number][] {
  // The list still has the old order: of two on one place the later one comes first, whichever way the other was moved.
  const inOrder = field.toReversed().sort((a, b) => a.finishPos - b.finishPos);
  const isSameCar = sameCarIn(all);
  const cars = [...Map.groupBy(inOrder, (row) => inOrder.find((one) => isSameCar(one, row))).values()];
  const wanted = cars.map(([row]) => row?.finishPos ?? 0);
  const last = Math.max(...wanted);
  const taken = new Set(wanted);
  const ofOthers = all.filter((row) => !field.includes(row)).map(({ finishPos }) => finishPos);
  // Some lists count the places of each class from 1.
  const held = new Set(ofOthers.some((place) => taken.has(place)) ? [] : ofOthers);
  for (const [index, place] of wanted.entries()) {
    if (wanted.indexOf(place) === index) continue;
    const free = Array.from({ length: last + all.length }, (_, at) => at + 1).filter(
      (one) => !taken.has(one) && !held.has(one),
    );
    const nearest = free.sort(
      (a, b) => Number(a > last) - Number(b > last) || Math.abs(a - place) - Math.abs(b - place),
    );
    taken.add(nearest[0] ?? place);
  }
  const places = [...taken].sort((a, b) => a - b);
  return cars.flatMap((drivers, index) =>
    drivers.map((row): [CapturedFinishRow, number] => [row, places[index] ?? row.finishPos]),
  );
}

/** The first place that nobody has, with cars behind it: somebody was taken out, and its points would go to nobody. */
export function emptyPlace(rows: readonly CapturedFinishRow[], byClass: boolean): number | null {
  const fields = Map.groupBy(rows, ({ carClass = '' }) => (byClass ? carClass : ''));
  const placeOf = (row: CapturedFinishRow) => (byClass ? row.classPos : row.finishPos);
  for (const field of fields.values()) {
    const held = placesIn(field.map(placeOf));
    const at = held.findIndex((place, index) => place !== index + 1);
    if (at >= 0) return at + 1;
  }
  return null;
}

/** Everybody moves up into the empty places, a disqualified car also with the place that it would have back. */
export function withPlacesClosed(rows: readonly CapturedFinishRow[]): CapturedFinishRow[] {
  const held = placesIn(rows.map(({ finishPos }) => finishPos));
  const out = placesIn(rows.map(({ dsq, heldPlace = 0 }) => (dsq ? heldPlace : 0)));
  const emptyBefore = (place: number) => place - 1 - held.filter((one) => one < place).length;
  return withClassPlaces(
    rows.map((row) => {
      const finishPos = held.indexOf(row.finishPos) + 1;
      if (finishPos === row.finishPos) return row;
      const { heldPlace } = row;
      const moved = { ...row, finishPos, classPos: finishPos };
      // The others have moved up behind each car that is out.
      return heldPlace
        ? { ...moved, heldPlace: heldPlace - emptyBefore(heldPlace - out.indexOf(heldPlace)) }
        : moved;
    }),
  );
}

const placesIn = (places: readonly number[]) =>
  [...new Set(places)].filter((place) => place > 0).sort((a, b) => a - b);
