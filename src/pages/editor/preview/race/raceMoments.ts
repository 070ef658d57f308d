// A minute of racing in which everything happens that graphics wait for.
import { clamp } from '#common/lib/clamp.ts';
import {
  hundredths,
  type Race,
  renumberField,
  sortedCars,
  thousandths,
  withCars,
  withDirector,
  withLiveData,
  withSession,
} from './field.ts';
import { findSituation } from './situations.ts';

export interface RaceMoment {
  readonly id: string;
  readonly labelKey: string;
  readonly atMs: number;
  /** `progress`: from 0 at its beginning to 1 at its end. */
  readonly apply: (race: Race, progress: number) => Race;
}

export const RACE_MOMENTS_MS = 60_000;

/** In the order of time; the first begins at 0. */
export const raceMoments: readonly RaceMoment[] = [
  { id: 'green', labelKey: 'control.te.moment.green', atMs: 0, apply: (race) => race },
  { id: 'overtake', labelKey: 'control.te.moment.overtake', atMs: 8_000, apply: overtake },
  { id: 'pit', labelKey: 'control.te.moment.pit', atMs: 16_000, apply: situation('pit-stop') },
  { id: 'fastestLap', labelKey: 'control.te.moment.fastestLap', atMs: 25_000, apply: fastestLap },
  { id: 'caution', labelKey: 'control.te.moment.caution', atMs: 33_000, apply: situation('caution') },
  { id: 'restart', labelKey: 'control.te.moment.restart', atMs: 43_000, apply: restart },
  { id: 'chequered', labelKey: 'control.te.moment.chequered', atMs: 51_000, apply: chequered },
];

/** The moment in which that time lies, and how far it has gone. */
export function momentAt(ms: number): { readonly moment: RaceMoment; readonly progress: number } {
  const index = Math.max(
    0,
    raceMoments.findLastIndex(({ atMs }) => atMs <= ms),
  );
  const moment = raceMoments[index] as RaceMoment;
  const endsAt = raceMoments[index + 1]?.atMs ?? RACE_MOMENTS_MS;
  return { moment, progress: clamp((ms - moment.atMs) / (endsAt - moment.atMs), 0, 1) };
}

/** The race as it is in that moment. */
export function raceAtMoment(race: Race, ms: number): Race {
  const { moment, progress } = momentAt(ms);
  const racing = withSession(withLiveData(race, { flag: 'green' }), { racePhase: 'racing', paceMode: 4 });
  return moment.apply(racing, progress);
}

function situation(id: string): RaceMoment['apply'] {
  return (race) => findSituation(id).apply(race, 0);
}

/** The third closes up, and is past half-way through. */
function overtake(race: Race, progress: number): Race {
  const cars = sortedCars(race);
  const [first, ahead, behind, ...rest] = cars;
  if (!first || !ahead || !behind) return race;
  const isPast = progress >= 0.5;
  const intervalSec = Math.max(0.1, hundredths(0.9 - 1.6 * progress));
  const pair = isPast ? [behind, { ...ahead, intervalSec: 0.2 }] : [ahead, { ...behind, intervalSec }];
  return withDirector(withCars(race, renumberField([first, ...pair, ...rest])), {
    focusedCarIdx: behind.carIdx,
  });
}

const USUAL_LAP_SEC = 90;

function fastestLap(race: Race): Race {
  const cars = sortedCars(race);
  const driver = cars[Math.min(3, cars.length - 1)];
  if (!driver) return race;
  const best = cars.flatMap(({ bestLapTimeSec }) => (bestLapTimeSec === null ? [] : [bestLapTimeSec]));
  const timeSec = thousandths(Math.min(...best, USUAL_LAP_SEC) - 0.312);
  const faster = cars.map((car) =>
    car === driver ? { ...car, lastLapTimeSec: timeSec, bestLapTimeSec: timeSec } : car,
  );
  const told = withLiveData(withCars(race, faster), { fastestLap: { carIdx: driver.carIdx, timeSec } });
  return withDirector(told, { focusedCarIdx: driver.carIdx });
}

/** The field still follows the pace car half-way through. */
function restart(race: Race, progress: number): Race {
  const isGreen = progress >= 0.5;
  const slow = findSituation('caution').apply(race, 0);
  const paced = withSession(withLiveData(slow, { flag: isGreen ? 'green' : 'caution' }), {
    paceMode: isGreen ? 4 : 2,
  });
  return isGreen ? withGreenCue(paced) : paced;
}

/** Race control announces it, as graphics don't go by the flag alone. */
function withGreenCue(race: Race): Race {
  const control = race.session?.raceControl;
  if (!control) return race;
  const seq = control.lastSeq + 1;
  const cue = { seq, kind: 'green', restart: true, sessionTime: 0, at: 0, lap: null } as const;
  return withSession(race, { raceControl: { ...control, lastSeq: seq, cues: [...control.cues, cue] } });
}

/** Everybody looks at the winner. */
function chequered(race: Race): Race {
  const over = findSituation('results').apply(race, 0);
  const flagged = withSession(withLiveData(over, { flag: 'checkered' }), { racePhase: 'checkered' });
  return withDirector(flagged, { focusedCarIdx: sortedCars(over)[0]?.carIdx ?? null });
}
