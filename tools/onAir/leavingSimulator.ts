// A made-up simulator that is away in the middle of the race and at its finish, and how the race stands all the while.
import { CompetizioneStandIn, serveCompetizione } from '../../tests/lib/competizioneStandIn.ts';
import { keepTime, type Truth } from './raceTruth.ts';

const STEP_MS = 100;
/** Seconds of the race: after the start, after the last lap has begun, and how long it is away each time. */
const LEAVES_AFTER = { green: 150, lastLap: 50 };
const AWAY_SEC = 60;

export async function leavingSimulator(speed: number) {
  const standIn = new CompetizioneStandIn({ cars: 24 });
  const { weekend } = standIn;
  while (weekend.session.kind !== 'race') standIn.step();
  const served = await serveCompetizione(standIn);
  const timekeeper = keepTime(() => weekend);
  const began = { green: Infinity, lastLap: Infinity };
  let isAway = false;
  let latest = standIn.step();

  function step(): void {
    const { race, time } = weekend;
    if (!race) return;
    const messages = standIn.step();
    timekeeper.note();
    if (race.isUnderGreen) began.green = Math.min(began.green, time);
    if (race.isLastLap) began.lastLap = Math.min(began.lastLap, time);
    const since = [time - began.green - LEAVES_AFTER.green, time - began.lastLap - LEAVES_AFTER.lastLap];
    const leaves = since.some((sec) => sec >= 0 && sec < AWAY_SEC);
    if (leaves !== isAway) served.load(leaves);
    isAway = leaves;
    latest = messages;
    served.send(messages);
  }

  let stands = false;
  /** In real time until the pages are open. */
  let stepsAtOnce = 1;
  const timer = setInterval(() => {
    if (stands) served.send(latest);
    else for (let done = 0; done < stepsAtOnce; done++) step();
  }, STEP_MS);
  return {
    port: served.port,
    /** The race stands still; the simulator goes on telling of it. */
    stand(still: boolean) {
      stands = still;
      if (!still) stepsAtOnce = speed;
    },
    truth: (): Truth | null => (isAway ? null : timekeeper.truth()),
    close() {
      clearInterval(timer);
      served.close();
    },
  };
}
