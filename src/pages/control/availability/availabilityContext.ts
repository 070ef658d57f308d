// What the race, the theme and the championship say about which graphics can show now.
import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import type { RacePhase, SessionKind, SimFlag } from '#common/domain/enums.ts';
import type {
  ChampionshipPayload,
  LeagueHistory,
  SessionPayload,
  StandingsCar,
} from '#common/domain/live/payloads.ts';
import type { ResultRow } from '#common/domain/live/raceRecords.ts';
import { battleThresholds } from '#common/domain/scene/battleCard.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { gridRefusal } from '#common/domain/scene/gridRefusal.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { SimCapabilities } from '#common/domain/simulators.ts';
import { hasPlayoff } from '#common/league/points/ranking.ts';
import { rowAtCut } from '#common/league/points/rowAtCut.ts';
import { standingsOnAir } from '#common/league/points/standingsOnAir.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { normaliseCarNumber } from '#common/race/carNumber.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { historyUsable } from '#common/race/leagueHistoryCards.ts';
import { isCautionTallyPartial } from '#common/race/raceStates.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { sceneAndPageOverrides } from '../../core/theme/sceneAndPageOverrides.ts';
import { chosenSessionNum, resultKind } from '../../logic/boards/pickedResults.ts';
import { focusedCarBattle, racingForPlace } from '../../logic/race/focusedBattle.ts';
import type { YazrekProvenance } from '../../logic/race/yazrekFreshness.ts';
import { useTrackProfile } from '../../logic/trackMap/trackProfile.ts';
import { useAbsentCams } from './useAbsentCams.ts';

/** Null in a field = not known; then nothing is held against a graphic. */
export interface AvailabilityContext extends SessionFacts, FieldFacts {
  readonly championship: ChampionshipFacts | null;
  readonly flag: SimFlag | null;
  /** The league has raced before; null also while no graphic asks for it. */
  readonly hasPastRaces: boolean | null;
  /** There is a drawing of the track; null also while no graphic asks for one. */
  readonly trackDrawn: boolean | null;
  /** Customer ids of the drivers whose USB camera isn't there, joined by commas. */
  readonly absentCams: string;
}

interface SessionFacts {
  readonly sim: string | null;
  readonly capabilities: SimCapabilities | null;
  readonly sessionKind: SessionKind;
  readonly racePhase: RacePhase;
  readonly resultsOfficial: boolean;
  readonly trackType: string;
  readonly seriesId: number;
  readonly leagueId: number;
  readonly themeId: string | null;
  /** Overlays whose place a published design has taken. */
  readonly replacedScenes: readonly string[];
  readonly yazrekActive: boolean;
  readonly withoutAccount: SessionPayload['withoutAccount'] | null;
  readonly oneToGreen: boolean | null;
  /** First lap that the race's tallies cover. */
  readonly countedFromLap: number | null;
  readonly lacksCautions: boolean;
  /** Those that a league gives the cars of the field, as `normaliseCarNumber` gives them. */
  readonly leagueNumbers: readonly string[];
  /** The race has stages that it started with, whatever the settings say by now. */
  readonly stagesBegun: boolean;
  readonly focusHasCareer: boolean;
  /** The simulator hasn't placed the cars, and no finished session gives their places. */
  readonly gridHeld: boolean;
  readonly gridRaceStarted: boolean;
  /** The board shows a finished session that has results. */
  readonly resultsFromSession: boolean;
  readonly podiumFromSession: boolean;
  /** The session for which an operator's cues count. */
  readonly cueSessionUid: string | null;
}

interface FieldFacts {
  readonly cars: number | null;
  /** As `normaliseCarNumber` gives them; null without cars. */
  readonly carNumbers: readonly string[] | null;
  readonly focusInField: boolean;
  readonly gridKnown: boolean;
  /** Somebody has a lap time. */
  readonly hasTimes: boolean | null;
  readonly focusCarFlagged: boolean | null;
  /** The focused car is close to the next one of its class. */
  readonly focusFight: boolean | null;
}

