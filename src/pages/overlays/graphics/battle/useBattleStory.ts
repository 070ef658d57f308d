import type { DirectorPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { BattlePair } from '#common/race/battles.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { type GapPoint, pairGapSeries } from '../../../logic/race/gapHistory.ts';
import { useGapHistory } from '../../../logic/race/useGapHistory.ts';
import { teamColour } from '../../kit/norvane/teamColour.ts';

/** What a league's drawing tells beside the pair. */
export interface BattleStory {
  /** The gap at the line on the last laps that both have driven. */
  readonly gaps: readonly GapPoint[];
  /** The automatic director has cut to the fight. */
  readonly isBattleCam: boolean;
  readonly teamColours: readonly [leader: string, chaser: string];
}

const noCars: readonly StandingsCar[] = [];

/** Gaps are noted from the moment on that it is enabled, whether there is a fight or not. */
export function useBattleStory(pair: BattlePair | null, enabled: boolean): BattleStory {
  const cars = useTopic('standings', (standings) => standings.cars, Object.is, enabled) ?? noCars;
  const history = useGapHistory(cars, enabled);
  const isDirected = useSceneValue(({ autoDirector }) => autoDirector.enabled && autoDirector.armed);
  const isBattleCam =
    useTopic('director', (director) => isDirected && isShotOfPair(director, pair), Object.is, enabled) ??
    false;
  const table = useTopic('session', ({ theme }) => theme?.teamTable, Object.is, enabled);
  const hasClasses = new Set(cars.map((car) => car.classId)).size > 1;
  return {
    gaps: pair ? pairGapSeries(history, pair.leader.carIdx, pair.chaser.carIdx) : [],
    isBattleCam,
    teamColours: [teamColour(table, pair?.leader, hasClasses), teamColour(table, pair?.chaser, hasClasses)],
  };
}

/** The director's shot may be older than the car that the picture shows. */
export function isShotOfPair(
  { autoShot, focusedCarIdx }: Pick<DirectorPayload, 'autoShot' | 'focusedCarIdx'>,
  pair: BattlePair | null,
): boolean {
  return (
    pair !== null &&
    autoShot?.situation === 'battle' &&
    autoShot.carIdx === focusedCarIdx &&
    [pair.leader.carIdx, pair.chaser.carIdx].includes(autoShot.carIdx)
  );
}
