/*
 * Checks what the surroundings of a graphic tell the elements inside it: session words, countdown,
 * fastest laps and changes of place. The helpers push payloads into the one client of the page and
 * render a graphic that reads the named fields, while a probe within it notes the contexts. That
 * client is shared by the tests, so each first pushes the state it starts from.
 */
import { use } from 'react';
import { flushSync } from 'react-dom';
import { beforeAll, expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { rendered } from '../../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../../core/live/pageClient.ts';
import { preparePage } from '../../../../core/page/lazyPage.ts';
import { fastestLapTracker } from '../../../../logic/race/fastestLapTracker.ts';
import {
  AlwaysShowContext,
  DerivedValuesContext,
  EventBurstsContext,
  PlaceChangesContext,
} from '../../contexts.ts';
import { elementLoaders } from '../../elements/registry.ts';
import { surroundings } from '../../surroundings.ts';
import { Graphic } from '../Graphic.tsx';

// Prepared before the first test: the surroundings one after another, then the panel, the one type
// of element that these graphics contain.
beforeAll(async () => {
  for (const { load } of surroundings) await preparePage(load);
  await preparePage(elementLoaders.panel);
});

const client = getOverlayHubClient();
const { session, standings, liveData } = demoTopicPayload;

/**
 * Each call merges its patch into the defaults, so the settings of an earlier call don't linger.
 * Flushed at once, so an expectation right after it sees the new render.
 */
function tell(flag: string, patch: ScenePatch = {}) {
  const sceneConfig = mergeSceneConfig(defaultSceneConfig, patch);
  flushSync(() => {
    client.injectPayload('session', { ...session, sceneConfig });
    client.injectPayload('liveData', { ...liveData, flag } as typeof liveData);
  });
}

/**
 * Starts from the demo standings every time: changes don't add up over calls, and a change that
 * returns an empty object puts each car back.
 */
function drive(change: (car: (typeof standings.cars)[number]) => object) {
  const cars = standings.cars.map((car) => ({ ...car, ...change(car) }));
  flushSync(() => client.injectPayload('standings', { ...standings, cars }));
}

/** What the elements of a graphic are told that reads these values. */
async function told(fields: readonly string[], isHeldUp = false) {
  // One object for as long as the graphic is shown. The probe writes into it, so a test can push
  // more data and look at the same object again.
  const seen: {
    derived?: BindingContext['derived'];
    bursts?: object | null;
    places?: () => ReadonlyMap<number, unknown> | undefined;
  } = {};
  function Probe() {
    seen.derived = use(DerivedValuesContext);
    seen.bursts = use(EventBurstsContext);
    const changes = use(PlaceChangesContext);
    // A function, because the store stays the same object while its content changes; it is asked
    // when the test looks, not when the probe rendered.
    seen.places = () => changes?.get()?.byCar;
    return null;
  }
  // Naming a field in a condition of visibility is enough for the graphic to count as reading it.
  // 'session.bannerFlag' becomes the scope 'session' and the field 'bannerFlag'.
  const all = fields.map((name) => {
    const [scope, field] = name.split('.');
    return { binding: { scope, field }, op: 'eq', value: 0 };
  });
  const element = { id: 'e', type: 'panel', frame: { x: 0, y: 0, w: 1, h: 1 }, visible: { all } };
  const def = {
    id: 'g',
    slug: 'g',
    name: 'g',
    box: { w: 1, h: 1 },
    elements: [element],
  } as unknown as GraphicDoc;
  show(
    <AlwaysShowContext value={isHeldUp}>
      <Graphic def={def} previewObserver={<Probe />} />
    </AlwaysShowContext>,
  );
  await rendered();
  return seen;
}

test('a graphic is told how the session stands, and only what it reads of that', async () => {
  tell('yellow');
  const seen = await told(['session.statusFlagLabel', 'session.bannerFlag', 'session.leaderboardMaxRows']);
  await vi.waitFor(() =>
    expect(seen.derived).toEqual({
      statusFlagLabel: 'Yellow flag',
      bannerFlag: 'yellow',
      leaderboardMaxRows: 17,
    }),
  );
  // Other units change the scene but none of the three values, so the very same record must come
  // back; equal content in a new object would fail here.
  const before = seen.derived;
  tell('yellow', { units: 'imperial' });
  expect(seen.derived).toBe(before);
  tell('yellow', { localYellowFlags: false, leaderboard: { maxRows: 10 } });
  expect(seen.derived).toEqual({
    statusFlagLabel: 'Yellow flag',
    bannerFlag: 'none',
    leaderboardMaxRows: 10,
  });
  // useDerived gives at least an empty record, so null shows that nothing around this graphic
  // derives values for it.
  expect((await told(['session.flag'])).derived).toBeNull();
});

test('a race over laps counts them, not how long it is', async () => {
  tell('green');
  const seen = await told(['session.statusCountdown']);
  await vi.waitFor(() => expect(seen.derived).toEqual({ statusCountdown: '12/40' }));
});

test('a graphic is told the newest fastest lap, and triggers those before it', async () => {
  tell('green');
  // The page's log may have events of other tests.
  fastestLapTracker.reset();
  // The standings to compare with: no event has happened yet, hence the id 0 and no time.
  drive(() => ({}));
  const seen = await told(['session.fastestLapEventId', 'session.fastestLapEventTime']);
  await vi.waitFor(() => expect(seen.derived).toEqual({ fastestLapEventId: 0, fastestLapEventTime: null }));
  // Held up by the operator, a graphic has a time to show even without an event.
  const heldUp = await told(['session.fastestLapEventTime'], true);
  await vi.waitFor(() => expect(heldUp.derived?.fastestLapEventTime).toEqual(expect.any(String)));
  const [first] = standings.cars;
  // Two better laps of the same car, 61.5 and then 61.25 seconds, make two events. The newest
  // gives the values, with id 2, and the bursts still hold the first with its own time of
  // 1:01.500.
  drive(() => ({}));
  drive((car) => (car.carIdx === first?.carIdx ? { bestLapTimeSec: 61.5 } : {}));
  drive((car) => (car.carIdx === first?.carIdx ? { bestLapTimeSec: 61.25 } : {}));
  expect(seen.derived).toEqual({ fastestLapEventId: 2, fastestLapEventTime: '1:01.250' });
  expect(seen.bursts).toMatchObject({
    fastestLapEventId: [{ id: 1, values: { fastestLapEventTime: '1:01.500' } }, { id: 2 }],
  });
  expect(heldUp.derived?.fastestLapEventTime).toBe('1:01.250');
  // Deleted, or taken away: the card that the operator calls up tells the one that counts now, as the built-in one.
  drive((car) => (car.carIdx === first?.carIdx ? { bestLapTimeSec: 61.25, carFlag: 'dsq' } : {}));
  // The lap time is still 61.25 here; the disqualification alone takes it out of the count.
  expect(heldUp.derived?.fastestLapEventTime).not.toBe('1:01.250');
});

test('a graphic is told who has won and lost places, until another session begins', async () => {
  tell('green');
  drive(() => ({}));
  const seen = await told(['car.secSincePlaceGained']);
  await vi.waitFor(() => expect(seen).toHaveProperty('places'));
  const [a, b] = standings.cars;
  // The first two cars swap places, which makes one winner and one loser, so two entries. The
  // comparison by identity works because drive hands over the demo cars themselves, before it
  // copies them.
  drive((car) => {
    const other = car === a ? b : car === b ? a : car;
    return { position: other?.position, classPosition: other?.classPosition };
  });
  await vi.waitFor(() => expect(seen.places?.()?.size).toBe(2));
  // Another session number is enough to empty the list; the standings stay as they were.
  flushSync(() => client.injectPayload('session', { ...session, sessionNum: session.sessionNum + 1 }));
  await vi.waitFor(() => expect(seen.places?.()?.size).toBe(0));
});
