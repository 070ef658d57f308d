// Which car brought the caution out. What was seen of an incident counts most, then who left the world round the yellow.
import type { IncidentKind } from '#common/domain/enums.ts';
import {
  type Leaver,
  type LikelyCause,
  leaversAfter,
  leaversBefore,
  likelyCauses,
} from '#common/race/incidents/caution/causeCandidates.ts';
import {
  CAUSE_WINDOW_SEC,
  LIKELY_WAIT_SEC,
  MEATBALL_LEAD_SEC,
  PRESENCE_MARGIN_SEC,
} from '#common/race/incidents/caution/cautionTuning.ts';
import type { PaceTracks } from '#common/race/incidents/caution/paceTracks.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';

export type CauseResolution =
  | { readonly row: IncidentRow }
  | { readonly vanished: Leaver }
  | { readonly likely: readonly LikelyCause[] }
  /** True: somebody may have left, which needs a moment to be sure of. */
  | { readonly waiting: boolean };

interface Situation {
  /** Of this session. */
  readonly rows: readonly IncidentRow[];
  readonly tracks: PaceTracks;
  /** Session seconds. */
  readonly yellow: number;
  readonly now: number;
  /** The car that is named already: only its own incident can take its place. */
  readonly named: number | null;
}

/** A car that runs wide or is only slow stops no race. */
const causes: ReadonlySet<string> = new Set<IncidentKind>([
  'multi',
  'contact',
  'wall',
  'spin',
  'stopped',
  'mech',
]);

export function resolveCautionCause({ rows, tracks, yellow, now, named }: Situation): CauseResolution {
  const since = (row: IncidentRow) => yellow - row.sessionTime;
  const wasThere = (row: IncidentRow) => {
    const goneSince = tracks.get(row.carIdx)?.goneSince ?? null;
    return goneSince === null || goneSince >= Math.min(row.sessionTime, yellow) - PRESENCE_MARGIN_SEC;
  };
  const seen = rows.filter(
    (row) =>
      row.source !== 'event' &&
      causes.has(row.kind) &&
      since(row) >= 0 &&
      since(row) <= CAUSE_WINDOW_SEC &&
      wasThere(row),
  );
  const ofCars = (cars: readonly number[]) => latest(seen.filter((row) => cars.includes(row.carIdx)));

  if (named !== null) {
    const row = ofCars([named]);
    return row ? { row } : { waiting: false };
  }
  const before = leaversBefore(tracks, yellow, now);
  if (before.length > 0) {
    const row = ofCars(before.map(({ carIdx }) => carIdx));
    if (row) return { row };
    const vanished = before.find(({ isConfirmed }) => isConfirmed);
    return vanished ? { vanished } : { waiting: true };
  }
  const meatballs = rows.filter(
    (row) =>
      row.kind === 'meatball' &&
      since(row) >= -MEATBALL_LEAD_SEC &&
      since(row) <= CAUSE_WINDOW_SEC &&
      wasThere(row),
  );
  const row = latest(seen) ?? latest(meatballs);
  if (row) return { row };
  const after = leaversAfter(tracks, yellow, now);
  const vanished = after.find(({ isConfirmed }) => isConfirmed);
  if (vanished) return { vanished };
  if (after.length > 0) return { waiting: true };
  const likely = now - yellow >= LIKELY_WAIT_SEC ? likelyCauses(tracks, yellow, now) : [];
  return likely.length > 0 ? { likely } : { waiting: false };
}

/** Of several at the same time the one that stands first. */
function latest(rows: readonly IncidentRow[]): IncidentRow | null {
  return rows.reduce<IncidentRow | null>(
    (best, row) => (!best || row.sessionTime > best.sessionTime ? row : best),
    null,
  );
}
