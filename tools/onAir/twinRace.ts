// The same made-up weekend once more, in this process: it tells what is true.
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { obeyChatLine } from '../../src/service/sim/mock/raceAdmin.ts';
import { STEP_SEC } from '../../src/service/sim/mock/session.ts';
import { MockSimulator, readWeekend } from '../../src/service/sim/mock/simulator.ts';
import { type Lap, lapLog } from './lapLog.ts';
import { keepTime, type Truth } from './raceTruth.ts';

/** No race is longer. */
const LONGEST_STEPS = 36_000;

export function twinRace(event: string, trackLimits: boolean) {
  const log = { debug() {}, error: console.error };
  const twin = new MockSimulator({
    ...{ log, event: readWeekend(event.replace('-heats', '')) },
    // Wherever the evening begins: what was driven before belongs to it.
    start: 'practice',
    heats: event.endsWith('heats'),
    trackLimits,
  });
  const timekeeper = keepTime(() => twin.weekend);
  const laps = lapLog(() => twin.weekend);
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
        laps.note();
      }
      return isThere() ? timekeeper.truth() : null;
    },
    /** Until the moment that was last asked for. */
    laps: (): readonly Lap[] => laps.all(),
    obey: (line: string) => obeyChatLine(twin.weekend, line),
  };
}
