// Results that are posted once the next session has begun: how the last race ended stands in for what runs then.
import { useEffect } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { FrozenReport } from '#common/domain/bridge/reports.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { withoutExcludedCars } from '#common/domain/scene/excludedEntities.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { fastestCar } from '#common/race/carTables.ts';
import { isFlagOut, isRacing } from '#common/race/raceStates.ts';
import { displayNumbersOf, remapDisplayNumbers } from '../../../core/live/remapNumbers.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { onLeagueChange } from '../../../core/windows/leagueChanges.ts';
import { getJson } from '../../api/requests.ts';
import { createStore, useStore } from '../../state/store.ts';
import { type Race, sortedCars, withCars, withLiveData, withSession } from './field.ts';
import { isTablePost, tellsProjection, tellsResult } from './graphicPurpose.ts';

const lastFinish = createStore<FrozenReport | null>(null);
/** All pictures of a page ask once. */
let asked: string | null = null;
/** How many pictures there are that tell a result, or a table after it. */
let wanting = 0;
/** After the service didn't answer. */
const RETRY_MS = 3000;
/** Each league has its own last race. */
const switches = createStore(0);
onLeagueChange((change) => change !== 'roster' && switches.set(switches.get() + 1));

/** What somebody wants to see in posts; holds for that part of that session. */
const choice = createStore<{ readonly moment: string; readonly isShown: boolean } | null>(null);

const momentOf = ({ subSessionId, sessionNum, racePhase }: SessionPayload) =>
  `${subSessionId}:${sessionNum}:${racePhase}`;
const isRace = ({ sessionKind }: Session) => sessionKind === 'race';
/** Places still change with each lap. */
export const isRaceRunning = ({ sessionKind, racePhase }: SessionPayload) => isRacing(sessionKind, racePhase);
const hasEnded = (session: Session) => isRace(session) && isFlagOut(session.racePhase);

type Session = Pick<Partial<SessionPayload>, 'sessionKind' | 'racePhase'>;

interface LastResult {
  /** It stands in the place of what runs now. */
  readonly isShown: boolean;
  readonly show: (isShown: boolean) => void;
}

/** Whether a post tells the last race or what runs now; null where there is nothing to choose. */
export function useLastResult(graphic: GraphicDoc): LastResult | null {
  const { finish, isShown, isFixed, moment } = useFinish(graphic);
  const isOver = useTopic('session', hasEnded) ?? false;
  if (!finish || isOver || isFixed) return null;
  return { isShown, show: (shown) => choice.set({ moment, isShown: shown }) };
}

/** Of the league's last race; null without one, while the next one is driven, and for graphics that tell no result. */
export function useLastFinish(graphic: GraphicDoc): FrozenReport | null {
  const { finish, isShown } = useFinish(graphic);
  if (!isShown || !finish) return null;
  return isTablePost(graphic) ? toldByTable(finish) : toldByCars(finish);
}

/** A round that came from a file since has no race, only its name. */
const toldByTable = oncePer((finish: FrozenReport): FrozenReport => {
  return { ...finish, trackName: finish.tableRound ?? finish.trackName };
});
const toldByCars = oncePer(({ tableRound: _, ...finish }: FrozenReport): FrozenReport => finish);

/**
 * What a post doesn't have yet: "places" as the running race ends, a "table" with this race in it, or the points of an
 * "uncounted" race, which boards on air have already. Null when it lacks nothing.
 */
export type EarlyPost = 'places' | 'table' | 'uncounted' | null;

export function useEarlyPost(graphic: GraphicDoc): EarlyPost {
  const isTable = isTablePost(graphic);
  const isWanted = isTable || tellsResult(graphic);
  const isRunning = useTopic('session', isRaceRunning, undefined, isWanted) ?? false;
  const isProjected = useTopic('championship', ({ standings }) => standings?.projected, undefined, isTable);
  const finish = useLastFinish(graphic);
  const countsRace = tellsProjection(graphic);
  if (isTable && !isRunning && isProjected && !countsRace) return 'uncounted';
  if (!isWanted || !isRunning) return null;
  if (isTable) return countsRace ? 'places' : 'table';
  return finish === null ? 'places' : null;
}

function useFinish(graphic: GraphicDoc) {
  const isTable = isTablePost(graphic);
  const isWanted = isTable || tellsResult(graphic);
  const session = useTopic('session', momentOf, undefined, isWanted) ?? '';
  const isRunning = useTopic('session', isRaceRunning, undefined, isWanted) ?? false;
  // Whoever counts the race may have changed its places.
  const version = useTopic('championship', ({ resultsVersion }) => resultsVersion, undefined, isWanted) ?? '';
  const moment = `${session} ${version} ${useStore(switches, (count) => count)}`;
  useEffect(() => {
    if (!isWanted) return;
    wanting += 1;
    if (asked !== moment) {
      asked = moment;
      void ask(moment);
    }
    return () => {
      wanting -= 1;
    };
  }, [isWanted, moment]);
  const finish = useStore(lastFinish, (last) => (isWanted ? last : null));
  const chosen = useStore(choice, (made) => (made?.moment === session ? made.isShown : null));
  // The championship's table stands as the last race has left it, so it bears that one's name.
  const isFixed = isTable && isRunning;
  return { finish, isShown: isFixed || (chosen ?? !isRunning), isFixed, moment: session };
}

/** Without an answer there is none: the one before may be that of another league. */
async function ask(moment: string): Promise<void> {
  const answer = await getJson<{ finish: FrozenReport | null }>('/last-finish');
  if (asked !== moment) return;
  lastFinish.set(answer.ok ? answer.finish : null);
  // What the service has refused it would refuse again.
  if (answer.ok || answer.error !== 'network') return;
  setTimeout(() => {
    if (asked !== moment) return;
    if (wanting > 0) void ask(moment);
    else asked = null;
  }, RETRY_MS);
}

/** The race itself once its chequered flag is out. */
export function withFinish(race: Race, finish: FrozenReport | null): Race {
  const { sceneConfig } = race.session ?? {};
  if (!finish) return race;
  const { tableRound } = finish;
  if (hasEnded(race.session ?? {})) return tableRound ? withSession(race, { trackName: tableRound }) : race;
  const { cars: all, cautionCount, seriesName, status: _, driverBests = [], ...session } = finish;
  const numbers = race.session && displayNumbersOf(race.session);
  const shown = sceneConfig ? withoutExcludedCars(all, sceneConfig.excludedEntities) : all;
  const cars = numbers ? remapDisplayNumbers(shown, numbers) : shown;
  const fastest = fastestCar(cars);
  return withLiveData(
    withSession(withCars(race, sortedCars({ standings: { cars } })), {
      ...session,
      seriesName: seriesName ?? race.session?.seriesName ?? null,
      sessionKind: 'race',
      racePhase: 'cooldown',
      driverBests: [...driverBests],
    }),
    {
      // Unknown, not none.
      cautionCount: cautionCount ?? undefined,
      fastestLap: fastest && { carIdx: fastest.carIdx, timeSec: fastest.bestLapTimeSec ?? 0 },
    },
  );
}
