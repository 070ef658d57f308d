// What the pit strategy board reckons from the fuel sheet.
import type { PitStrategySheet } from '#common/domain/scene/norvane/pitStrategy.ts';
import { NORVANE_BLUE } from '../../../overlays/kit/norvane/teamColour.ts';

export interface StrategyFact {
  readonly label: string;
  readonly value: string;
  readonly unit: string;
  readonly note: string;
  readonly colour: string;
}

export function nvFacts(sheet: PitStrategySheet): readonly StrategyFact[] {
  const { tankL, startFuelL, burnMinL, burnMaxL, fuelSaveBurnL, hardSaveBurnL } = sheet;
  const range = (litres: number) =>
    rangeText((litres / burnMaxL).toFixed(1), (litres / (burnMinL || burnMaxL)).toFixed(1));
  const saving = (label: string, burn: number | undefined): readonly StrategyFact[] =>
    burn
      ? [
          {
            label,
            value: String(Math.floor(tankL / burn)),
            unit: 'laps',
            note: `per tank at ${burn.toFixed(2)} L/lap`,
            colour: '#2fe07a',
          },
        ]
      : [];
  const start = {
    label: 'STARTING RANGE',
    value: range(startFuelL),
    unit: 'laps',
    note: 'On the starting fuel load',
    colour: '#22d3ee',
  };
  const transit = pitRange(sheet);
  return [
    ...(startFuelL > 0 ? [start] : []),
    {
      label: 'TANK RANGE',
      value: range(tankL),
      unit: 'laps',
      note: `Full ${nvFig(tankL)} L tank`,
      colour: NORVANE_BLUE,
    },
    ...saving('FUEL SAVE', fuelSaveBurnL),
    ...saving('HARD SAVE', hardSaveBurnL),
    ...(transit
      ? [
          {
            label: 'PIT TRANSIT',
            value: transit,
            unit: 's',
            note: 'Lane + momentary stop',
            colour: '#ffc21a',
          },
        ]
      : []),
  ];
}

/** The time that the pit lane takes, in s; null when nobody has entered it. */
export function pitRange({ pitDeltaMinSec, pitDeltaMaxSec }: PitStrategySheet): string | null {
  if (pitDeltaMaxSec <= 0) return null;
  return rangeText(nvFig(pitDeltaMinSec || pitDeltaMaxSec), nvFig(pitDeltaMaxSec));
}

export function burnText({ burnMinL, burnMaxL }: PitStrategySheet): string {
  return burnMinL > 0 ? rangeText(burnMinL.toFixed(2), burnMaxL.toFixed(2)) : burnMaxL.toFixed(2);
}

/** "40.0–41.7", "40.0" */
export function rangeText(from: string, to: string): string {
  return from === to ? from : `${from}–${to}`;
}

/** "24", "24.5" */
export function nvFig(value: number): string {
  return Number.isInteger(value) ? String(value) : value.toFixed(1);
}

/** The lines across the chart, in litres. The full tank has a line of its own, and needs room for its words. */
export function nvFuelGrid(tankL: number): readonly number[] {
  const step = tankL > 150 ? 50 : tankL > 60 ? 20 : 10;
  return steps(step, tankL - step / 4);
}

/** The laps named below the chart; the last one always is. */
export function nvLapTicks(laps: number): readonly number[] {
  const step = laps <= 60 ? 5 : laps <= 150 ? 10 : 25;
  return [...steps(step, laps - step / 2), laps];
}

function steps(step: number, last: number): readonly number[] {
  return Array.from({ length: Math.max(0, Math.floor(last / step)) + 1 }, (_, index) => index * step);
}

/** "56,112,224" for "#3870E0"; the brand's red for anything else. */
export function nvRgb(colour: string): string {
  const hex = /^#([\da-f]{6})$/i.exec(colour.trim())?.[1];
  if (!hex) return '226,51,47';
  return [0, 2, 4].map((at) => Number.parseInt(hex.slice(at, at + 2), 16)).join(',');
}

/** As near to the wanted places as can be, each at least a step from the one before. `wanted` ascends. */
export function captionPlaces(
  wanted: readonly number[],
  step: number,
  [least, most]: readonly [number, number],
): readonly number[] {
  // Neighbours that would touch become one group, which stands around the middle of what they want.
  const groups: { sum: number; count: number }[] = [];
  const middle = ({ sum, count }: { sum: number; count: number }) => sum / count;
  for (const [index, at] of wanted.entries()) {
    let group = { sum: at - index * step, count: 1 };
    for (let before = groups.at(-1); before && middle(before) > middle(group); before = groups.at(-1)) {
      group = { sum: before.sum + group.sum, count: before.count + group.count };
      groups.pop();
    }
    groups.push(group);
  }
  const last = most - (wanted.length - 1) * step;
  return groups
    .flatMap((group) => Array<number>(group.count).fill(Math.max(least, Math.min(last, middle(group)))))
    .map((at, index) => at + index * step);
}
