// The two forms in which a board travels: whole, or only what changed since the frame before.
import { relayProtocolVersion, relayRowManifest } from '#common/domain/remote.ts';
import type { BoardIncident, BoardRow, RelayBoard } from './relayBoard.ts';

export type KeyFrame = ReturnType<typeof relayKeyFrame>;

/**
 * Rows travel as arrays in the order of the manifest, which spares the field names in each row. A
 * field that a row lacks becomes null, so the places never shift.
 */
export function relayKeyFrame(board: RelayBoard, seq: number, sentAtMs: number, capabilities?: object) {
  // `more` takes whatever else the board carries, such as league, profiles or incidents. Of these,
  // a delta frame looks only at the incidents, so a new part of the board reaches guests with key
  // frames alone until it is added there.
  const { sessionIdentity, header, rows, director, ...more } = board;
  return {
    protocolVersion: relayProtocolVersion,
    kind: 'key' as const,
    seq,
    sentAtMs,
    sessionIdentity,
    manifest: relayRowManifest,
    header,
    rows: rows.map((row) => relayRowManifest.map((field) => row[field] ?? null)),
    director,
    ...(capabilities && { capabilities }),
    ...more,
  };
}

export interface FramePlace {
  seq: number;
  /** Of the frame that this one follows. */
  prevSeq: number;
  /** Of the last key frame. */
  baseSeq: number;
  sentAtMs: number;
}

/** What went away, but for cars, guests learn with the next key frame. */
export function relayDeltaFrame(before: RelayBoard, board: RelayBoard, place: FramePlace) {
  const header = changedFields(before.header, board.header);
  const rows = changedRows(before.rows, board.rows);
  const present = new Set(board.rows.map(({ carIdx }) => carIdx));
  // With cars 0, 1 and 2 before and 0, 1 and 7 now, this gives [2].
  const removed = before.rows.map(({ carIdx }) => carIdx).filter((carIdx) => !present.has(carIdx));
  const director = changedFields(before.director, board.director);
  const incidents = changedIncidents(before.incidents, board.incidents);
  return {
    protocolVersion: relayProtocolVersion,
    kind: 'delta' as const,
    ...place,
    sessionIdentity: board.sessionIdentity,
    ...(header && { header }),
    ...(rows.length > 0 && { rows }),
    ...(removed.length > 0 && { removed }),
    ...(director && { director }),
    ...(incidents.length > 0 && { incidents }),
  };
}

/** New cars come whole. */
function changedRows(before: readonly BoardRow[], rows: readonly BoardRow[]): object[] {
  // Matched by car, not by place in the list, so a mere change of order sends nothing.
  const known = new Map(before.map((row) => [row.carIdx, row]));
  return rows.flatMap((row): object[] => {
    const earlier = known.get(row.carIdx);
    if (!earlier) return [row];
    const changes = changedFields<BoardRow>(earlier, row);
    // The index never differs between the two rows, so it has to be added for guests to know whose
    // changes these are.
    return changes ? [{ carIdx: row.carIdx, ...changes }] : [];
  });
}

/** Null when all are the same. */
function changedFields<Fields extends object>(before: Fields, after: Fields): Partial<Fields> | null {
  let changes: Partial<Fields> | null = null;
  for (const key in after) {
    if (isSame(before[key], after[key])) continue;
    changes ??= {};
    changes[key] = after[key];
  }
  return changes;
}

/**
 * Looks one level into arrays: [20, null] equals its copy. Objects, also those inside an array,
 * count as the same only by identity, so a rebuilt one travels again even with equal content.
 */
function isSame(one: unknown, other: unknown): boolean {
  if (one === other) return true;
  if (!Array.isArray(one) || !Array.isArray(other) || one.length !== other.length) return false;
  return one.every((item, index) => item === other[index]);
}

function changedIncidents(
  before: readonly BoardIncident[] = [],
  incidents: readonly BoardIncident[] = [],
): BoardIncident[] {
  const known = new Map(before.map((incident) => [incident.id, incident]));
  return incidents.filter((incident) => {
    const earlier = known.get(incident.id);
    // The same object is passed over without being serialised. For a new incident `earlier` is
    // undefined, which never equals a JSON text, so it is sent.
    return earlier !== incident && JSON.stringify(earlier) !== JSON.stringify(incident);
  });
}
