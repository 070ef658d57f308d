// Results that are posted once the next session has begun: how the last race ended stands in for what runs then.
import { useEffect } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { FrozenReport } from '#common/domain/bridge/reports.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { exclusionTest, renumberVisibleCars } from '#common/domain/scene/excludedEntities.ts';
import { fastestCar } from '#common/race/carTables.ts';
import { disqualifiedLast } from '#common/race/disqualified.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { onLeagueChange } from '../../../core/windows/leagueChanges.ts';
import { getJson } from '../../api/requests.ts';
import { createStore, useStore } from '../../state/store.ts';
import { type Race, sortedCars, withCars, withLiveData, withSession } from './field.ts';
import { tellsResult } from './graphicPurpose.ts';

const lastFinish = createStore<FrozenReport | null>(null);
/** All pictures of a page ask once. */
let asked: string | null = null;
/** Each league has its own last race. */
const switches = createStore(0);
onLeagueChange((change) => change !== 'roster' && switches.set(switches.get() + 1));

const momentOf = ({ subSessionId, sessionNum, racePhase }: SessionPayload) =>
  `${subSessionId}:${sessionNum}:${racePhase}`;

/** Of the league's last race; null without one, and for graphics that tell no result. */
export function useLastFinish(graphic: GraphicDoc): FrozenReport | null {
  const isWanted = tellsResult(graphic);
  const session = useTopic('session', momentOf, undefined, isWanted) ?? '';
  // Whoever counts the race may have changed its places.
  const version = useTopic('championship', ({ resultsVersion }) => resultsVersion, undefined, isWanted) ?? '';
  const moment = `${session} ${version} ${useStore(switches, (count) => count)}`;
  useEffect(() => {
    if (!isWanted || asked === moment) return;
    asked = moment;
    void getJson<{ finish: FrozenReport | null }>('/last-finish').then((answer) => {
      if (asked !== moment) return;
      if (answer.ok) lastFinish.set(answer.finish);
      // The next picture asks again.
      else asked = null;
    });
  }, [isWanted, moment]);
  return useStore(lastFinish, (finish) => (isWanted ? finish : null));
}

/** The race itself once its chequered flag is out. */
export function withFinish(race: Race, finish: FrozenReport | null): Race {
  const { sessionKind, racePhase, sceneConfig } = race.session ?? {};
  const hasEnded = sessionKind === 'race' && (racePhase === 'checkered' || racePhase === 'cooldown');
  if (!finish || hasEnded) return race;
  const { cars: finished, cautionCount, seriesName, status: _, driverBests = [], ...session } = finish;
  // As on air: the others have moved up.
  const all = disqualifiedLast(finished);
  const hidden = sceneConfig && exclusionTest(sceneConfig.excludedEntities, all);
  const shown = hidden ? all.filter((car) => !hidden(car)) : all;
  const cars = sceneConfig?.excludedEntities.keepIracingPositions ? shown : renumberVisibleCars(all, shown);
  const fastest = fastestCar(cars);
  return withLiveData(
    withSession(withCars(race, sortedCars({ standings: { cars } })), {
      ...session,
      seriesName: seriesName ?? race.session?.seriesName ?? null,
      sessionKind: 'race',
      racePhase: 'cooldown',
      driverBests: [...driverBests],
    }),
    { cautionCount, fastestLap: fastest && { carIdx: fastest.carIdx, timeSec: fastest.bestLapTimeSec ?? 0 } },
  );
}