interface ChampionshipFacts {
  /** Null without standings. */
  readonly drivers: number | null;
  readonly phase: string | null;
  readonly hasCut: boolean;
  /** There are no more drivers than places that go through. */
  readonly isAllThrough: boolean;
  /** Somebody has some, with the race that is being run or without. */
  readonly hasPoints: { readonly projected: boolean; readonly confirmed: boolean };
  /** There is a table for the board that shows the endurance cup. */
  readonly hasCup: boolean;
  readonly yazrek: {
    readonly rounds: Pick<YazrekProvenance, 'roundsRun' | 'roundsScored' | 'roundsBehind'> | null;
    readonly hasNextRound: boolean;
  } | null;
}

/** Null until the service has told of the session. The same object while nothing in it has changed. */
export function useAvailabilityContext(): AvailabilityContext | null {
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx) ?? null;
  const settings = useSceneValue(settingsRead, equal);
  const field = useTopic(
    'standings',
    ({ cars }) => fieldFacts(cars, focusedIdx, settings.fightGapSec),
    equal,
  );
  const focusCustId = useTopic('standings', ({ cars }) => carByIdx(cars, focusedIdx)?.custId ?? null) ?? null;
  const finished = useTopic(
    'results',
    (results) => finishedSessions(results.sessionResults),
    equal,
    settings.showsResults,
  );
  const session = useTopic(
    'session',
    (payload) => sessionFacts(payload, settings, finished ?? [], focusCustId),
    equal,
  );
  const championship = useTopic('championship', championshipFacts, equal);
  const flag = useTopic('liveData', (live) => live.flag);
  const trackId = useTopic('session', (payload) => payload.trackId);
  const asksTrack = settings.hasTrackLook || session?.themeId === 'norvane';
  const track = useTrackProfile(asksTrack ? trackId : null);
  const trackDrawn = asksTrack && track !== undefined ? track !== null : null;
  const hasPastRaces = useTopic('leagueHistory', pastRaces, Object.is, settings.showsHistory) ?? null;
  const absentCams = useAbsentCams();

  return useMemo(
    () =>
      session
        ? {
            ...session,
            ...(field ?? unknownField),
            championship: championship ?? null,
            flag: flag ?? null,
            hasPastRaces,
            trackDrawn,
            absentCams,
          }
        : null,
    [session, field, championship, flag, hasPastRaces, trackDrawn, absentCams],
  );
}

const unknownField: FieldFacts = {
  cars: null,
  carNumbers: null,
  focusInField: false,
  gridKnown: false,
  hasTimes: null,
  focusCarFlagged: null,
  focusFight: null,
};

/** They show nothing on a track without a drawing. */
const trackOverlays = ['norvane-track-intro', 'norvane-track-facts'] as const;

/** They tell of a league's past. */
export const historyOverlays: readonly string[] = [
  'norvane-last-here',
  'norvane-career',
  'norvane-head-to-head',
];

/** Null while it is on its way. */
function pastRaces(history: LeagueHistory): boolean | null {
  return history.status === 'loading' ? null : historyUsable(history);
}

type Settings = ReturnType<typeof settingsRead>;

function settingsRead(config: SceneConfig) {
  return {
    fightGapSec: battleThresholds(config).release,
    showsResults: isOverlayOn(config, 'results') || isOverlayOn(config, 'podium'),
    showsHistory: historyOverlays.some((key) => isOverlayOn(config, key)),
    grid: config.grid,
    results: { pick: config.results.sourcePick, latch: config.results.sessionLatch },
    podium: { pick: config.podium.sourcePick },
    hasTrackLook: trackOverlays.some((key) => config.overlayThemes[key] === 'norvane'),
  };
}

export function fieldFacts(
  cars: readonly StandingsCar[],
  focusedIdx: number | null,
  fightGapSec: number,
): FieldFacts {
  const focused = carByIdx(cars, focusedIdx);
  const close = { engage: fightGapSec, release: fightGapSec, ...racingForPlace };
  return {
    cars: cars.length,
    carNumbers: cars.length > 0 ? cars.map(({ carNumber }) => normaliseCarNumber(carNumber)) : null,
    focusInField: focused !== null,
    gridKnown: cars.some((car) => car.startPosition !== null),
    hasTimes: cars.some((car) => (car.bestLapTimeSec ?? 0) > 0),
    focusCarFlagged: focusedIdx === null ? null : focused !== null && focused.carFlag !== 'none',
    focusFight: focusedIdx === null ? null : focusedCarBattle(cars, focusedIdx, null, close) !== null,
  };
}

