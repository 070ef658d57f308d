// The fuel of a planned race: what is in the tank at each lap, and how much a stop can add.
import type { PitStrategy, PitStrategySheet } from '#common/domain/scene/norvane/pitStrategy.ts';

export interface StrategyPlot {
  /** The fuel in the tank along the race. */
  readonly pts: readonly (readonly [lap: number, litres: number])[];
  readonly marks: readonly { readonly lap: number; readonly before: number; readonly after: number }[];
  /** How many laps each lasts. */
  readonly stints: readonly number[];
  /** Standing still, in s; null when no stop says how long it takes. */
  readonly time: number | null;
}

export function nvStrategyPlot(
  { stops }: Pick<PitStrategy, 'stops'>,
  laps: number,
  tankL: number,
  startL: number,
  burnL: number,
): StrategyPlot {
  const pts: [number, number][] = [[0, startL]];
  const marks: { lap: number; before: number; after: number }[] = [];
  let [fuel, last] = [startL, 0];
  for (const stop of stops) {
    const before = Math.max(0, fuel - (stop.lap - last) * burnL);
    fuel = Math.min(tankL, before + stop.litres);
    last = stop.lap;
    pts.push([last, before], [last, fuel]);
    marks.push({ lap: last, before, after: fuel });
  }
  pts.push([laps, Math.max(0, fuel - (laps - last) * burnL)]);
  const ends = [0, ...stops.map(({ lap }) => lap), laps];
  const time = stops.reduce((sum, { sec }) => sum + sec, 0);
  return {
    pts,
    marks,
    stints: ends.slice(1).map((lap, index) => lap - (ends[index] ?? 0)),
    time: time > 0 ? time : null,
  };
}

/** What a lap takes on average. */
function meanBurn({ burnMinL, burnMaxL }: PitStrategySheet): number {
  return burnMinL > 0 ? (burnMinL + burnMaxL) / 2 : burnMaxL;
}

const startFuel = ({ startFuelL, tankL }: PitStrategySheet) => startFuelL || tankL;

/** With the figures of the sheet. */
export function strategyPlotOf(sheet: PitStrategySheet, strategy: Pick<PitStrategy, 'stops'>): StrategyPlot {
  return nvStrategyPlot(strategy, sheet.laps, sheet.tankL, startFuel(sheet), meanBurn(sheet));
}

/** The last lap that the fuel reaches, from the start and from each stop on. */
export function fuelReach(sheet: PitStrategySheet, strategy: Pick<PitStrategy, 'stops'>): readonly number[] {
  const burnL = meanBurn(sheet);
  const fills = [{ lap: 0, after: startFuel(sheet) }, ...strategyPlotOf(sheet, strategy).marks];
  // 60 L at 2.4 L are 25 laps, whatever the fractions say.
  return fills.map(({ lap, after }) =>
    burnL > 0 ? lap + Math.floor(after / burnL + 1e-6) : Number.POSITIVE_INFINITY,
  );
}
