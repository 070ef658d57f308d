// The values of enumerated data points with their labels; conditions and triggers offer the same lists.
import {
  type CarFlag,
  type ChampionshipPhase,
  type CountdownBinding,
  carFlags,
  type FeedState,
  type FinishStatus,
  incidentKinds,
  type PaceMode,
  type PitCycleState,
  type PitLane,
  penaltyTypes,
  type QualLapPhase,
  type QualResultKind,
  type RaceCueKind,
  type RacePhase,
  replayStates,
  type SessionKind,
  type SimFlag,
  type StartLight,
  type TrackLoc,
} from '../enums.ts';

/** `silent` values have no label: a text that shows one hides, or shows its fallback. */
interface ValueList<V> {
  values: readonly V[];
  silent?: readonly V[];
}

// biome-ignore format: one list a line
const lists = {
  flag: { values: ['none', 'green', 'yellow', 'caution', 'red', 'white', 'checkered'], silent: ['none'] } satisfies ValueList<SimFlag>,
  carFlag: { values: carFlags, silent: ['none'] } satisfies ValueList<CarFlag>,
  racePhase: { values: ['pre', 'racing', 'checkered', 'cooldown', 'unknown'], silent: ['unknown'] } satisfies ValueList<RacePhase>,
  sessionKind: { values: ['practice', 'qualifying', 'race', 'unknown'], silent: ['unknown'] } satisfies ValueList<SessionKind>,
  startLight: { values: ['none', 'ready', 'set', 'go'], silent: ['none'] } satisfies ValueList<StartLight>,
  trackLoc: { values: ['not-in-world', 'off-track', 'in-pit-stall', 'approaching-pits', 'on-track'] } satisfies ValueList<TrackLoc>,
  replayState: { values: replayStates },
  countdownBinding: { values: ['laps', 'time'] } satisfies ValueList<CountdownBinding>,
  cutStatus: { values: ['in', 'onCut', 'out', 'none'], silent: ['none'] } satisfies ValueList<string>,
  championshipPhase: { values: ['regular', 'playoff', 'complete'] } satisfies ValueList<ChampionshipPhase>,
  sheetStatus: { values: ['none', 'idle', 'syncing', 'ready', 'stale', 'error'], silent: ['none'] } satisfies ValueList<FeedState>,
  incidentKind: { values: incidentKinds },
  skies: { values: [0, 1, 2, 3] } satisfies ValueList<number>,
  paceMode: { values: [0, 1, 2, 3, 4], silent: [4] } satisfies ValueList<PaceMode>,
  penaltyType: { values: penaltyTypes },
  raceCue: { values: ['green', 'safetyCar', 'safetyCarIn', 'red', 'finalLap', 'chequered', 'localYellow', 'sectorClear'] } satisfies ValueList<RaceCueKind>,
  pitLane: { values: ['open', 'closed'] } satisfies ValueList<PitLane>,
  lapPhase: { values: ['out', 'hot', 'in', 'pit', 'aborted', 'unknown'], silent: ['unknown'] } satisfies ValueList<QualLapPhase>,
  qualResult: { values: ['pending', 'first', 'improved', 'pole', 'none'], silent: ['none'] } satisfies ValueList<QualResultKind>,
  battleRole: { values: ['attacking', 'defending', 'both'] } satisfies ValueList<string>,
  finishStatus: { values: ['finished', 'retired', 'running'] } satisfies ValueList<FinishStatus>,
  pitCycle: { values: ['idle', 'open', 'closed'], silent: ['idle'] } satisfies ValueList<PitCycleState>,
  units: { values: ['metric', 'imperial'] } satisfies ValueList<string>,
  shot: { values: ['incident', 'battle', 'leader', 'pit', 'caution', 'finalLap', 'start', 'radio', 'fastestLap', 'default'] } satisfies ValueList<string>,
};

export type EnumKind = keyof typeof lists;

/** Kinds whose labels stand in selects only: a text on air shows the value itself. */
const selectOnly: readonly EnumKind[] = ['units', 'shot'];

export interface EnumValue {
  value: string | number;
  /** Null: this value shows no label. */
  labelKey: string | null;
}

export const enumLabels: Readonly<Record<EnumKind, readonly EnumValue[]>> = Object.fromEntries(
  Object.entries(lists).map(([kind, list]: [string, ValueList<string | number>]) => [
    kind,
    list.values.map((value) => ({
      value,
      labelKey: list.silent?.includes(value) ? null : `overlay.enum.${kind}.${value}`,
    })),
  ]),
) as Record<EnumKind, EnumValue[]>;

const labelKeys = new Map(
  Object.entries(enumLabels).map(([kind, values]) => [
    kind,
    new Map(values.map(({ value, labelKey }) => [String(value), labelKey])),
  ]),
);

/** The text key of a value on air; null when it shows no label, undefined when the kind doesn't know it. */
export function enumLabelKey(kind: EnumKind, value: string | number): string | null | undefined {
  return selectOnly.includes(kind) ? undefined : labelKeys.get(kind)?.get(String(value));
}