function sessionFacts(
  session: SessionPayload,
  { grid, results, podium, showsResults }: Settings,
  finished: readonly number[],
  focusCustId: number | null,
): SessionFacts {
  const { subSessionId, sessionNum, theme, driverContext } = session;
  const refusal = gridRefusal({ grid }, session);
  const rounds = finishedSessions(session.roundResults);
  const showsSession = (picked: typeof results | typeof podium) => {
    const chosen = showsResults ? chosenSessionNum({ ...picked, subSessionId, sessionNum }) : null;
    return (
      chosen !== null &&
      resultKind(chosen, sessionNum, rounds.includes(chosen), finished.includes(chosen)) !== null
    );
  };
  return {
    sim: session.health?.status ?? null,
    capabilities: session.capabilities ?? null,
    sessionKind: session.sessionKind,
    racePhase: session.racePhase,
    resultsOfficial: session.resultsOfficial === true,
    trackType: session.trackType ?? '',
    seriesId: session.seriesId ?? 0,
    leagueId: session.leagueId ?? 0,
    themeId: theme?.themeId ?? null,
    replacedScenes: Object.entries(sceneAndPageOverrides(theme))
      .flatMap(([key, id]) => (id ? [key] : []))
      .sort(),
    yazrekActive: session.yazrekActive === true,
    withoutAccount: session.withoutAccount ?? null,
    oneToGreen: session.oneToGreen ?? null,
    countedFromLap: session.raceStats?.countedFromLap ?? null,
    lacksCautions: isCautionTallyPartial(session),
    leagueNumbers: Object.values(session.displayNumbersBySim ?? {}).map(normaliseCarNumber),
    stagesBegun: (session.stageBoundariesFrozen?.length ?? 0) > 0,
    focusHasCareer: focusCustId !== null && (driverContext?.[focusCustId]?.career?.length ?? 0) > 0,
    gridHeld: refusal !== null,
    gridRaceStarted: refusal?.reason === 'raceStarted',
    resultsFromSession: showsSession(results),
    podiumFromSession: showsSession(podium),
    cueSessionUid: sessionKey(session),
  };
}

function finishedSessions(
  results: readonly { sessionNum: number; current: boolean; rows: readonly ResultRow[] }[] | null,
): number[] {
  return (results ?? []).flatMap(({ sessionNum, current, rows }) =>
    !current && rows.length > 0 ? [sessionNum] : [],
  );
}

function championshipFacts({ standings, endurance, yazrek }: ChampionshipPayload): ChampionshipFacts {
  const cup = endurance?.standings;
  return {
    drivers: standings?.drivers.length ?? null,
    phase: standings && (hasPlayoff(standings) ? standingsOnAir(standings).phase : 'regular'),
    hasCut: standings?.cutLine != null,
    isAllThrough: standings?.cutLine != null && rowAtCut(standings.drivers, standings.cutLine) === null,
    hasPoints: {
      projected: standings?.drivers.some(({ projectedPoints }) => projectedPoints > 0) ?? false,
      confirmed: standings?.drivers.some(({ confirmedPoints }) => confirmedPoints > 0) ?? false,
    },
    hasCup: [standings?.cars?.rows, cup?.teams, cup?.drivers].some((rows) => rows && rows.length > 0),
    yazrek: yazrek ? { rounds: roundsOf(yazrek.provenance), hasNextRound: Boolean(yazrek.nextRound) } : null,
  };
}

function roundsOf(provenance: unknown) {
  if (!isRecord(provenance)) return null;
  const { roundsRun, roundsScored, roundsBehind } = provenance;
  return typeof roundsRun === 'number' && typeof roundsScored === 'number' && typeof roundsBehind === 'number'
    ? { roundsRun, roundsScored, roundsBehind }
    : null;
}
