/*
 * Mounts the championship graphics on demo data and checks what a viewer would get: texts, widths,
 * colours and pages. Most tests go through `openBoard`, which lays patched settings, drivers and
 * session over the demo data and returns the host element; those about all registered overlays
 * load them from `overlayTable` instead. Since sizes and computed styles are measured, the tests
 * need a real layout, and those that depend on the look load the theme sheet before they mount
 * anything. Drawing takes time, so a test waits for `rendered()` or polls before it reads the
 * host.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { overlayRegistry } from '#common/domain/overlays/registry.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { StandingsTable } from '#common/league/points/types.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { ForcedOverlay } from '../../../core/frame/ForcedOverlay.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { loadThemeSheet } from '../../../core/theme/loadThemeSheet.ts';
import { useCrewNames } from '../../kit/useCrewNames.ts';
import { overlayTable } from '../../overlayTable.ts';
import { ChampionshipFinals } from './ChampionshipFinals.tsx';
import { ChampionshipHero } from './ChampionshipHero.tsx';
import { ChampionshipStandings } from './ChampionshipStandings.tsx';
import { ChampionshipTicker } from './ChampionshipTicker.tsx';

// Runs after a failed test too, so the faked intervals of the paging test can't reach the ones
// that follow.
afterEach(() => vi.useRealTimers());

const { championship, session, standings } = demoTopicPayload;
const drivers = championship.standings?.drivers ?? [];

/**
 * Passing undefined for an argument keeps its default. In the last one, `stage` patches the
 * standings table and whatever else is there patches the session.
 */
function openBoard(
  settings: Partial<SceneConfig['championshipOverlay']>,
  patch: (typeof drivers)[number][] = drivers,
  Board = ChampionshipStandings,
  { stage, ...now }: Partial<typeof session> & { stage?: Partial<StandingsTable> } = {},
) {
  const config = {
    ...defaultSceneConfig,
    championshipOverlay: { ...defaultSceneConfig.championshipOverlay, ...settings },
  };
  // The order of the spreads matters: `stage` comes last, so it can turn `projected` on again or
  // change the phase, while the other tests get a table that doesn't follow the race.
  const table = championship.standings && {
    ...championship.standings,
    projected: false,
    drivers: patch,
    ...stage,
  };
  return show(
    <SceneConfigOverrideContext value={config}>
      <LiveDataOverrideContext
        value={{
          session: { ...session, ...now },
          standings,
          championship: { ...championship, standings: table },
        }}
      >
        <div
          className="lay-themed"
          data-theme="kelp"
          style={{ width: 1920, height: 1080, position: 'relative' }}
        >
          <Board />
        </div>
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>,
  ).host;
}

test('every graphic of the championship has something to show in previews', async () => {
  // Picked by prefix, so a graphic added to the table under one of these names is tested without a
  // change here.
  const keys = (Object.keys(overlayTable) as (keyof typeof overlayTable)[]).filter((key) =>
    /^(championship|yazrek)-/.test(key),
  );
  // Without this, a prefix that matches nothing would let the loop run zero times and the test
  // pass.
  expect(keys).not.toEqual([]);
  for (const key of keys) {
    const Overlay = await overlayTable[key]?.();
    if (!Overlay) throw new Error(`${key} has no code`);
    const { host } = show(
      <LiveDataOverrideContext value={demoTopicPayload}>
        <ForcedOverlay overlayKey={key}>
          <Overlay />
        </ForcedOverlay>
      </LiveDataOverrideContext>,
    );
    await rendered();
    expect(host.textContent, key).not.toBe('');
    expect(host.textContent, key).not.toContain('overlay.');
  }
});

test('boards are as wide as the operator wants them, within what can be read', async () => {
  // Only overlays whose `scalable` is an array take part; other values of it are left out.
  const keys = overlayRegistry.flatMap(({ key, scalable }) => (Array.isArray(scalable) ? [key] : []));
  for (const key of keys) {
    const Overlay = await overlayTable[key]?.();
    if (!Overlay) throw new Error(`${key} has no code`);
    const widths: number[] = [];
    // Both widths lie far beyond any sensible setting, so what is measured are the limits that the
    // board itself keeps to.
    for (const w of [1, 9999]) {
      const config = { ...defaultSceneConfig, layout: { [key]: { w } } };
      const { host } = show(
        <SceneConfigOverrideContext value={config}>
          <LiveDataOverrideContext value={demoTopicPayload}>
            <div className="lay-themed" style={{ position: 'fixed', width: 1920, height: 1080 }}>
              <ForcedOverlay overlayKey={key}>
                <Overlay />
              </ForcedOverlay>
            </div>
          </LiveDataOverrideContext>
        </SceneConfigOverrideContext>,
      );
      // Tried again until the query finds an element, as the board may not be there right after
      // mounting.
      const board = await vi.waitUntil(() => host.querySelector<HTMLElement>('section, .career, .relative'));
      widths.push(board.offsetWidth);
    }
    // A missing width counts as 0 and fails the first check. A board that is 300 at its narrowest
    // has to reach more than 390 at its widest, yet stay within the 1920 of the picture.
    const [least = 0, most = 0] = widths;
    expect(least, key).toBeGreaterThan(270);
    expect(most, key).toBeGreaterThan(least * 1.3);
    expect(most, key).toBeLessThanOrEqual(1920);
  }
});

