// Where the automatic director works, and how long it stays on a shot.
import type { SessionKind } from '#common/domain/enums.ts';
import type { AutoDirectorConfig } from '#common/domain/scene/autoDirector.ts';

export function engineActiveFor(
  kind: SessionKind,
  {
    engineSessions,
    idleOutsideRace,
  }: { engineSessions?: AutoDirectorConfig['engineSessions']; idleOutsideRace: boolean },
): boolean {
  if (engineSessions) return kind !== 'unknown' && engineSessions[kind];
  return kind === 'race' || !idleOutsideRace;
}

/** Seconds. */
export function dwellFor(
  { dwellSec, cautionDwellMult }: Pick<AutoDirectorConfig, 'dwellSec' | 'cautionDwellMult'>,
  underCaution: boolean,
): number {
  return underCaution ? dwellSec * cautionDwellMult : dwellSec;
}
