// How the race stands: what race control says, how far the race is, who has led it.
import { isNight, isPacing } from '../../domain/enums.ts';
import type { SessionPayload } from '../../domain/live/payloads.ts';
import { oncePer } from '../../lib/oncePer.ts';
import { carByIdx, raceLeader } from '../carTables.ts';
import { leaderLap } from '../laps.ts';
import { lapsLedByCar } from '../lapsLedByCar.ts';
import { isPenaltyOpen } from '../openPenalties.ts';
import { latestEntry } from '../raceControlFeed.ts';
import { isRaceTallyPartial, isRacing } from '../raceStates.ts';
import { fieldSectorBests } from '../sectorBests.ts';
import { shownFlag } from '../shownFlag.ts';
import { stageBoundariesOf, stageLapsToGo, stagePosition } from '../stages.ts';
import { type BindingContext, carsOf, type Reader } from './context.ts';

/**
 * One reader for each field that isn't a plain member of the payload. A reader may return
 * undefined; sessionValue turns that into null. Readers that need cars or the flag take them from
 * the context, their second argument.
 */
export const sessionRaceReaders: Readonly<Record<string, Reader<SessionPayload>>> = {
  // 0 stands for "none yet", so the number can be compared from the start. The cue and overtake
  // numbers do the same.
  latestPenaltySeq: (session) => latestPenalty(session)?.seq ?? 0,
  latestPenaltyType: (session) => latestPenalty(session)?.type,
  latestPenaltySeconds: (session) => latestPenalty(session)?.seconds,
  latestPenaltyLaps: (session) => latestPenalty(session)?.laps,
  latestPenaltyReason: (session) => latestPenalty(session)?.reason,
  // An empty number or name counts as missing.
  latestPenaltyCarNumber: (session) => latestPenalty(session)?.carNumber || null,
  latestPenaltyDriver: (session) => latestPenalty(session)?.driverName || null,
  // Whether a penalty is open depends on the car's marks and the session time as well as on the
  // entry, so the count can fall without a new message. Without race control there is no count,
  // which differs from 0.
  activePenaltyCount: ({ raceControl, sessionTime }, context) =>
    raceControl?.penalties.filter((penalty) =>
      isPenaltyOpen(penalty, carByIdx(carsOf(context), penalty.carIdx), sessionTime),
    ).length,
  latestCueSeq: (session) => latestCue(session)?.seq ?? 0,
  latestCueKind: (session) => latestCue(session)?.kind,
  latestCueRestart: (session) => {
    const cue = latestCue(session);
    // Only a green cue tells of a restart; for a red one the value is null.
    return cue?.kind === 'green' ? cue.restart : null;
  },
  localYellowCount: ({ raceControl }) => raceControl?.localYellows.length,
  localYellowSectors: ({ raceControl }) => {
    const sectors = raceControl?.localYellows.map((zone) => zone.sector) ?? [];
    // Sorts by number, so 10 comes after 9. The map above has made a new array, so the payload
    // keeps its order. Sectors 3 and 1 give '1, 3', and an empty text becomes null.
    return sectors.sort((a, b) => a - b).join(', ') || null;
  },
  // The first zone that has a turn, which need not be the first zone.
  localYellowTurn: ({ raceControl }) => raceControl?.localYellows.find((zone) => zone.turn)?.turn,
  pitCycleState: ({ pitCycle }) => pitCycle?.state,
  pitCycleSeq: ({ pitCycle }) => pitCycle?.seq ?? 0,
  // Without live data the flag is taken as 'none'; pace mode and phase can still tell that the
  // field is pacing.
  isFieldPacing: ({ paceMode, racePhase }, { liveData }) =>
    isPacing(paceMode, liveData?.flag ?? 'none', racePhase),
  // The white flag tells of the last lap, which is raced under green.
  isUnderGreen: (session, { liveData }) =>
    isRacing(session.sessionKind, session.racePhase) &&
    ['green', 'white'].includes(shownFlag(session, liveData?.flag ?? 'none')),
  qualifyingActive: (_, { showcaller }) => showcaller?.qualifying?.active,
  lastOvertakeSeq: ({ overtakes }) => overtakes?.seq ?? 0,
  lastOvertakeClassPosition: ({ overtakes }) => overtakes?.latest.classPosition,

  raceElapsedSec: ({ raceControl }) => raceControl?.raceTime?.elapsedSec,
  winnerTimeSec: ({ raceControl }) => raceControl?.raceTime?.winnerTimeSec,
  raceFinished: ({ raceControl }) => raceControl?.raceTime?.finished,
  currentStage: (session, context) => currentStage(session, context)?.stage,
  stageLapsRemaining: (session, context) => {
    const stage = currentStage(session, context);
    // Passes null on when there is no stage. With stages ending on laps 20 and 40, lap 20 gives 1
    // and lap 21 gives 20.
    return stage && stageLapsToGo(stage);
  },
  stageCount: (session) => {
    const ends = stageEnds(session);
    // The boundaries don't include the finish, so ends on laps 20 and 40 make three stages.
    return ends.length > 0 ? ends.length + 1 : null;
  },

  // A tally that began late would be too low, so it gives null.
  raceLeadChanges: (session) => (isRaceTallyPartial(session) ? null : session.raceStats?.leadChanges),
  raceLapsUnderCaution: (session) =>
    isRaceTallyPartial(session) ? null : session.raceStats?.lapsUnderCaution,
  raceTopLapsLed: (session) => leadersFromStart(session)?.[0]?.lapsLed,
  raceTopLapsLedNumber: (session) => leadersFromStart(session)?.[0]?.carNumber,
  raceTopLapsLedDriver: (session) => leadersFromStart(session)?.[0]?.name,
  // An entry with 0 laps led is not a leader.
  raceUniqueLeaders: (session) => leadersFromStart(session)?.filter(({ lapsLed }) => lapsLed > 0).length,

  isNight: ({ solarAltitudeRad }) => isNight(solarAltitudeRad),
  sectorCount: ({ sectorStartPct }) => sectorStartPct?.length || null,
  // Taken over all cars in the standings. Null and 0 are not times: with 30 and 29.5 the best is
  // 29.5, with only null and 0 there is none.
  fieldBestSector1Sec: (_, context) => fieldSectorBests(carsOf(context))[0],
  fieldBestSector2Sec: (_, context) => fieldSectorBests(carsOf(context))[1],
  fieldBestSector3Sec: (_, context) => fieldSectorBests(carsOf(context))[2],
};