test('points of the last race don’t bear the name of the track where the next one is practised', async () => {
  // Returns a polling assertion that is still without its matcher: the caller adds `toBe` and has
  // to await it. The session's kind is the only thing that differs between the two calls, as the
  // phase is 'racing' in both.
  const saidIn = (now: Partial<typeof session>) => {
    const host = openBoard({}, undefined, undefined, {
      stage: { projected: true },
      trackName: 'Castle',
      ...now,
    });
    return expect.poll(() => host.textContent?.includes('Castle'));
  };
  await saidIn({ sessionKind: 'race', racePhase: 'racing' }).toBe(true);
  await saidIn({ sessionKind: 'practice', racePhase: 'racing' }).toBe(false);
});

// Two of the cases have the phase 'complete', so the phase alone can't decide: it is
// `currentStage` that tells a playoff that is over from a season that had none.
test.each<[string, Partial<StandingsTable>, boolean]>([
  ['a playoff', { phase: 'playoff', currentStage: 0 }, true],
  ['a playoff that is over', { phase: 'complete', currentStage: 1 }, true],
  ['a season without one that is over', { phase: 'complete', currentStage: null }, false],
])('the field of the playoffs in %s', async (_, stage, isShown) => {
  const host = openBoard({}, undefined, ChampionshipFinals, { stage });
  await rendered();
  expect(host.textContent !== '').toBe(isShown);
});

test('a long table turns its pages, and begins again after the last one', async () => {
  // Has to come before the board is mounted, or its interval would start on the real clock. Only
  // intervals are faked; timeouts and animation frames go on as usual for whatever waits on them.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const host = openBoard({ pageSize: 3, pageSeconds: 5 });
  await rendered();
  const pages = Math.ceil(drivers.length / 3);
  const page = () => host.querySelector('[data-slot="pageRange"]')?.textContent;
  expect(page()).toBe(`1 / ${pages}`);
  vi.advanceTimersByTime(5000);
  await rendered();
  expect(page()).toBe(`2 / ${pages}`);
  // From page 2 it takes one turn fewer than there are pages to be back at the first. With 4
  // pages, three turns lead over 3 and 4 to 1.
  vi.advanceTimersByTime(5000 * (pages - 1));
  await rendered();
  expect(page()).toBe(`1 / ${pages}`);
});

test('a name too long for its row gets narrower and keeps its letters, and the team gives way first', async () => {
  const long = 'Bartholomew Quattrocchi della Fontana';
  // One long name among very short ones, with a long team in every row, so that the space has to
  // be shared out in the row where both are long.
  const rows = drivers.map((row, index) => ({
    ...row,
    team: 'Northern Endurance Racing Team',
    displayName: index === 1 ? long : 'A. Li',
  }));
  // Widths mean nothing before the sheet is there, as it brings the styles that the names are
  // fitted to.
  await loadThemeSheet('kelp');
  const host = openBoard({ showTeam: true, showFlag: true, columns: 2 }, rows);
  await rendered();
  const names = [...host.querySelectorAll<HTMLElement>('[data-fit="name"] > span')];
  // Also keeps the loop below from passing because no names were found.
  expect(names.length).toBe(rows.length);
  // Content wider than its box shows as a `scrollWidth` above the `clientWidth`; equal means that
  // the name just fits.
  for (const name of names)
    expect(name.scrollWidth, name.textContent ?? '').toBeLessThanOrEqual(name.clientWidth);
  for (const row of host.querySelectorAll<HTMLElement>('[data-row]')) {
    expect(row.scrollWidth).toBeLessThanOrEqual(row.clientWidth);
  }
});

