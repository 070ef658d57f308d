// The same made-up weekend once more, in this process: it tells what is true.
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { readMoment } from '../../src/service/sim/mock/moments.ts';
import { obeyChatLine } from '../../src/service/sim/mock/raceAdmin.ts';
import { STEP_SEC } from '../../src/service/sim/mock/session.ts';
import { MockSimulator, readWeekend } from '../../src/service/sim/mock/simulator.ts';
import { keepTime, type Truth } from './raceTruth.ts';

/** No race is longer. */
const LONGEST_STEPS = 36_000;

export function twinRace(event: string, start: string) {
  const log = { debug() {}, error: console.error };
  const twin = new MockSimulator({
    ...{ log, event: readWeekend(event.replace('-heats', '')), start: readMoment(start) },
    heats: event.endsWith('heats'),
  });
  const timekeeper = keepTime(() => twin.weekend);
  let first: number | undefined;
  const own = twin.weekend.subSessionId;
  return {
    /** Null where the service's race can't be reached any more: that one lags behind. */
    at({ subSessionId, sessionNum, sessionTime }: SessionPayload): Truth | null {
      first ??= subSessionId;
      const weekends = subSessionId - first;
      const isThere = () => {
        const { weekend } = twin;
        const ahead =
          weekend.subSessionId - own - weekends ||
          weekend.sessionNum - sessionNum ||
          Math.round((weekend.time - sessionTime) / STEP_SEC);
        return ahead === 0 ? true : ahead > 0 ? null : false;
      };
      for (let steps = 0; isThere() === false && steps < LONGEST_STEPS; steps++) {
        twin.advance(STEP_SEC);
        timekeeper.note();
      }
      return isThere() ? timekeeper.truth() : null;
    },
    obey: (line: string) => obeyChatLine(twin.weekend, line),
  };
}
