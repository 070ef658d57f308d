import type { RaceState } from '#common/domain/scene/raceStates.ts';

/** The moments at which a wipe runs over the pylon tower, and the names that settings have for them. */
export const takeoverStateKeys = {
  yellow: 'caution',
  green: 'green',
  checkered: 'checkered',
  onetogreen: 'oneToGreen',
  white: 'white',
  stage: 'stageEnd',
  overtime: 'overtime',
} as const satisfies Readonly<Record<string, RaceState>>;

export type WipeKind = keyof typeof takeoverStateKeys;

export const wipeKinds = Object.keys(takeoverStateKeys) as readonly WipeKind[];

export function wipeOfState(state: RaceState): WipeKind {
  return wipeKinds.find((kind) => takeoverStateKeys[kind] === state) ?? 'green';
}