test('the ticker turns more pages rather than set long surnames too small to read', async () => {
  // Four copies of each driver, told apart by an added digit: an id of 12 becomes 121 to 124.
  // Distinct ids keep the copies from being taken for one driver.
  const rows = drivers.flatMap((row) =>
    [1, 2, 3, 4].map((copy) => ({
      ...row,
      custId: row.custId * 10 + copy,
      displayName: 'Jo Wojciechowska-Kaczmarek',
    })),
  );
  await loadThemeSheet('kelp');
  // Eight drivers at eight to a page would make a single page by the setting alone. The two pages
  // expected below come from the length of the names.
  const host = openBoard({ tickerPer: 8 }, rows.slice(0, 8), ChampionshipTicker);
  await rendered();
  const names = [...host.querySelectorAll<HTMLElement>('[data-slot="driverName"]')];
  expect(names.length).toBeGreaterThan(3);
  expect(host.querySelector('[data-slot="pageRange"]')?.textContent).toBe('1/2');
  for (const name of names) expect(Number.parseFloat(getComputedStyle(name).fontSize)).toBeGreaterThan(12);
});

test('the ticker calls namesakes and all others of a page in one form', async () => {
  const called = ['Pio Novaresk', 'Joren Novaresk', 'Annabelle Lindmoor', 'Bartholomew Abernoth'];
  // Two of the four share a surname, so surnames alone would not tell them apart.
  const rows = drivers.slice(0, 4).map((row, index) => ({ ...row, displayName: called[index] ?? '' }));
  const names = async (patch: typeof rows) => {
    const host = openBoard({}, patch, ChampionshipTicker);
    await rendered();
    return [...host.querySelectorAll('[data-slot="driverName"]')].map((name) => name.textContent);
  };
  expect(await names(rows)).toEqual(called);
  // The four drivers twice over, with ids of their own. Eight leave less room for each, so all get
  // an initial, also those without a namesake.
  const many = Array.from(
    { length: 8 },
    (_, index) => ({ ...rows[index % 4], custId: index + 1 }) as (typeof rows)[number],
  );
  const surnames = ['P. Novaresk', 'J. Novaresk', 'A. Lindmoor', 'B. Abernoth'];
  expect((await names(many)).slice(0, 4)).toEqual(surnames);
});

test('a driver who has handed over his car keeps the colour of his class', async () => {
  const [car] = standings.cars;
  const [driver] = drivers;
  if (!car || !driver) throw new Error('no example');
  // Both rows carry the class of the car, but only the first has the id of the driver who is in
  // it. The second has to get its colour by way of the class.
  const inCar = { ...driver, custId: car.custId, carClass: car.className };
  const host = openBoard({}, [inCar, { ...inCar, custId: 1, rank: 2 }]);
  await rendered();
  const [first, second] = [...host.querySelectorAll('[data-row]')].map((row) => row.getAttribute('style'));
  // Two rows without any style would be equal as well, so the first must be shown to have one.
  expect(first).toBeTruthy();
  expect(second).toBe(first);
});

test('the leader’s number has the colour of the class only where there are several', async () => {
  await loadThemeSheet('kelp');
  const host = openBoard({}, undefined, ChampionshipHero);
  await rendered();
  const number = await vi.waitUntil(() => host.querySelector('.cho-leader > [data-slot="carNumber"]'));
  // A function, because the colour is read again after the attribute has changed; `ofClass` keeps
  // the value from before.
  const [ground, board] = [() => getComputedStyle(number).backgroundColor, host.querySelector('.lay-themed')];
  const ofClass = ground();
  board?.setAttribute('data-single-class', '');
  // A probe that stands beside the number and so inherits the same theme values. Its background is
  // the colour to compare with, which spares the test a fixed one.
  const point = document.createElement('i');
  point.className = 'air-point';
  number.before(point);
  expect(ground()).toBe(getComputedStyle(point).backgroundColor);
  expect(ground()).not.toBe(ofClass);
});

test('crews are called by their whole names only where all have room for them', () => {
  const crews = ['Adelaide Mossgrove / Oliver Berghamn', 'Kim Ek / Bo Li'];
  // A component, as the hook can only be called while one renders.
  function Crews({ room }: { room: number }) {
    const nameOf = useCrewNames(crews, { themeId: 'qor-broadcast', room, size: 20 });
    return crews.map(nameOf).join('; ');
  }
  // From roomy to tight: whole names, initials, then surnames. The short crew changes its form
  // together with the long one.
  const shown = [900, 200, 50].map((room) => show(<Crews room={room} />).host.textContent);
  expect(shown).toEqual([
    'Adelaide Mossgrove / Oliver Berghamn; Kim Ek / Bo Li',
    'A. Mossgrove / O. Berghamn; K. Ek / B. Li',
    'Mossgrove / Berghamn; Ek / Li',
  ]);
});
