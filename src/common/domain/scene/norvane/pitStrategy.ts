import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { onlyIf } from '../onlyIf.ts';
import {
  decimal,
  field,
  int,
  isHexColour,
  list,
  optional,
  read,
  record,
  required,
  text,
  type ValueOf,
} from '../section.ts';

export const MAX_PIT_STRATEGIES = 4;
export const MAX_STRATEGY_STOPS = 8;
/** By place in the list, for strategies without a colour. */
export const STRATEGY_COLOURS = ['#e2332f', '#f2b233', '#3aa0e8', '#5fc27e'] as const;

const MAX_LAPS = 999;
const litres = decimal(0, 0, 500, 1);
const burn = decimal(0, 0, 50, 2);
const pitDelta = decimal(0, 0, 300, 1);
const savingBurn = optional(onlyIf(burn, (value) => value > 0));

const stop = record({ lap: required(int(0, 0, MAX_LAPS)), litres, sec: decimal(0, 0, 600, 1) }, (value) =>
  value.lap > 0 && (value.litres > 0 || value.sec > 0) ? value : undefined,
);
export type PitStrategyStop = ValueOf<typeof stop>;

const strategy = record({
  name: text(40),
  colour: field('', (value) => (isHexColour(value) && value.length === 7 ? value : undefined)),
  stops: list(stop),
});
export type PitStrategy = ValueOf<typeof strategy>;

const sheet = record(
  {
    title: text(120),
    laps: int(0, 0, MAX_LAPS),
    tankL: litres,
    tankNote: text(40),
    /** 0 = a full tank. */
    startFuelL: litres,
    /** Per lap. A low figure of 0 = there is only the high one; so with the pit lane's seconds. */
    burnMinL: burn,
    burnMaxL: burn,
    pitDeltaMinSec: pitDelta,
    pitDeltaMaxSec: pitDelta,
    fuelSaveBurnL: savingBurn,
    hardSaveBurnL: savingBurn,
    /** Stands under the key number. */
    insight: text(280),
    strategies: list(strategy, { max: MAX_PIT_STRATEGIES }),
    /** The strategy that stands out, by its place in the list; "auto" = each in turn. */
    show: field<number | 'auto'>('auto', (value) => (isWholeWithin(value, 0) ? value : undefined)),
  },
  (value) => ({
    ...value,
    strategies: value.strategies.map((one, index) => ({
      ...one,
      colour: one.colour || (STRATEGY_COLOURS[index] ?? STRATEGY_COLOURS[0]),
      stops: stopsInOrder(one.stops),
    })),
    show: value.show === 'auto' || value.show < value.strategies.length ? value.show : 'auto',
  }),
);
export type PitStrategySheet = ValueOf<typeof sheet>;

/** The fuel sheet of the set's pit strategy board. */
export const norvanePitStrategy = optional(sheet);

export function normaliseNorvanePitStrategy(value: unknown): PitStrategySheet {
  return read(sheet, value);
}

/**
 * The sheet as viewers may see it: without stops beyond the end, and without figures that speak against others. They stay
 * in the sheet itself, since a race length or a tank may just be half typed.
 */
export function shownFuelSheet(sheet: PitStrategySheet): PitStrategySheet {
  return {
    ...sheet,
    startFuelL: Math.min(sheet.startFuelL, sheet.tankL),
    burnMinL: lowFigure(sheet.burnMinL, sheet.burnMaxL),
    pitDeltaMinSec: lowFigure(sheet.pitDeltaMinSec, sheet.pitDeltaMaxSec),
    strategies: sheet.strategies.map((one) => ({
      ...one,
      stops: one.stops.filter(({ lap }) => lap < sheet.laps),
    })),
  };
}

/** Whether the board has anything to show: a race length, a tank, a consumption and a strategy. */
export function isFuelSheetUsable(sheet: PitStrategySheet | undefined): boolean {
  if (!sheet) return false;
  return sheet.laps > 0 && sheet.tankL > 0 && sheet.burnMaxL > 0 && sheet.strategies.length > 0;
}

function lowFigure(low: number, high: number): number {
  return low > high ? 0 : low;
}

/** By lap, one stop a lap. */
function stopsInOrder(stops: readonly PitStrategyStop[]): readonly PitStrategyStop[] {
  const byLap = new Map<number, PitStrategyStop>();
  for (const one of stops) if (!byLap.has(one.lap)) byLap.set(one.lap, one);
  return [...byLap.values()].sort((a, b) => a.lap - b.lap).slice(0, MAX_STRATEGY_STOPS);
}
