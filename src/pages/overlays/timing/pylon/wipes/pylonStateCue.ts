import type { RacePhase, SimFlag } from '#common/domain/enums.ts';
import { isFlagOut } from '#common/race/raceStates.ts';
import type { ProgressLine } from '../head/progressLine.ts';
import type { WipeCue } from './flagSequence.ts';

interface Race {
  /** What the tower's head says. */
  readonly header: Pick<ProgressLine, 'state' | 'sub'>;
  readonly flag: SimFlag;
  readonly racePhase: RacePhase;
  readonly leaderLap: number;
  /** The laps at which stages end. */
  readonly stageEnds: readonly number[];
}

/** The state of the race that a wipe may tell of; null without one, and when not enabled. */
export function pylonStateCue(
  { header, flag, racePhase, leaderLap, stageEnds }: Race,
  enabled: boolean,
): WipeCue | null {
  if (!enabled) return null;
  if (header.state === 'onetogreen') return { kind: 'onetogreen' };
  if (flag === 'white' || (header.state === 'white' && !isFlagOut(racePhase))) return { kind: 'white' };
  if (header.state === 'stagecomplete') {
    const lapsDone = Math.max(0, leaderLap - 1);
    return { kind: 'stage', n: 1 + stageEnds.findIndex((end) => end <= lapsDone && lapsDone < end + 2) };
  }
  return header.sub === 'overtime' ? { kind: 'overtime' } : null;
}
