import {
  MAX_STRATEGY_STOPS,
  type PitStrategy,
  type PitStrategySheet,
  type PitStrategyStop,
  STRATEGY_COLOURS,
} from '#common/domain/scene/norvane/pitStrategy.ts';
import { fuelReach, meanBurn, strategyPlotOf } from '#common/race/strategyPlot.ts';

/** The lap, or the nearest after it without a stop: two stops in one lap would be one. */
export function freeLap(others: readonly PitStrategyStop[], wanted: number, laps: number): number {
  const taken = new Set(others.map(({ lap }) => lap));
  const last = Math.max(1, laps - 1);
  for (let away = 0; away <= last; away++) {
    const free = [wanted + away, wanted - away].find((lap) => lap >= 1 && lap <= last && !taken.has(lap));
    if (free !== undefined) return free;
  }
  return wanted;
}

/** With a stop in the middle of the last stint, or as late as the fuel allows, which takes what is missing to the finish. */
export function withStop({ stops }: PitStrategy, sheet: PitStrategySheet): readonly PitStrategyStop[] {
  const { laps, tankL } = sheet;
  if (stops.length >= MAX_STRATEGY_STOPS) return stops;
  const before = stops.at(-1);
  const last = before?.lap ?? 0;
  const reached = Math.max(last + 1, fuelReach(sheet, { stops }).at(-1) ?? laps);
  const lap = freeLap(stops, Math.min(Math.ceil((last + laps) / 2), reached), laps);
  const { inTank, missing, room } = fuelAt(sheet, stops, lap);
  const add = (litres: number) => ({ lap, litres: roundUp(litres), sec: 0 });
  if (missing > 0) return [...stops, add(Math.min(missing, room))];
  // The stop before took enough for two.
  const share = Math.floor(Math.min(inTank, before?.litres ?? 0) * 5) / 10;
  if (before && share > 0 && lap > last) {
    return [...stops.slice(0, -1), { ...before, litres: roundUp(before.litres - share) }, add(share)];
  }
  // Before anybody has said what a lap takes, nothing seems to be missing.
  return [...stops, add(room || tankL)];
}

/** In litres. A hair of a litre more than needed is an error of reckoning. */
const roundUp = (litres: number) => Math.ceil(litres * 10 - 1e-6) / 10;

/** The fuel of a car that comes in after this lap. */
function fuelAt(sheet: PitStrategySheet, stops: readonly PitStrategyStop[], lap: number) {
  const earlier = stops.filter((stop) => stop.lap < lap);
  const inTank = strategyPlotOf({ ...sheet, laps: lap }, { stops: earlier }).pts.at(-1)?.[1] ?? 0;
  const missing = (sheet.laps - lap) * meanBurn(sheet) - inTank;
  return { inTank, missing: Math.round(missing * 100) / 100, room: Math.max(0, sheet.tankL - inTank) };
}

/** The lap after which a planned car stands still; undefined when it gets home. */
export function emptyAfter({ stops }: PitStrategy, sheet: PitStrategySheet): number | undefined {
  const ends = [...stops.map(({ lap }) => Math.min(lap, sheet.laps)), sheet.laps];
  return fuelReach(sheet, { stops }).find((reached, stint) => reached < (ends[stint] ?? 0));
}

export function newStrategy({ strategies }: PitStrategySheet, name: string): PitStrategy {
  const used = new Set(strategies.map(({ colour }) => colour));
  const colour = STRATEGY_COLOURS.find((one) => !used.has(one)) ?? STRATEGY_COLOURS[0];
  return { name, colour, stops: [] };
}
