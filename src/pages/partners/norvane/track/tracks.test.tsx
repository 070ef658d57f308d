/*
 * Renders the facts card and the intro in the norvane theme, with live data handed in through
 * context and `fetch` replaced by a stub. `on` wraps a component with a session on a given track,
 * and `update` renders again in the same place, so the tests can see what happens when the data
 * changes. The tracks load asynchronously, so each test polls for its first content before it goes
 * on. Each test uses track numbers of its own.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import type { ResultsPayload } from '#common/domain/live/payloads.ts';
import { resultRow } from '../../../../../tests/lib/resultRow.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { UnseenContext } from '../../../core/frame/frameContexts.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { ThemeIdOverrideContext } from '../../../core/theme/ThemeIdOverrideContext.ts';
import { NorvaneTrackFacts } from './NorvaneTrackFacts.tsx';
import { NorvaneTrackIntro } from './NorvaneTrackIntro.tsx';

/** Tracks below 100 are drawn. */
function stubTracks() {
  // The returned list is the one the stub fills, so a test can read later which tracks were asked
  // for.
  const asked: string[] = [];
  vi.stubGlobal('fetch', async (url: string) => {
    const trackId = Number(/(\d+)\.json$/.exec(url)?.[1]);
    asked.push(String(trackId));
    // The answer for a track that isn't drawn.
    if (trackId >= 100) return new Response(null, { status: 404 });
    const pts = Array.from({ length: 9 }, (_, index) => [index * 50, (index % 3) * 40]);
    const f = pts.map((_, index) => index / 8);
    const elev = [
      [0, 10],
      [1, 60],
    ];
    // The reply has no name, so the "Harbour" that the tests wait for comes from the session.
    return Response.json({ v: 1, trackId, pts, f, elev, dir: 'cw', opened: 1964, climbM: 31 });
  });
  // Put back when the test ends, passed or failed, so that the stub doesn't reach the next one.
  onTestFinished(() => void vi.unstubAllGlobals());
  return asked;
}

function qualifiedBy(driverName: string): ResultsPayload {
  const rows = [resultRow(1, { carIdx: 1, driverName, bestLapTimeSec: 90 })];
  return {
    sessionResults: [{ sessionNum: 1, kind: 'qualifying', label: 'QUALIFYING', current: false, rows }],
  };
}

function on(
  trackId: number,
  children: React.ReactNode,
  driverName = 'Kim Lee',
  results: ResultsPayload = { sessionResults: [] },
) {
  const session = { ...demoTopicPayload.session, trackId, trackName: 'Harbour Ring', trackNumTurns: 13 };
  // Starts first with a time of 90 s, so without results the pole goes to this driver.
  const cars = [simCar(1, { startPosition: 1, bestQualLapTimeSec: 90, driverName })];
  return (
    <ThemeIdOverrideContext value="norvane">
      <LiveDataOverrideContext value={{ session, standings: { cars }, results }}>
        {children}
      </LiveDataOverrideContext>
    </ThemeIdOverrideContext>
  );
}

test('the card follows the session to a track that is drawn, and leaves on one that is not', async () => {
  const asked = stubTracks();
  const { host, update } = show(on(21, <NorvaneTrackFacts />));
  await expect.poll(() => host.textContent).toContain('Harbour');
  update(on(121, <NorvaneTrackFacts />));
  await expect.poll(() => host.textContent).toBe('');
  update(on(21, <NorvaneTrackFacts />));
  await expect.poll(() => host.textContent).toContain('Harbour');
  // The third render goes back to track 21 without a new request.
  expect(asked).toEqual(['21', '121']);
});

test('the pole stays with whoever took it when a team-mate drives on', async () => {
  stubTracks();
  // The standings name Kim Lee for car 1 and the qualifying results name Mira Lind for the same
  // car; the results must win.
  const { host } = show(on(24, <NorvaneTrackFacts />, 'Kim Lee', qualifiedBy('Mira Lind')));
  await expect.poll(() => host.textContent).toContain('Lind');
});

test('what has no room in the card leaves whole, the opening year first', async () => {
  stubTracks();
  // A longer name for the pole sitter takes up room, which squeezes the other cells.
  const card = (letters: number) => on(22, <NorvaneTrackFacts />, `Kim ${'n'.repeat(letters)}`);
  const { host, update } = show(card(3));
  const labels = () =>
    [...host.querySelectorAll('[data-slot="statLabel"]')].map(({ textContent }) => textContent).join();
  await expect.poll(labels).toBe('TURNS,CLIMB,DIRECTION,OPENED,POLE');
  // A set keeps the order in which new entries come, so this records in what order the cells
  // leave: the year, then the climb.
  const seen = new Set<string>();
  for (let letters = 3; letters < 60; letters += 3) {
    update(card(letters));
    // The labels are read after the new layout has settled.
    await rendered();
    seen.add(labels());
  }
  expect([...seen]).toEqual([
    'TURNS,CLIMB,DIRECTION,OPENED,POLE',
    'TURNS,CLIMB,DIRECTION,POLE',
    'TURNS,DIRECTION,POLE',
  ]);
});

test('the lap is drawn only while somebody sees it', async () => {
  stubTracks();
  const intro = (isUnseen: boolean) =>
    on(
      23,
      <UnseenContext value={isUnseen}>
        <NorvaneTrackIntro />
      </UnseenContext>,
    );
  const { host, update } = show(intro(false));
  // Undefined until the car is there and empty until it is first placed, so the poll waits for the
  // drawing to run.
  const car = () => host.querySelector<HTMLElement>('.nv-ti-car')?.style.transform;
  await expect.poll(car).toBeTruthy();
  // The default is read at the call, before the wait, so this compares the car's place 120 ms
  // apart.
  const moved = async (was = car()) => {
    await new Promise((resolve) => setTimeout(resolve, 120));
    return car() !== was;
  };
  expect(await moved()).toBe(true);
  // The intro stays mounted here; being unseen is all that changes.
  update(intro(true));
  expect(await moved()).toBe(false);
});
