import { expect, test } from 'vitest';
import type { GraphicTrigger } from '#common/document/format/document.ts';
import { initialTriggerStates } from '../triggerStates.ts';
import { stepSequenceTriggers } from '../triggerStep.ts';
import { evaluateTriggers } from './evaluateTriggers.ts';

const field = 'fastestLapEventId';
const event = (id: number) => ({ id, values: { [field]: id, fastestLapEventDriver: `Driver ${id}` } });

test.each([0, 500])('each of several fastest laps at once counts once, settled after %i ms', (settleMs) => {
  const trigger: GraphicTrigger = {
    id: 'lap',
    source: { scope: 'session', field },
    snapshot: [{ key: 'who', binding: { scope: 'session', field: 'fastestLapEventDriver' } }],
    retrigger: 'queue',
    holdMs: 1000,
    settleMs,
  };
  let states = initialTriggerStates([trigger]);
  const seen: unknown[] = [];
  function see(now: number, ...ids: readonly number[]) {
    const events = ids.map(event);
    const derived = events.at(-1)?.values ?? { [field]: 0 };
    const moment = { wallMs: now, running: true, carsAreOld: false };
    const samples = evaluateTriggers([trigger], { derived }, states, { [field]: events }, moment);
    states = stepSequenceTriggers(states, [trigger], samples, now).state;
    const who = states.lap?.instances[0]?.snap?.who;
    if (who !== seen.at(-1)) seen.push(who);
  }
  see(0);
  see(1000);
  for (let now = 2000; now < 6000; now += 100) see(now, 1, 2);
  see(7000, 1, 2, 3);
  see(7600, 1, 2, 3);
  // Of those that come within the time to settle, the last one stays.
  const first = settleMs > 0 ? [] : ['Driver 1'];
  expect(seen).toEqual([...first, 'Driver 2', undefined, 'Driver 3']);
});
