/*
 * Gathers from the live topics and the session the one input that the Ferro bands are worked out
 * from. Flag, last lap, race control and fastest lap are read separately, and cars are looked up
 * in the field to get names that fit a band. The result is a plain object, built anew on each
 * call, so whoever uses it has to compare its content and not its identity.
 */
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { finalLapOf } from '#common/race/timedFinalLap.ts';
import { initialDotSurname, isTeamName } from '../../../core/drivers/names.ts';
import { useNamesakes } from '../../../core/drivers/useNamesakes.ts';
import { useFlagKnown, useTopic } from '../../../core/live/topicHooks.ts';
import { ferroLapOf } from '../../../logic/ferro/ferroLapOf.ts';
import { ferroPenaltyLabel, ferroReasonLabel } from '../../../logic/ferro/penaltyLabels.ts';
import { splitFerroName } from '../../../logic/ferro/splitFerroName.ts';
import { useLatestPenalty } from '../../../logic/ferro/useRaceControlEvents.ts';
import { useFlagOfLap } from '../../../logic/race/useFlagOfLap.ts';
import type { TowerField } from '../tower/useTowerField.ts';
import type { TowerRowsLook } from '../tower/useTowerRows.ts';
import type { FerroFlagInput } from './ferroBands.ts';

/** What the bands of the tower go by; null until all of it is known, or what has long been so would look new. */
export function useFerroFlagInput(
  { session, isRace, phase, field }: TowerField,
  { t, name, timeDecimals }: TowerRowsLook,
): FerroFlagInput | null {
  const lap = useTopic('liveData', ({ fastestLap }) => fastestLap) ?? null;
  const hasNamesake = useNamesakes();
  const isFlagKnown = useFlagKnown();
  const flag = useFlagOfLap(session);
  const { penalty, clear } = useLatestPenalty(session?.raceControl, isRace);
  // Stands below all hooks, which must run on every render. The first input after a null is taken
  // as the starting point, so its flag and penalty aren't told as news.
  if (!session || !isFlagKnown || field.length === 0) return null;
  // Two drivers with the same surname get an initial in front. Names of teams are left as they are
  // shown.
  const surname = (car: StandingsCar) => {
    const shown = name(car);
    // Nothing but the name tells in a band who it is.
    return !isTeamName(shown, car) && hasNamesake(car.driverName)
      ? initialDotSurname(car.driverName)
      : splitFerroName(shown, car).surname;
  };
  const holder = carByIdx(field, lap?.carIdx);
  // A car that isn't in the field leaves this empty, and the penalty then goes by its own
  // driverName. The fastest lap has no such way out: without its holder it is null.
  const punished = carByIdx(field, penalty?.carIdx);
  const { lap: leaderLap, of } = ferroLapOf(session, field);
  // Cars beside the track are listed under yellow only. At other times one that runs wide doesn't
  // make the input differ from the last.
  return {
    isRace,
    flag,
    racePhase: phase,
    isLastLap: finalLapOf(session, flag) === 'cue',
    lap: leaderLap,
    total: of,
    yellowZones: (session.raceControl?.localYellows ?? []).map(({ sector, turn, cars }) => ({
      sector,
      turn: turn ?? '',
      cars: cars.map(({ carNumber }) => carNumber),
    })),
    offTrack:
      flag === 'yellow'
        ? field.filter(({ trackLoc }) => trackLoc === 'off-track').map(({ carNumber }) => carNumber)
        : [],
    sectorClear: clear?.kind === 'sectorClear' ? { seq: clear.seq, sector: clear.sector } : null,
    penalty: penalty && {
      seq: penalty.seq,
      carIdx: penalty.carIdx,
      name: punished ? surname(punished) : penalty.driverName,
      type: ferroPenaltyLabel(penalty, t),
      reason: ferroReasonLabel(penalty.reason, t),
      cleared: penalty.cleared,
    },
    fastest:
      lap && holder
        ? {
            carIdx: lap.carIdx,
            name: surname(holder),
            time: formatLapTime(lap.timeSec, timeDecimals),
            timeSec: lap.timeSec,
          }
        : null,
    oneToGreen: session.oneToGreen,
    pitLane: session.pitLane?.state ?? null,
    isOfficial: session.resultsOfficial,
  };
}