function latestPenalty({ raceControl }: SessionPayload) {
  return latestEntry(raceControl?.penalties);
}

function latestCue({ raceControl }: SessionPayload) {
  return latestEntry(raceControl?.cues);
}

/** Null when counting began during the race: another may have led more. */
function leadersFromStart({ raceStats }: SessionPayload) {
  // Lap 1 or lower means that the count began with the race; from 2 on the list is withheld.
  return raceStats && raceStats.countedFromLap <= 1 ? lapsLedByCar(raceStats.leaders) : null;
}

const plannedStageEnds = oncePer(stageBoundariesOf);

function stageEnds(session: SessionPayload): readonly number[] {
  // Practice and qualifying have no stages, even if the session carries boundaries.
  return session.sessionKind === 'race' ? plannedStageEnds(session) : [];
}

/**
 * Shared by the readers for the stage and its laps to go, so both rest on the same lap.
 */
function currentStage(session: SessionPayload, context: BindingContext) {
  const ends = stageEnds(session);
  const lap = leaderLap(session, raceLeader(carsOf(context))?.lap);
  // Before lap 1, or when the leader's lap is unknown, no stage is under way.
  return ends.length > 0 && lap !== null && lap >= 1
    ? stagePosition(ends, lap, session.sessionLapsTotal)
    : null;
}
