import { liveProjectionRound } from '#common/league/points/liveRound.ts';
import { roundForChampionship } from '#common/league/points/roundForChampionship.ts';
import type { PendingFinish } from '../../race/store/pendingFinishStore.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import type { RacedField } from '../contracts.ts';

/** The races of a few events; older ones are confirmed or forgotten. */
const MAX_FINISHES = 24;

/** The race that has just ended counts in the standings from now on. Answers all that do. */
export function captureFinish(
  { hub }: Pick<AppRuntime, 'hub'>,
  { cars, subSessionId, sessionNum, label }: RacedField,
): readonly PendingFinish[] {
  const { championship, subsessionFinishes } = hub.meta;
  // Without a number of its own it can't be told from other races.
  if (!(subSessionId > 0)) return subsessionFinishes;
  const { raceStats } = hub.publisher.latestState() ?? {};
  const plain = liveProjectionRound(cars);
  const round =
    championship && raceStats
      ? roundForChampionship(championship, plain, { cars: [...cars], raceStats })
      : plain;
  const others = subsessionFinishes.filter(
    (finish) => finish.subSessionId !== subSessionId || finish.sessionNum !== sessionNum,
  );
  const storeRoundIds = championship?.rounds.map(({ roundId }) => roundId) ?? [];
  const finishes = [...others, { subSessionId, sessionNum, label, round, storeRoundIds }].slice(
    -MAX_FINISHES,
  );
  hub.setRuntimeMeta({ subsessionFinishes: finishes });
  return finishes;
}
