// The "session" topic: all that pages know of the event and of what the operator has set, without the cars.
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { GridReady, SimState } from '#common/domain/live/simState.ts';
import { blockForPages } from '../control/raceControl.ts';
import type { HubMeta } from '../hubMeta.ts';
import { lapCountOf } from './lapCount.ts';
import { placedBlocks } from './resultRows.ts';

/** Pages rely on what is absent and what is null: an absent field doesn't apply, null is not known. */
export function sessionPayload(state: SimState, meta: HubMeta): SessionPayload {
  // Without display numbers, or with only one of the two tables, what is lacking becomes an empty
  // table, and `hasEntries` then keeps its field out of the payload.
  const { byCust = {}, bySim = {} } = meta.displayNumbers ?? {};
  // Spreading `false`, `null`, 0 or `undefined` adds no key, so `...(condition && { field })`
  // leaves a field out, while `?? null` keeps the key. Swapping one form for the other changes
  // what pages conclude. The conditions differ on purpose-relevant values: a `longestTimeLeftSec`
  // of 0 is left out because it is tested for truth, but a `windSpeedKph` of 0 is sent because it
  // is compared with null. `capabilities` are nested under `sim` and never go out without it. An
  // empty `pitLog` is sent as null.
  return {
    sessionTime: state.sessionTime,
    subSessionId: state.subSessionId,
    sessionNum: state.sessionNum,
    sessionKind: state.sessionKind,
    ...(state.eventEpoch > 0 && { eventEpoch: state.eventEpoch }),
    ...(state.warmup && { warmup: true }),
    roundLabel: state.roundLabel,
    roundResults: placedBlocks(state.roundResults),
    trackName: state.trackName,
    trackId: state.trackId,
    trackType: state.trackType,
    trackCategory: state.trackCategory,
    trackCity: state.trackCity,
    trackCountry: state.trackCountry,
    ...(state.sectorStartPct.length > 1 && { sectorStartPct: state.sectorStartPct }),
    trackLengthM: state.trackLengthM,
    trackNumTurns: state.trackNumTurns,
    seriesId: state.seriesId,
    weekendLeagueId: state.weekendLeagueId,
    ...(hasEntries(byCust) && { displayNumbers: byCust }),
    ...(hasEntries(bySim) && { displayNumbersBySim: bySim }),
    seriesName: meta.seriesNames[state.seriesId] ?? null,
    cornerOverrides: meta.trackCorners[state.trackId] ?? null,
    trackTempC: state.trackTempC,
    airTempC: state.airTempC,
    trackWetness: state.trackWetness,
    skies: state.skies,
    precipitation: state.precipitation,
    fogLevel: state.fogLevel,
    weatherDeclaredWet: state.weatherDeclaredWet,
    solarAltitudeRad: state.solarAltitudeRad,
    ...(state.windSpeedKph !== null && { windSpeedKph: state.windSpeedKph }),
    ...(state.windDirDeg !== null && { windDirDeg: state.windDirDeg }),
    ...(state.relativeHumidity !== null && { relativeHumidity: state.relativeHumidity }),
    isTimedSession: state.isTimedSession,
    standingStart: state.standingStart,
    ...(state.gridCheck && { gridCheck: state.gridCheck }),
    ...(state.gridReady && { gridReady: presentCarsOnly(state.gridReady, state) }),
    ...lapCountOf(state),
    sessionLapsScheduled: state.sessionLapsScheduled,
    raceDistanceCompleted: state.raceDistanceCompleted,
    sessionTimeRemainingSec: state.sessionTimeRemainingSec,
    ...(state.longestTimeLeftSec && { longestTimeLeftSec: state.longestTimeLeftSec }),
    ...(state.isWhiteOut && { isWhiteOut: true }),
    countdownBinding: state.countdownBinding,
    racePhase: state.racePhase,
    paceMode: state.paceMode,
    paceCarIdx: state.paceCarIdx,
    oneToGreen: state.oneToGreen,
    driverChanges: state.driverChanges,
    driverBests: state.driverBests,
    stageResults: state.stageResults ?? null,
    stageBoundariesFrozen: state.stageBoundariesFrozen ?? null,
    raceStats: state.raceStats ?? null,
    pitCycle: state.pitCycle ?? null,
    pitLog: state.pitLog?.length ? state.pitLog : null,
    resultsOfficial: state.resultsOfficial,
    projectedFreePassCarIdx: state.projectedFreePassCarIdx,
    ...(meta.pitLane && { pitLane: meta.pitLane }),
    yazrekActive: meta.yazrekActive,
    ...(meta.withoutAccount && { withoutAccount: meta.withoutAccount }),
    raceControl: blockForPages(state.raceControl, state.sessionTime),
    ...(state.overtakes && { overtakes: state.overtakes }),
    health: meta.health,
    source: meta.telemetrySource,
    ...(state.sim && { sim: state.sim, ...(state.capabilities && { capabilities: state.capabilities }) }),
    driverContext: meta.driverContext,
    driverProfiles: meta.driverProfiles,
    leagueId: meta.leagueId,
    split: meta.split,
    obsSources: meta.obsSources,
    rosterLoaded: meta.rosterLoaded,
    liveryCacheWarm: meta.liveryCacheWarm,
    theme: meta.theme,
    sceneConfig: meta.sceneConfig,
    themeLinkedDocIds: [...meta.themeLinkedDocIds],
    announcement: meta.announcement,
    stewardCue: meta.stewardCue,
    chatLines: [...meta.chatLines],
    raceAdmin: state.raceAdmin,
    activeBumper: meta.activeBumper,
    ...(meta.actingDesk && { actingDesk: meta.actingDesk }),
    ...(meta.gridRefused && { gridRefused: meta.gridRefused }),
    ...(meta.tests.flag && { flagOverride: meta.tests.flag }),
    ...(meta.activeSequences.length > 0 && { activeSequences: [...meta.activeSequences] }),
    ...(meta.dataLink && { dataLink: withoutPairingCode(meta.dataLink) }),
  };
}

/**
 * The table itself can't serve as the condition, because an empty object is truthy and would be
 * published as an empty field. Counting its keys gives false for `{}`, which adds nothing when
 * spread.
 */
function hasEntries(record: object): boolean {
  return Object.keys(record).length > 0;
}

/**
 * Entries are matched with the cars of the same state by `carIdx`. If the state has cars 3 and 5
 * and the entries are for 3, 4 and 5, pages get those for 3 and 5, in their old order. A state
 * without cars gives an empty list, though the field itself is still sent.
 */
function presentCarsOnly(ready: GridReady, { cars }: SimState): GridReady {
  const present = new Set(cars.map((car) => car.carIdx));
  // Makes a new object and a new list, so the state that was passed in keeps its full set of
  // entries.
  return { ...ready, entries: ready.entries.filter((entry) => present.has(entry.carIdx)) };
}

/** Whoever has the code may steer the show, and every page reads this topic. */
function withoutPairingCode({
  code: _code,
  ...status
}: Readonly<Record<string, unknown>>): Record<string, unknown> {
  // Everything but `code` is passed on, including fields that are added to the link status later.
  // One that pages mustn't see has to be taken out by name in the parameter above.
  return status;
}
