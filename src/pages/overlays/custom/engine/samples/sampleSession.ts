/*
 * Completes a session payload with weather, track, race records and league data, so that graphics
 * have something to show. Simple gaps are filled in one pass by withMissing; blocks that can be
 * present and still hold nothing are looked into and replaced afterwards. The cars are expected in
 * order of position, because leaders, the stage result and the penalised car are taken by their
 * place in the list.
 */
import type { DriverProfile, SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type {
  PitLogEntry,
  RaceControlBlock,
  RaceStats,
  StageResult,
} from '#common/domain/live/raceRecords.ts';
import type { DriverChange } from '#common/domain/live/simState.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { isCooldown } from '#common/race/raceStates.ts';
import { sampleDriverContext } from '../../../../core/live/sampleDriverContext.ts';
import { sampleCoDriver, sampleCountry, samplePitTimes } from './sampleCars.ts';
import { sampleLogoBadge } from './sampleLogoBadge.ts';
import { isEmpty, withMissing } from './withMissing.ts';

/** From this wetness on it is raining. */
const RAIN_WETNESS = 4;

export function sampleSessionFields(session: SessionPayload, cars: readonly StandingsCar[]): SessionPayload {
  // Without a wetness value the track counts as dry. A wetness of 4 gives both rain and a wet
  // declaration, so the samples agree with each other.
  const isWet = (session.trackWetness ?? 1) >= RAIN_WETNESS;
  const laps = session.sessionLapsTotal ?? 30;
  // Zero when both lists are empty, which then counts as having no race control.
  const hasControl =
    session.raceControl && session.raceControl.penalties.length + session.raceControl.cues.length;
  // Only null, undefined, empty strings, empty lists and empty records count as gaps. A real 0 or
  // false stays.
  const filled = withMissing(session, {
    skies: 1,
    precipitation: isWet ? 0.4 : 0,
    fogLevel: 0,
    weatherDeclaredWet: isWet,
    windSpeedKph: 14,
    windDirDeg: 225,
    relativeHumidity: 0.55,
    trackCity: 'Port Kestrel',
    trackCountry: 'GB',
    trackLengthM: 4088,
    sessionLapsScheduled: laps,
    // A race that still runs has none: graphics would show it beside the lap.
    ...(isCooldown(session.racePhase) && { raceDistanceCompleted: laps }),
    split: { split: 1, total: 3 },
    driverContext: sampleDriverContext(driverIds(cars), { gapEvery: Number.POSITIVE_INFINITY }),
    driverProfiles: Object.fromEntries(cars.flatMap(profileOf)),
    stageResults: sampleStages(cars),
    pitLog: cars.slice(0, 10).map(pitVisitOf),
    driverChanges: cars.slice(0, 3).map(driverChangeOf),
  });
  // These blocks come after the filled fields so that they win. Race stats with an empty list of
  // leaders are not an empty record, so withMissing would have kept them.
  return {
    ...filled,
    ...(isEmpty(session.raceStats?.leaders) && {
      raceStats: sampleRaceStats(cars, { lapsUnderCaution: 3, lapsLed: [7, 3, 2] }),
    }),
    ...(!hasControl && { raceControl: sampleRaceControl(cars, session.raceControl) }),
    ...(session.sceneConfig && { sceneConfig: withLeague(session.sceneConfig, session.trackName) }),
  };
}

export function sampleRaceStats(
  cars: readonly StandingsCar[],
  { lapsUnderCaution, lapsLed }: { lapsUnderCaution: number; lapsLed: readonly number[] },
): RaceStats {
  // The length of lapsLed limits the leaders: two cars with 7, 3, 2 give leaders with 7 and 3
  // laps. Lead changes stay below the number of cars: none for one car, one for two and two from
  // three on.
  return {
    countedFromLap: 1,
    lapsUnderCaution,
    leadChanges: Math.min(2, Math.max(0, cars.length - 1)),
    leaders: cars.slice(0, lapsLed.length).map(({ custId, carNumber, driverName }, at) => ({
      custId,
      carNumber,
      name: driverName,
      lapsLed: lapsLed[at] ?? 0,
    })),
  };
}

function sampleRaceControl(cars: readonly StandingsCar[], before: RaceControlBlock | null): RaceControlBlock {
  // The third car, or the leader in a shorter field. Without cars there is no penalty, but the
  // cues are still made.
  const offender = cars[2] ?? cars[0];
  // Epoch, session key, local yellows and race time are kept from the block that was there. The
  // last sequence number must not fall below the highest one used here, which is 3; an earlier
  // value of 7 stays 7.
  return {
    epoch: before?.epoch ?? 1,
    sessionKey: before?.sessionKey ?? 'sample',
    lastSeq: Math.max(3, before?.lastSeq ?? 0),
    penalties: offender
      ? [
          {
            seq: 2,
            carIdx: offender.carIdx,
            carNumber: offender.carNumber,
            driverName: offender.driverName,
            custId: offender.custId,
            lap: 9,
            type: 'driveThrough',
            seconds: null,
            laps: null,
            reason: 'Speeding in the pit lane',
            source: 'operator',
            sessionTime: 900,
            at: 0,
            cleared: false,
            revision: 0,
          },
        ]
      : [],
    cues: [
      { seq: 1, kind: 'green', sessionTime: 0, at: 0, lap: 1, restart: false },
      {
        seq: 3,
        kind: 'localYellow',
        sessionTime: 1000,
        at: 0,
        lap: 10,
        sector: 2,
        sectorCount: 3,
        turn: 'Turn 4',
      },
    ],
    localYellows: before?.localYellows ?? [],
    raceTime: before?.raceTime ?? null,
  };
}

/**
 * Cars without a positive customer id are left out, as they are for the profiles.
 */
function driverIds(cars: readonly StandingsCar[]): number[] {
  return cars.map(({ custId }) => custId).filter((id) => id > 0);
}

function profileOf({ custId, driverName, carNumber, team }: StandingsCar, index: number) {
  // An empty list makes flatMap drop the car. Otherwise cars that share the id 0 would overwrite
  // each other under one key.
  if (!(custId > 0)) return [];
  const profile: DriverProfile = {
    displayName: driverName,
    nationality: sampleCountry(index),
    carNumber,
    team: team ?? 'Abernoth Racing',
    hometown: 'Port Kestrel',
    socials: { twitch: 'qor_demo', youtube: 'qor_demo' },
  };
  // A pair of id and profile, wrapped in a list because flatMap removes one level before
  // Object.fromEntries reads the pairs.
  return [[custId, profile] as const];
}

function sampleStages(cars: readonly StandingsCar[]): StageResult[] {
  const top = cars.slice(0, 10).map(({ custId, driverName, carNumber }, at) => ({
    position: at + 1,
    custId,
    name: driverName,
    carNumber,
    country: sampleCountry(at),
  }));
  // Without cars there is no stage at all, rather than a stage with an empty top list.
  return top.length > 0 ? [{ stage: 1, endLap: 10, top }] : [];
}

function pitVisitOf({ carIdx, custId, carNumber }: StandingsCar, index: number): PitLogEntry {
  // The same index gives the same times as in the car's own fields: 33.8 and 11.2 seconds for the
  // first car.
  const { lane, box } = samplePitTimes(index);
  return {
    carIdx,
    custId,
    carNumber,
    entryLap: 6,
    exitLap: 7,
    laneSec: lane,
    boxSec: box,
    green: true,
    cycleSeq: null,
  };
}

/**
 * The change ends with the driver the standings name now, so the sample does not contradict them.
 */
function driverChangeOf({ carIdx, carNumber, driverName }: StandingsCar, index: number): DriverChange {
  return {
    carIdx,
    carNumber,
    fromDriver: sampleCoDriver(index),
    toDriver: driverName,
    atLap: 6,
    atSessionTimeSec: 590,
  };
}

/** A season and partners for those that have none yet. */
function withLeague(config: SceneConfig, trackName: string): SceneConfig {
  const hasRounds = config.leagueSchedule.rounds.length > 0;
  // Rounds and partners are judged separately; the config is returned unchanged only when both
  // exist.
  if (hasRounds && config.partners.length > 0) return config;
  const names = [trackName, 'Harrowmere Park', 'Silberwald-Ring'];
  // The first round is the completed one and bears the name of the current track. Day and month
  // are equal, as in 2/2, so the date reads the same in either order.
  const rounds = names.map((name, at) => ({
    round: at + 1,
    date: `${at + 1}/${at + 1}`,
    name,
    completed: at === 0,
  }));
  // The names go into the logo picture as they are, so they must stay free of markup.
  const partners = ['Kestrel Tyres', 'Valbrune'].map((name, at) => ({
    id: `sample-${at}`,
    name,
    logo: sampleLogoBadge(name),
    knockout: false,
  }));
  // Only the part that is missing is replaced, and the other fields of the schedule are kept.
  return {
    ...config,
    ...(!hasRounds && { leagueSchedule: { ...config.leagueSchedule, rounds } }),
    ...(config.partners.length === 0 && { partners }),
  };
}
