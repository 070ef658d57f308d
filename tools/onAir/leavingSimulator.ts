// A made-up simulator that is away in the middle of the race and at its finish, and how the race stands all the while.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { Racer } from '../../src/service/sim/mock/racer.ts';
import { CompetizioneStandIn, serveCompetizione } from '../../tests/lib/competizioneStandIn.ts';

/** By car number. */
export type Truth = ReadonlyMap<string, { readonly place: number; readonly gapSec: number | null }>;

/** The service reckons gaps from the way along the track, at the pace of the lap: a share of the gap, and never less. */
const TOLD = { share: 0.04, leastSec: 0.5 };

/** What the service says of places and gaps that isn't how the race stands. */
export function toldFalsely(cars: readonly StandingsCar[], truth: Truth): readonly string[] {
  return cars.flatMap(({ carNumber, simCarNumber = carNumber, position, gapToLeaderSec: told }) => {
    const { place = position, gapSec = null } = truth.get(simCarNumber) ?? {};
    if (place !== position) return `P${position} of #${simCarNumber}, true: ${place}`;
    const isTrue =
      told === null ||
      gapSec === null ||
      Math.abs(told - gapSec) <= Math.max(TOLD.leastSec, TOLD.share * told);
    return isTrue ? [] : `+${told.toFixed(1)} of #${simCarNumber}, true: ${gapSec.toFixed(1)}`;
  });
}

const STEP_MS = 100;
/** Seconds of the race: after the start, after the last lap has begun, and how long it is away each time. */
const LEAVES_AFTER = { green: 150, lastLap: 50 };
const AWAY_SEC = 60;

export async function leavingSimulator(speed: number) {
  const standIn = new CompetizioneStandIn({ cars: 24 });
  const { weekend } = standIn;
  while (weekend.session.kind !== 'race') standIn.step();
  const served = await serveCompetizione(standIn);
  /** Where each car was at each step. */
  const ways = new Map(weekend.racers.map((racer) => [racer, [] as number[]]));
  const began = { green: Infinity, lastLap: Infinity };
  let isAway = false;
  let latest: ReturnType<typeof standIn.step> = [];

  function step(): void {
    const { race, time } = weekend;
    if (!race) return;
    const messages = standIn.step();
    for (const [racer, way] of ways) way.push(racer.dist);
    if (race.isUnderGreen) began.green = Math.min(began.green, time);
    if (race.isLastLap) began.lastLap = Math.min(began.lastLap, time);
    const since = [time - began.green - LEAVES_AFTER.green, time - began.lastLap - LEAVES_AFTER.lastLap];
    const leaves = since.some((sec) => sec >= 0 && sec < AWAY_SEC);
    if (leaves !== isAway) served.load(leaves);
    isAway = leaves;
    latest = messages;
    served.send(messages);
  }

  function truth(): Truth {
    const { times } = weekend.run;
    const [leader] = times.order;
    const gapSec = (racer: Racer) => {
      const [own, first] = [times.of(racer), leader && times.of(leader)];
      if (first?.finishedLaps != null)
        return own.finishedLaps === first.finishedLaps ? own.passedAt - first.passedAt : null;
      const way = (leader && ways.get(leader)) ?? [];
      return (way.length - way.findLastIndex((dist) => dist <= racer.dist) - 1) * (STEP_MS / 1000);
    };
    return new Map(
      times.order.map((racer) => [
        racer.who.carNumber,
        { place: times.of(racer).place, gapSec: gapSec(racer) },
      ]),
    );
  }

  let stands = false;
  const timer = setInterval(() => {
    if (stands) served.send(latest);
    else for (let done = 0; done < speed; done++) step();
  }, STEP_MS);
  return {
    port: served.port,
    /** The race stands still; the simulator goes on telling of it. */
    stand(still: boolean) {
      stands = still;
    },
    truth: () => (isAway ? null : truth()),
    close() {
      clearInterval(timer);
      served.close();
    },
  };
}
