import {
  type Field,
  field,
  int,
  map,
  oneOf,
  optional,
  orNull,
  record,
  section,
  type ValueOf,
} from './section.ts';

function positive(): Field<number> {
  return field(0, (value) =>
    typeof value === 'number' && Number.isFinite(value) && value > 0 ? value : undefined,
  );
}

const fuel = record({
  tankLitres: orNull(positive()),
  /** By track id; a track without a known figure isn't stored. */
  byTrack: map(
    record({ lapsPerTank: optional(positive()), litresPerLap: optional(positive()) }, (track) =>
      Object.keys(track).length > 0 ? track : undefined,
    ),
  ),
  warnPct: int(25, 1, 90),
  /** One above the warning counts as the warning does. */
  criticalPct: int(10, 1, 90),
});
export type FuelStrategy = ValueOf<typeof fuel>;

const pitCycle = section({
  /** Share of the eligible cars that must stop within the window to open a cycle. */
  thresholdPct: int(40, 5, 100),
  windowLaps: int(5, 1, 20),
  closeAfterLaps: int(3, 1, 20),
  eligible: oneOf(['all', 'topN', 'leadLap']),
  topN: int(10, 1, 40),
  actions: section({
    onOpen: oneOf(['pitRoadMode', 'none'], 'none'),
    onClose: oneOf(['stayedOut', 'stayedOut+recap', 'none'], 'none'),
    stayedOutWhen: oneOf(['close', 'restart', 'lapsAfterRestart']),
    stayedOutAfterLaps: int(2, 1, 20),
    /** 0 = until it is taken off. */
    stayedOutHoldSec: int(20, 0, 120),
    armAfterLap: int(5, 0, 200),
  }),
});
export type PitCycleSettings = ValueOf<typeof pitCycle>;

export const strategy = section({ fuel, pitCycle });
export type Strategy = ValueOf<typeof strategy>;
