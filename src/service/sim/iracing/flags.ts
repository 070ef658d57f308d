// The simulator's flags are bits; the first that matches counts.
import {
  type CarFlag,
  isCautionFlag,
  type RacePhase,
  type SimFlag,
  type StartLight,
} from '#common/domain/enums.ts';
import { GREEN_SHOWN_SEC } from '../constants.ts';

/** The starter holds the flag: behind the pace car it is not out yet. */
const GREEN_HELD = 0x400;

const sessionFlags: readonly (readonly [bits: number, flag: SimFlag])[] = [
  [0x1, 'checkered'],
  [0x10, 'red'],
  [0x4000 | 0x8000, 'caution'],
  [0x8 | 0x100, 'yellow'],
  [0x2, 'white'],
  [0x4 | GREEN_HELD, 'green'],
];

const startLights: readonly (readonly [bits: number, light: StartLight])[] = [
  [0x80000000, 'go'],
  [0x40000000, 'set'],
  [0x20000000, 'ready'],
];

const carFlags: readonly (readonly [bits: number, flag: CarFlag])[] = [
  [0x20000, 'dsq'],
  [0x10000, 'black'],
  [0x100000, 'meatball'],
  [0x80000, 'warning'],
  [0x20, 'blue'],
];

const ONE_TO_GREEN = 0x200;

export const startLightOf = (bits: number) => firstOf(startLights, bits) ?? 'none';
export const carFlagOf = (bits: number) => firstOf(carFlags, bits) ?? 'none';
export const isOneToGreen = (bits: number) => (bits & ONE_TO_GREEN) !== 0;

export interface FlagMemory {
  flag: SimFlag;
  racePhase: RacePhase;
  greenUntil: number;
}

export const newFlagMemory = (): FlagMemory => ({ flag: 'none', racePhase: 'unknown', greenUntil: 0 });

/** The simulator can drop the green at once; without it the start or restart would go unseen. */
export function stepFlag(memory: FlagMemory, bits: number, racePhase: RacePhase, time: number): SimFlag {
  const flag = firstOf(sessionFlags, racePhase === 'pre' ? bits & ~GREEN_HELD : bits) ?? 'none';
  const isStart = memory.racePhase === 'pre' && racePhase === 'racing';
  const isRestart = isCautionFlag(memory.flag) && !isCautionFlag(flag);
  if (isStart || isRestart) memory.greenUntil = time + GREEN_SHOWN_SEC;
  memory.flag = flag;
  memory.racePhase = racePhase;
  return flag === 'none' && time < memory.greenUntil ? 'green' : flag;
}

/** The highest bit makes the number negative, so it is not compared with 0 by size. */
function firstOf<T>(table: readonly (readonly [number, T])[], bits: number): T | undefined {
  return table.find(([mask]) => (bits & mask) !== 0)?.[1];
}
