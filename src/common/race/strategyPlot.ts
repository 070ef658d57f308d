// The fuel of a planned race: what is in the tank at each lap, and how much a stop can add.
import type { PitStrategy, PitStrategySheet } from '#common/domain/scene/norvane/pitStrategy.ts';

export interface StrategyPlot {
  /** The fuel in the tank along the race; ends where the tank is empty for good. */
  readonly pts: readonly (readonly [lap: number, litres: number])[];
  readonly marks: readonly { readonly lap: number; readonly before: number; readonly after: number }[];
  /** How many laps each is to last. */
  readonly stints: readonly number[];
  /** How many of them the fuel lasts. */
  readonly driven: readonly number[];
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
  const driven: number[] = [];
  let [fuel, last] = [startL, 0];
  const driveTo = (lap: number) => {
    const reach = burnL > 0 ? fuel / burnL : Number.POSITIVE_INFINITY;
    const lasts = Math.min(lap - last, reach);
    driven.push(lasts);
    fuel = lasts < reach ? fuel - lasts * burnL : 0;
    last += lasts;
    pts.push([last, fuel]);
  };
  for (const { lap, litres } of stops) {
    driveTo(lap);
    if (last < lap) pts.push([lap, 0]);
    const before = fuel;
    fuel = Math.min(tankL, before + litres);
    last = lap;
    pts.push([lap, fuel]);
    marks.push({ lap, before, after: fuel });
  }
  driveTo(laps);
  const ends = [0, ...stops.map(({ lap }) => lap), laps];
  const time = stops.reduce((sum, { sec }) => sum + sec, 0);
  return {
    pts,
    marks,
    stints: ends.slice(1).map((lap, index) => lap - (ends[index] ?? 0)),
    driven,
    time: time > 0 ? time : null,
  };
}

/** What a lap takes on average. */
export const meanBurn = ({ burnMinL, burnMaxL }: PitStrategySheet) => meanOf(burnMinL, burnMaxL);

/** Without a low figure there is only the high one. */
function meanOf(low: number, high: number): number {
  return low > 0 ? (low + high) / 2 : high;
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

/**
 * What the slowest strategy loses to the fastest in the pits, in s. The way through the pit lane counts where one stops more
 * often. Null without two strategies to compare, or as long as nobody has said how long that way takes.
 */
export function keyNumber(
  { pitDeltaMinSec, pitDeltaMaxSec }: Pick<PitStrategySheet, 'pitDeltaMinSec' | 'pitDeltaMaxSec'>,
  plots: readonly StrategyPlot[],
): number | null {
  const timed = plots.flatMap(({ time, marks }) => (time === null ? [] : [{ time, stops: marks.length }]));
  const laneSec = meanOf(pitDeltaMinSec, pitDeltaMaxSec);
  const stopAlike = timed.every(({ stops }) => stops === timed[0]?.stops);
  if (timed.length < 2 || !(stopAlike || laneSec > 0)) return null;
  const lost = timed.map(({ time, stops }) => time + stops * laneSec);
  return Math.max(...lost) - Math.min(...lost);
}
