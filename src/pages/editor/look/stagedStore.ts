// What waits to go on air with a look, kept in the browser: the service has no place for it, and a restart must not
// lose it. All windows share it.
import equal from 'fast-deep-equal';
import { LIVE_PATHS } from '#common/domain/scene/liveOnly.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { PendingPatch, StagedChanges } from '../state/look.ts';

const KEY = 'qor.look.staged';

export function readStaged(lookId: string): StagedChanges {
  return staged(readAll()[lookId]);
}

/** By the id of the look. */
export function readAllStaged(): Readonly<Record<string, StagedChanges>> {
  return Object.fromEntries(Object.entries(readAll()).map(([id, changes]) => [id, staged(changes)]));
}

/** False when it could not be kept. */
export function keepStaged(lookId: string, changes: StagedChanges): boolean {
  const { [lookId]: before, ...others } = readAll();
  const isEmpty = Object.keys(changes).length === 0;
  if (isEmpty ? before === undefined : equal(before, JSON.parse(JSON.stringify(changes)))) return true;
  try {
    localStorage.setItem(KEY, JSON.stringify(isEmpty ? others : { ...others, [lookId]: changes }));
    return true;
  } catch {
    return false;
  }
}

/** Hears what other windows change. Answers the end of it. */
export function onStagedElsewhere(onChange: () => void): () => void {
  const hear = ({ key }: StorageEvent) => {
    if (key === KEY || key === null) onChange();
  };
  addEventListener('storage', hear);
  return () => removeEventListener('storage', hear);
}

function readAll(): Readonly<Record<string, unknown>> {
  try {
    const all: unknown = JSON.parse(localStorage.getItem(KEY) ?? '{}');
    return isRecord(all) ? all : {};
  } catch {
    return {};
  }
}

/** Only what can really wait. */
function staged(value: unknown): StagedChanges {
  if (!isRecord(value)) return {};
  const patches = (area: unknown) =>
    Object.fromEntries(
      Object.values(isRecord(area) ? area : {})
        .filter(isPending)
        .map((patch) => [JSON.stringify(patch.path), patch]),
    );
  const areas = { sting: patches(value.sting), raceDay: patches(value.raceDay) };
  return Object.fromEntries(Object.entries(areas).filter(([, area]) => Object.keys(area).length > 0));
}

function isPending(value: unknown): value is PendingPatch {
  if (!isRecord(value) || !Array.isArray(value.path) || value.path.length === 0) return false;
  const path = value.path.join('.');
  return (
    value.path.every((key) => typeof key === 'string') &&
    !LIVE_PATHS.some((live) => `${path}.`.startsWith(`${live}.`))
  );
}
