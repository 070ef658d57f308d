/*
 * Runs a mock race through a real hub and a list store in a temporary folder, and checks what
 * windows see after each of a row of steps. A window that has been open is compared with one that
 * opens just then, and the lists with those of the step before. The steps share one service, one
 * clock and one set of changes to the state, so their order matters: each goes on from where the
 * last one left the race.
 */
import { expect, onTestFinished, test } from 'vitest';
import type { Topic, TopicPayloads } from '#common/domain/live/payloads.ts';
import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import { startHub, type TestPage } from '../../../../tests/lib/testHub.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { MockSimulator } from '../../sim/mock/simulator.ts';
import { RaceModel } from '../model/raceModel.ts';
import { openRaceListStore } from '../store/raceListStore.ts';

/** Goes with the race, which runs faster here. */
let clock = 1_700_000_000_000;
/**
 * Store and race model read the same variable, which the tick handler moves on.
 */
const now = () => clock;
const log = { debug() {}, info() {}, warn() {}, error() {} };

async function openService(folder: string) {
  const store = await openRaceListStore(folder, log, now);
  const { hub, connect, stop } = await startHub({
    createRaceModel: (links) => new RaceModel({ ...links, listMemory: store, now, log() {} }),
  });
  return {
    hub,
    store,
    // The service goes first, since it hands its lists to the store while it runs.
    async stop() {
      await stop();
      await store.dispose();
    },
    async openWindow() {
      const page = await connect();
      page.say({ kind: 'subscribe', topics: ['incidents', 'events'] });
      return page;
    },
  };
}

/** The two lists as the window shows them, by their ids, once all that was sent before has arrived. */
async function listsIn(page: TestPage) {
  // The answer to this request serves as a mark: once it is here, the frames sent before it have
  // arrived too.
  page.say({ kind: 'getSnapshot', topic: 'graphics' });
  await page.read('graphics');
  // A topic may have been sent many times; the latest frame is what the window shows.
  const last = <T extends Topic>(topic: T) =>
    page.frames.findLast((frame) => frame.topic === topic)?.payload as TopicPayloads[T];
  const { rows } = last('incidents');
  const { events } = last('events');
  // A reported incident loses its id here, so the comparisons also prove that the report survives
  // a step.
  return {
    incidents: rows.map(({ id, isReported }) => (isReported ? 'reported' : id)),
    events: events.map(({ id }) => id),
  };
}

test('all windows show one list: those that come later, after a restart and in the next race, too', {
  timeout: 60_000,
}, async () => {
  const folder = tempFolder();
  let service = await openService(folder);
  // Reads the variable at the end of the test, so it stops the service that the restart put there.
  onTestFinished(() => service.stop());
  const mock = new MockSimulator({ log, now, event: 'road', cars: 26, start: 'green' });
  // Laid over each state of the mock. The steps set it to pretend another session, track or
  // replay, and it stays until a step replaces it.
  let change: Partial<SimState> = {};
  mock.on('tick', (state) => {
    clock += 100;
    service.hub.pushState({ ...state, ...change });
  });
  const director = await service.openWindow();
  let steward = await service.openWindow();

  // Name, action, and whether the incidents have to be empty afterwards. A step without the mark
  // must keep the old entries.
  const steps: [string, () => unknown, isEmpty?: true][] = [
    [
      'a race, and an incident that the stewards are told of',
      () => {
        mock.advance(390);
        const { raceLists } = service.hub.publisher;
        raceLists.noteReport(raceLists.lists.incidents.rows[0]?.id);
      },
    ],
    [
      'a reload',
      async () => {
        steward.socket.close();
        steward = await service.openWindow();
      },
    ],
    [
      'more of the race while the control window is closed',
      () => [director.socket.close(), mock.advance(120)],
    ],
    [
      'a restart',
      async () => {
        // Waits for the old service and its store to close before the same folder is opened again.
        await service.stop();
        service = await openService(folder);
        // A simulator needs a moment to say what it runs.
        service.hub.pushState(emptySimState());
        // The operator was looking at an earlier moment.
        change = { sessionTime: 10, replay: { ...emptySimState().replay, state: 'playing' } };
        mock.advance(1);
        // The track may be known before the series is.
        change = { seriesId: 0 };
        mock.advance(1);
        change = {};
        mock.advance(1);
        steward = await service.openWindow();
      },
    ],
    [
      'a simulator that was away for a moment',
      () => {
        service.hub.pushState(emptySimState());
        change = { seriesId: 0 };
        mock.advance(1);
        change = {};
        mock.advance(1);
      },
    ],
    [
      'the next race',
      () => {
        // Another session number on the same track: still the same event, so its lists go on.
        change = { sessionNum: 9 };
        mock.advance(60);
      },
    ],
    ['a list that one window clears', () => steward.say({ kind: 'clearRaceList', list: 'incidents' }), true],
    [
      'another track',
      () => {
        // Another track makes it another event, for which nothing was kept.
        change = { sessionNum: 10, trackName: 'Elsewhere' };
        mock.advance(1);
      },
      true,
    ],
    ['names that may be kept no longer', () => [mock.advance(90), service.store.forget(false)], true],
  ];
  let before: Awaited<ReturnType<typeof listsIn>> = { incidents: [], events: [] };
  for (const [name, step, isEmpty] of steps) {
    await step();
    const seen = await listsIn(steward);
    const late = await service.openWindow();
    // The newcomer has seen none of the steps, so its lists come from the service alone.
    expect(await listsIn(late), name).toEqual(seen);
    if (isEmpty) expect(seen.incidents, name).toEqual([]);
    else {
      expect(seen.incidents, name).toContain('reported');
      for (const list of ['incidents', 'events'] as const) {
        expect(seen[list], name).not.toEqual([]);
        // New entries go in front, so the old list must be the tail of the new one: with 3 ids
        // before and 5 now, the last 3 have to match. In the first step the old lists are empty
        // and this holds by itself.
        expect(seen[list].slice(seen[list].length - before[list].length), name).toEqual(before[list]);
      }
    }
    before = seen;
    late.socket.close();
  }
  // The step for another track checks just the incidents; forgetting has to empty the events as
  // well.
  expect(before.events).toEqual([]);
});
