// Follows each full-course caution until its cause is known, and says so in the timeline and on air.
import type { CautionCause } from '#common/domain/live/payloads.ts';
import {
  type Leaver,
  type LikelyCause,
  leaverText,
  likelyCauseText,
  noCauseText,
  slowCars,
} from '#common/race/incidents/caution/causeCandidates.ts';
import { CONTEXT_LIFE_SEC } from '#common/race/incidents/caution/cautionTuning.ts';
import type { PaceTracks } from '#common/race/incidents/caution/paceTracks.ts';
import type { IncidentMarker, IncidentRow } from '#common/race/incidents/raceLists.ts';
import { resolveCautionCause } from './cautionCause.ts';

export interface WatchedCaution {
  /** Session seconds. */
  readonly yellow: number;
  /** Its row in the timeline, while no incident stands for it. */
  readonly markerId: number;
  /** The car that left and is named for it. */
  readonly named: number | null;
  readonly isLikelyMarked: boolean;
}

/** What a look at the caution changes. */
export interface CautionNews {
  /** Null: the cause is known, or too late to find. */
  readonly caution: WatchedCaution | null;
  readonly rows: readonly IncidentRow[];
  /** For the graphics on air; absent when nothing changes there. */
  readonly cause?: CautionCause | null;
  /** For the log. */
  readonly notes: readonly string[];
}

interface Moment {
  readonly rows: readonly IncidentRow[];
  readonly tracks: PaceTracks;
  readonly sessionTime: number;
}

/** At the yellow. `marker`: its own row, which it has only while no incident stands for it. */
export function beginCaution(moment: Moment, marker: IncidentMarker & IncidentRow): CautionNews {
  const yellow = marker.sessionTime;
  const caution = { yellow, markerId: marker.id, named: null, isLikelyMarked: false };
  return followCaution(caution, { ...moment, rows: [marker, ...moment.rows] });
}

export function followCaution(caution: WatchedCaution, { rows, tracks, sessionTime }: Moment): CautionNews {
  const { yellow, markerId, named } = caution;
  const marker = rows.find((row) => row.id === markerId);
  const session = rows.filter((row) => row.sessionKey === marker?.sessionKey);
  const found = resolveCautionCause({ rows: session, tracks, yellow, now: sessionTime, named });
  const change = (changes: Partial<IncidentRow>) =>
    rows.map((row) => (row.id === markerId ? ({ ...row, ...changes } as IncidentRow) : row));

  if ('row' in found) {
    const { id } = found.row;
    return {
      caution: null,
      rows: rows.flatMap((row) => {
        if (row.id === markerId) return [];
        return [row.id === id ? { ...row, causedCaution: true, cautionLap: marker?.lap ?? row.lap } : row];
      }),
      cause: causeOf(found.row),
      notes: [],
    };
  }
  if ('vanished' in found) {
    return {
      caution: { ...caution, named: found.vanished.carIdx },
      rows: change(leaverRow(found.vanished)),
      cause: causeOf(found.vanished),
      notes: [leaverText(found.vanished, yellow)],
    };
  }
  if ('likely' in found && !caution.isLikelyMarked) {
    return {
      caution: { ...caution, isLikelyMarked: true },
      rows: change(likelyRow(found.likely)),
      notes: [likelyCauseText(found.likely, yellow)],
    };
  }
  if (sessionTime - yellow <= CONTEXT_LIFE_SEC) return { caution, rows, notes: [] };
  return { caution: null, rows, notes: closingNotes(caution, tracks, sessionTime) };
}

/** Says why no cause was found, if so. */
export function closingNotes(
  { yellow, named, isLikelyMarked }: WatchedCaution,
  tracks: PaceTracks,
  sessionTime: number,
): string[] {
  if (named !== null || isLikelyMarked) return [];
  return [noCauseText(slowCars(tracks, yellow, sessionTime), yellow)];
}

const causeOf = ({ carIdx, carNumber, driverName }: IncidentRow | Leaver): CautionCause => ({
  carIdx,
  carNumber,
  driverName,
});

function leaverRow({ carIdx, carNumber, driverName, rule }: Leaver): Partial<IncidentRow> {
  return {
    carIdx,
    carNumber,
    driverName,
    evidence: [{ sign: rule === 'after-yellow-leave' ? 'leftAfterYellow' : 'leftBeforeYellow' }],
    causedCaution: true,
    confidence: 0.5,
    likelyCause: undefined,
    otherCarIdx: undefined,
    otherCarNumber: undefined,
  };
}

function likelyRow([first, second]: readonly LikelyCause[]): Partial<IncidentRow> {
  return {
    ...(first && { carIdx: first.carIdx, carNumber: first.carNumber, driverName: first.driverName }),
    otherCarIdx: second?.carIdx,
    otherCarNumber: second?.carNumber,
    evidence: [{ sign: 'slowAfterYellow' }],
    likelyCause: true,
  };
}
