/*
 * Decides which cars a chart shows, in which order and in which colour. The element's list is
 * resolved against the current field, if need be around an anchor car, and each car found gets a
 * label, a colour and the lap its line reaches. The leader is taken from the whole field, as gaps
 * are measured against it even when it has no line.
 */
import type { ChartCars, ChartElement } from '#common/document/format/elements.ts';
import { lookupByCar } from '#common/document/lookupByCar.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { studioApplyOn } from '#common/domain/scene/features.ts';
import { carByIdx, carByNumber, classOrders, runningOrder } from '#common/race/carTables.ts';
import { type BindingContext, carsOf } from '#common/race/dataPoints/context.ts';
import { CHART_COLOURS, chartCars, chartLastLap } from '../../../../logic/chart/positionSeries.ts';

export interface ChartCar {
  readonly carIdx: number;
  readonly label: string;
  readonly colour: string;
  /** How far its line reaches. */
  readonly lastLap: number;
}

export interface ChartField {
  readonly cars: readonly ChartCar[];
  /**
   * Null while the running order is empty.
   */
  readonly leaderIdx: number | null;
}

/** Far enough apart to follow ten lines. */
const colours = [...CHART_COLOURS, '#ff7a59', '#6ee7d2', '#f59bd0', '#b5c34a', '#8fa8ff', '#d9a679'];

interface Options {
  /** The first so many cars have a line when the element's own list is empty. */
  sampleCars?: number;
  /** The overlay that the graphic stands in for. */
  overlayKey?: OverlayKey | undefined;
}

export function chartField(
  { cars: list, palette }: Pick<ChartElement, 'cars' | 'palette'>,
  context: BindingContext,
  { sampleCars = 0, overlayKey }: Options = {},
): ChartField {
  const all = carsOf(context);
  const listed = listCars(list, all, anchorIdx(context, overlayKey));
  // With the default of 0 sample cars an empty list gives an empty chart.
  const shown = listed.length > 0 ? listed : all.slice(0, sampleCars);
  const own = lineColours(shown);
  // Lines of one class would all look the same.
  const hasClasses = new Set(shown.map(({ classId }) => classId)).size > 1;
  // For the team palette the table's colour comes first, then the class colour if several classes
  // are shown, then the car's own. Other palettes except `class` go straight to the car's own.
  const colourOf = (car: StandingsCar) => {
    if (palette === 'class') return car.classColor;
    const team = palette === 'team' && lookupByCar(context.session?.theme?.teamTable, car)?.color;
    return team || (palette === 'team' && hasClasses && car.classColor) || (own.get(car) ?? '');
  };
  return {
    cars: shown.map((car) => ({
      carIdx: car.carIdx,
      label: car.carNumber,
      colour: colourOf(car),
      lastLap: chartLastLap(car.lapsCompleted, all),
    })),
    leaderIdx: runningOrder(all)[0]?.carIdx ?? null,
  };
}

/** A car keeps its colour when places change. */
function lineColours(cars: readonly StandingsCar[]): ReadonlyMap<StandingsCar, string> {
  // Colours not yet given out. The list is refilled only when it is empty, so none repeats before
  // all are used.
  const left: string[] = [];
  // Going by car index instead of place makes the result the same for the same set of cars,
  // whatever their order.
  const inOrder = cars.toSorted((a, b) => a.carIdx - b.carIdx);
  return new Map(
    inOrder.map((car) => {
      if (left.length === 0) left.push(...colours);
      // Each car asks for the colour at its index, wrapped around the palette. If a lower index
      // already took it, `indexOf` gives -1 and the first colour left is used.
      const wanted = left.indexOf(colours[car.carIdx % colours.length] ?? '');
      const [colour = ''] = left.splice(Math.max(0, wanted), 1);
      return [car, colour] as const;
    }),
  );
}

/** The driver whom the operator has chosen for the position chart, else the one in the picture. */
function anchorIdx(context: BindingContext, overlayKey: OverlayKey | undefined): number | null | undefined {
  const config = context.session?.sceneConfig;
  const focusedIdx = context.director?.focusedCarIdx;
  // The operator's choice counts only for a graphic that stands in for the position chart, and
  // only while its settings apply.
  if (overlayKey !== 'position-chart' || !config || !studioApplyOn(config, 'position-chart'))
    return focusedIdx;
  const { mode, drivers } = config.positionChart;
  // Outside `single` mode, or when no chosen car is found, the focused car remains the anchor.
  const [chosen] = mode === 'single' ? chartCars(drivers, carsOf(context)) : [];
  return chosen?.carIdx ?? focusedIdx;
}

export function listCars(
  list: ChartCars,
  cars: readonly StandingsCar[],
  anchorIdx: number | null | undefined,
): readonly StandingsCar[] {
  switch (list.type) {
    case 'topN':
      return runningOrder(cars).slice(0, list.n);
    case 'class':
      return (classOrders(cars).get(list.classId) ?? []).slice(0, list.n);
    case 'chosen':
      // Keeps the order of the list; the set drops a car that is found under two spellings of its
      // number.
      return [...new Set(list.carNumbers.flatMap((number) => carByNumber(cars, number) ?? []))];
    case 'focusedRivals': {
      const order = runningOrder(cars);
      const anchor = carByIdx(cars, anchorIdx);
      const at = anchor ? order.indexOf(anchor) : -1;
      // A negative start would make `slice` count from the end: with the anchor in first place and
      // two ahead, it has to be 0. The end may lie beyond the list.
      return at < 0 ? [] : order.slice(Math.max(0, at - list.ahead), at + list.behind + 1);
    }
  }
}
