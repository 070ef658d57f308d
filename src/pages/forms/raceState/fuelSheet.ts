import {
  MAX_STRATEGY_STOPS,
  type PitStrategy,
  type PitStrategySheet,
  type PitStrategyStop,
  STRATEGY_COLOURS,
} from '#common/domain/scene/norvane/pitStrategy.ts';
import { fuelReach, strategyPlotOf } from '#common/race/strategyPlot.ts';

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

/** With a stop in the middle of the last stint, or as late as the fuel allows, which fills the tank up. */
export function withStop({ stops }: PitStrategy, sheet: PitStrategySheet): readonly PitStrategyStop[] {
  const { laps, tankL } = sheet;
  if (stops.length >= MAX_STRATEGY_STOPS) return stops;
  const last = stops.at(-1)?.lap ?? 0;
  const reached = Math.max(last + 1, fuelReach(sheet, { stops }).at(-1) ?? laps);
  const lap = freeLap(stops, Math.min(Math.ceil((last + laps) / 2), reached), laps);
  const earlier = stops.filter((stop) => stop.lap < lap);
  const filled = strategyPlotOf(sheet, { stops: [...earlier, { lap, litres: tankL, sec: 0 }] }).marks.at(-1);
  const litres = filled && Math.round((filled.after - filled.before) * 10) / 10;
  // Before anybody has said what a lap takes, nothing seems to fit.
  return [...stops, { lap, litres: litres || tankL, sec: 0 }];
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
