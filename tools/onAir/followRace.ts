import { once } from 'node:events';
import { setTimeout as sleep } from 'node:timers/promises';
import { WebSocket } from 'ws';
import { decodeFrames, encodeFrame } from '#common/domain/live/codec.ts';
import type {
  DirectorPayload,
  LiveDataPayload,
  SessionPayload,
  StandingsCar,
  TopicEnvelope,
} from '#common/domain/live/payloads.ts';
import type { Race } from './truths.ts';

export type Seat = Pick<StandingsCar, 'carIdx' | 'custId' | 'driverName'>;

export interface RaceOnAir extends Race {
  readonly director: DirectorPayload;
  readonly flag: LiveDataPayload['flag'];
  readonly cautions: number;
  /** Everybody who has been seen in a car so far. */
  readonly seats: readonly Seat[];
  /** Of the session, when the cars were so. */
  readonly carsAtSec: number;
}

export interface ReadRace {
  /** The race as the service tells it now: with the numbers that the cars have on air, or with the simulator's. */
  (numbers?: 'onAir' | 'asSimulated'): RaceOnAir;
  /** As it was told until this second of the session, and shortly before, the newest first. */
  until(sec: number): readonly RaceOnAir[];
}

/** On a busy machine a page is so far behind, in ms. */
const KEPT_MS = 20_000;
/** Figures roll to their new value, and topics come one after the other: seconds of the session. */
const ROLLING_SEC = 8;
const NEXT_SEC = 2;

export async function followRace(port: number): Promise<ReadRace> {
  let session: SessionPayload | null = null;
  let cars: readonly StandingsCar[] = [];
  let director: DirectorPayload | null = null;
  let flag: LiveDataPayload['flag'] | undefined;
  let cautions = 0;
  let carsAtSec = 0;
  const seats = new Map<string, Seat>();
  let told: readonly { readonly at: number; readonly race: RaceOnAir }[] = [];
  const race: ReadRace = Object.assign(
    (numbering: 'onAir' | 'asSimulated' = 'onAir') => {
      const numbers = (numbering === 'onAir' && session?.displayNumbers) || {};
      const shown = cars.map((car) => ({ ...car, carNumber: numbers[car.custId] ?? car.carNumber }));
      return {
        ...{ cars: shown, session: session as SessionPayload },
        ...{
          director: director as DirectorPayload,
          flag: flag ?? 'none',
          cautions,
          carsAtSec,
          seats: [...seats.values()],
        },
      };
    },
    {
      until: (sec: number) =>
        told.flatMap((one) => {
          const ahead = one.race.session.sessionTime - sec;
          return ahead <= NEXT_SEC && ahead >= -ROLLING_SEC ? [one.race] : [];
        }),
    },
  );
  const isKnown = () => session !== null && cars.length > 0 && director !== null;
  const socket = new WebSocket(`ws://127.0.0.1:${port}/ws?src=app`, { perMessageDeflate: false });
  socket.on('message', (frame: Buffer) => {
    for (const { topic, payload, sessionTime } of decodeFrames(frame) as TopicEnvelope[]) {
      if (topic === 'session') session = payload as SessionPayload;
      if (topic === 'director') director = payload as DirectorPayload;
      if (topic === 'standings') {
        ({ cars } = payload as { cars: readonly StandingsCar[] });
        carsAtSec = sessionTime;
        for (const car of cars) seats.set(`${car.carIdx} ${car.custId}`, car);
      }
      if (topic === 'liveData') ({ flag, cautionCount: cautions } = payload as LiveDataPayload);
    }
    const now = Date.now();
    if (isKnown()) told = [{ at: now, race: race() }, ...told.filter(({ at }) => now - at < KEPT_MS)];
  });
  await once(socket, 'open');
  socket.send(encodeFrame({ kind: 'subscribe', topics: ['session', 'standings', 'director', 'liveData'] }));
  while (!isKnown()) await sleep(50);
  return race;
}
