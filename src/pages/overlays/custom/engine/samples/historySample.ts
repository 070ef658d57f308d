import type { TopicPayloads } from '#common/domain/live/payloads.ts';
import { byPosition } from './sampleCars.ts';
import { sampleFill } from './sampleFill.ts';
import { sampleRaceStats } from './sampleSession.ts';

type Payloads = Partial<TopicPayloads>;

/** So close that overlays speak of a battle. */
const CLOSE_SEC = 0.6;
/** Any series that has a logo. */
const SERIES_ID = 1;

/** A race that has been going for a while, looked at in a replay. */
export function historySample(payloads: Payloads): Payloads {
  const { session, director, standings } = payloads;
  const cars = byPosition(standings?.cars);
  const third = cars[2];
  const isApart = third !== undefined && (third.intervalSec ?? 0) > CLOSE_SEC;
  const hasLeaders = (session?.raceStats?.leaders[0]?.lapsLed ?? 0) > 0;
  return sampleFill({
    ...payloads,
    ...(session && {
      session: {
        ...session,
        seriesId: session.seriesId || SERIES_ID,
        ...(!hasLeaders &&
          cars.length > 0 && {
            raceStats: sampleRaceStats(cars, { lapsUnderCaution: 4, lapsLed: [9, 5, 2] }),
          }),
      },
    }),
    ...(director?.replay.state === 'live' && {
      director: {
        ...director,
        replay: { ...director.replay, state: 'playing', frame: 12_000, framesToLive: 3600 },
      },
    }),
    ...(standings &&
      isApart && {
        standings: {
          ...standings,
          cars: standings.cars.map((car) => (car === third ? { ...car, intervalSec: CLOSE_SEC } : car)),
        },
      }),
  });
}
