/*
 * Checks triggers from race data to live fires: contexts are read into samples, the samples go
 * through the step function, and the states go back into both for the next moment. The reading
 * needs the states too, since they tell which events are already known and which cars have nothing
 * new. Covered are bursts of events, arrivals in the pits and a template's green flag board.
 */
import { expect, test } from 'vitest';
import type { GraphicTrigger } from '#common/document/format/document.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { broadcastRaceState } from '#common/templates/broadcast/raceState.ts';
import { initialTriggerStates } from '../triggerStates.ts';
import { stepSequenceTriggers } from '../triggerStep.ts';
import { evaluateTriggers } from './evaluateTriggers.ts';

const field = 'fastestLapEventId';
const event = (id: number) => ({ id, values: { [field]: id, fastestLapEventDriver: `Driver ${id}` } });

// Without settling, 1 and 2 queue up at 2000: the known value 0 matches no event, so both are new.
// Driver 1 shows until 3000, Driver 2 until 4000. With 500 ms, 2 replaces 1 while it waits, and
// goes live at 2500.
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
    // The newest event also gives the plain reading, as 0 does before there is one.
    const derived = events.at(-1)?.values ?? { [field]: 0 };
    const moment = { wallMs: now, running: true, carsAreOld: false };
    const samples = evaluateTriggers([trigger], { derived }, states, { [field]: events }, moment);
    states = stepSequenceTriggers(states, [trigger], samples, now).state;
    const who = states.lap?.instances[0]?.snap?.who;
    // Notes changes only; the empty start isn't noted, because the last entry of an empty list is
    // undefined as well.
    if (who !== seen.at(-1)) seen.push(who);
  }
  see(0);
  see(1000);
  for (let now = 2000; now < 6000; now += 100) see(now, 1, 2);
  see(7000, 1, 2, 3);
  // Event 3, first seen at 7000, has settled by now in the run with 500 ms.
  see(7600, 1, 2, 3);
  // Of those that come within the time to settle, the last one stays.
  const first = settleMs > 0 ? [] : ['Driver 1'];
  expect(seen).toEqual([...first, 'Driver 2', undefined, 'Driver 3']);
});

/** In which of these moments, one after another, the triggers fire. */
function firesIn(triggers: readonly GraphicTrigger[], moments: readonly object[]): boolean[] {
  let states = initialTriggerStates(triggers);
  return moments.map((context, index) => {
    // A minute between moments outlasts the default hold of 5 s, so such a fire shows in its own
    // moment and not in the next.
    const now = index * 60_000;
    const moment = { wallMs: now, running: true, carsAreOld: false };
    const samples = evaluateTriggers(triggers, context as BindingContext, states, {}, moment);
    states = stepSequenceTriggers(states, triggers, samples, now).state;
    return Object.values(states).some(({ instances }) => instances.length > 0);
  });
}

test('a car comes to the pits from the track, not out of the garage, nor when it has finished', () => {
  const pit: GraphicTrigger = {
    id: 'pit',
    scope: 'car',
    source: { scope: 'car', field: 'onPitRoad' },
    fireOn: [true],
  };
  // `pitTimeSec` tells a car that drove in from one that was put in its box: null there means no
  // way in was timed.
  const at = (trackLoc: string, onPitRoad = false, pitTimeSec: number | null = null, finish?: object) => ({
    standings: { cars: [{ carIdx: 1, trackLoc, onPitRoad, pitTimeSec, finish }] },
  });
  const moments = [
    at('not-in-world'),
    at('in-pit-stall', true),
    at('approaching-pits', true),
    at('on-track'),
    at('approaching-pits', true, 0),
    at('on-track'),
    // Its way in went unseen.
    at('in-pit-stall', true, 9),
    at('on-track'),
    at('approaching-pits', true, 0, { status: 'finished' }),
  ];
  // The car in its box at index 1 isn't armed, yet its value is remembered, so still being on pit
  // road at index 2 is no change. At index 6 the 9 seconds show that it did come in.
  expect(firesIn([pit], moments)).toEqual([false, false, false, false, true, false, true, false, false]);
});

test('the board of the green flag comes up for the start and restarts, not after a local yellow', () => {
  const kinds: string[] = [];
  // Cues pile up over the moments with rising `seq`; a call without a kind changes the flag and
  // adds no cue.
  const after = (flag: string, kind?: string) => {
    if (kind) kinds.push(kind);
    const cues = kinds.map((one, index) => ({ seq: index + 1, kind: one }));
    return { session: { raceControl: { cues } }, liveData: { flag } };
  };
  const moments = [
    after('none'),
    after('green', 'green'),
    after('yellow', 'localYellow'),
    after('green', 'sectorClear'),
    after('yellow'),
    after('green'),
    after('caution', 'safetyCar'),
    after('green', 'green'),
    after('red', 'red'),
    after('green', 'green'),
  ];
  const board = broadcastRaceState.find(({ id }) => id === 'qorV2GreenLight');
  const fired = firesIn(board?.doc.triggers ?? [], moments);
  // Green at 1 is the start, at 7 it follows the safety car and at 9 the red flag. At 3 and 5 the
  // flag is green again after a yellow, without a new green cue.
  expect(moments.flatMap((_, index) => (fired[index] ? [index] : []))).toEqual([1, 7, 9]);
});
