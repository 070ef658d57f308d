/*
 * Renders the real leaderboard with demo data and measures it in the page: room for text, heights,
 * movement and the trade of rows for cards. Tower lays the scene settings and the live data of a
 * test over the defaults, and the tests render it again with other props to play a change. Code,
 * fonts and transitions arrive late, so the checks mostly wait for a condition instead of reading
 * once. The last test renders the video wipe by itself.
 */
import { expect, test, vi } from 'vitest';
import type { SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { OvalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { isPylonFamilyTheme } from '#common/domain/themes/lookup.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { loadThemeSheet } from '../../../core/theme/loadThemeSheet.ts';
import { Leaderboard } from '../tower/Leaderboard.tsx';
import { PylonVideoWipe } from './wipes/PylonVideoWipe.tsx';

/**
 * What a test changes; whatever it leaves out comes from the demo data or the default scene.
 */
interface Moment {
  theme?: string;
  cars: readonly StandingsCar[];
  pylon?: Partial<OvalPylon>;
  session?: Partial<SessionPayload>;
  flag?: SimFlag;
  language?: SceneConfig['language'];
}

/**
 * The overrides are merged one level deep. A nested setting such as dock replaces the default one
 * entirely, so tests that change a part of it spread the default first.
 */
function Tower({ theme = 'oval-pylon', cars, pylon, session, flag, language = 'en' }: Moment) {
  const { liveData } = demoTopicPayload;
  const config = {
    ...defaultSceneConfig,
    language,
    overlayThemes: { leaderboard: theme },
    ovalPylon: { ...defaultSceneConfig.ovalPylon, ...pylon },
  };
  return (
    <SceneConfigOverrideContext value={config}>
      <LiveDataOverrideContext
        value={{
          ...demoTopicPayload,
          session: { ...demoTopicPayload.session, ...session },
          liveData: { ...liveData, flag: flag ?? liveData.flag },
          standings: { cars: [...cars] },
        }}
      >
        <OverlayFrame overlayKey="leaderboard">
          <Leaderboard />
        </OverlayFrame>
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>
  );
}

/**
 * Long names with accents and hyphens beside a short one; the field repeats them in turn.
 */
const names = ['Ana Hernández-Villalobos', 'Maximiliane von Müller-Westernhagen', 'Soo Kim'];
/**
 * The patch comes last and goes to every car, so it also wins over the number, name and gap set
 * here.
 */
const field = (count: number, patch: Partial<StandingsCar> = {}) =>
  Array.from({ length: count }, (_, index) =>
    simCar(index, {
      carNumber: String(246 + index),
      driverName: names[index % 3],
      gapToLeaderSec: 62.34,
      ...patch,
    }),
  );
const rowsOf = (host: HTMLElement) => [...host.querySelectorAll<HTMLElement>('.pylon-row')];
/** Where the text of a cell is painted. */
function inkOf(row: HTMLElement, cell: string): DOMRect {
  // A range around the contents measures the text itself; the box of the element may be wider and
  // would hide an overlap or report a false one. A row without the cell is measured whole.
  const text = document.createRange();
  text.selectNodeContents(row.querySelector(cell) ?? row);
  return text.getBoundingClientRect();
}
/** The code of the look is fetched first. */
const drawn = (check: () => void) => vi.waitFor(check, { timeout: 10_000 });

test('in every theme names, numbers and gaps stand whole beside each other, and the driver’s card has its place', async () => {
  const themes = themeList.filter(({ id }) => isPylonFamilyTheme(id));
  // The sheets must be there before anything is measured, as they decide the sizes.
  await Promise.all(themes.map(({ id }) => loadThemeSheet(id)));
  // Faults are collected, so one run names every theme and style that fails and not just the
  // first.
  const faults: string[] = [];
  for (const { id } of themes) {
    for (const towerStyle of ['classic', 'broadcast'] as const) {
      const { host } = show(<Tower theme={id} cars={field(60)} pylon={{ towerStyle }} />);
      // Of sixty cars twenty rows are drawn at once.
      await drawn(() => expect(rowsOf(host)).toHaveLength(20));
      // Text measured in a fallback font would have other widths.
      await document.fonts.ready;
      await drawn(() =>
        expect(host.querySelector('.pylon-tower')?.getBoundingClientRect().bottom).toBeLessThan(872),
      );
      // The second and third rows are enough to measure; the first is skipped.
      for (const row of rowsOf(host).slice(1, 3)) {
        const [plate, name, value] = ['.pp-numart', '.pp-name-text', '.pp-val'].map((cell) =>
          inkOf(row, cell),
        );
        // A plate that ends at 120 with a name that begins at 118 is a fault; edges that just
        // touch are allowed.
        if (!(plate && name && value) || plate.right > name.left || name.right > value.left)
          faults.push(`${id}, ${towerStyle}: ${row.textContent}`);
      }
      // Each tower is taken out of the page before the next is drawn.
      host.remove();
    }
  }
  expect(faults).toEqual([]);
});

/**
 * With 90 of 200 laps remaining, 110 are done, which fits the cars on lap 111 in the test below.
 */
const longRace = { sessionLapsTotal: 200, sessionLapsScheduled: 200, sessionLapsRemaining: 90 };
/**
 * This is 2 hours, 3 minutes and 4 seconds, so the clock needs room for hours.
 */
const hours = { sessionTimeRemainingSec: 7384 };
// The boundaries are set against lap 111: a stage that ended at 110 is just over, while 60 and 120
// put the cars inside a stage.
test.each<[string, OvalPylon['towerStyle'], SceneConfig['language'], SimFlag, Partial<SessionPayload>]>([
  ['laps under caution', 'classic', 'es', 'caution', {}],
  ['laps under caution and the clock', 'broadcast', 'es', 'caution', hours],
  [
    'the end of a stage and the clock',
    'broadcast',
    'pt-BR',
    'caution',
    { ...hours, stageBoundariesFrozen: [110] },
  ],
  ['the laps of race and stage', 'classic', 'pt-BR', 'green', { stageBoundariesFrozen: [60, 120] }],
  ['practice and the clock', 'broadcast', 'es', 'green', { ...hours, sessionKind: 'practice' }],
])('the head has room for %s, in one height', async (_, towerStyle, language, flag, session) => {
  const cars = field(3, { lap: 111 });
  const { host } = show(
    <Tower
      cars={cars}
      pylon={{ towerStyle }}
      flag={flag}
      language={language}
      session={{ ...longRace, ...session }}
    />,
  );
  await drawn(() => expect(host.querySelector('.pylon-prog')).toBeTruthy());
  // The English words may stand there until the texts of the language are loaded; measuring them
  // would prove nothing.
  await vi.waitFor(() => expect(host.querySelector('.pylon-prog')?.textContent).not.toMatch(/LAP|Practice/i));
  await document.fonts.ready;
  const strip = host.querySelector<HTMLElement>('.pylon-prog') ?? expect.fail('no progress');
  const [box, text] = [strip.getBoundingClientRect(), inkOf(strip, '.pylon-prog-text')];
  // The clock is the last thing on the right if there is one; otherwise the text is both the first
  // and the last.
  const end = strip.querySelector('.pylon-clock') ? inkOf(strip, '.pylon-clock') : text;
  // The smaller of the two margins counts: 12 px on the left and 9 on the right pass as 9.
  expect(Math.min(text.left - box.left, box.right - end.right)).toBeGreaterThan(8);
  // A text that wrapped and made the strip taller would show up here.
  expect(strip.offsetHeight).toBe(40);
});

// The cars are the same in both renders; only the phase of the race decides whether TOW appears.
test('a driver who isn’t in his car is towed during the race, and no news before its start', async () => {
  const cars = field(3, { trackLoc: 'not-in-world' });
  const { host, update } = show(<Tower cars={cars} session={{ racePhase: 'pre' }} />);
  await drawn(() => expect(rowsOf(host)).toHaveLength(3));
  expect(host.textContent).not.toContain('TOW');
  update(<Tower cars={cars} session={{ racePhase: 'racing' }} />);
  expect(host.textContent).toContain('TOW');
});

test('a row glides to its new place, in the same element', async () => {
  const [first, second] = field(2) as [StandingsCar, StandingsCar];
  const { host, update } = show(<Tower cars={[first, second]} />);
  await drawn(() => expect(rowsOf(host)).toHaveLength(2));
  // This element is kept over the update, to show that the car's row is moved and not made anew.
  const [row] = rowsOf(host);
  const top = () => row?.getBoundingClientRect().top ?? 0;
  const before = top();
  update(
    <Tower
      cars={[
        { ...second, position: 1 },
        { ...first, position: 2 },
      ]}
    />,
  );
  expect(row?.isConnected).toBe(true);
  // Read right after the update: a row that jumped to its place would be a full step away already.
  expect(top() - before).toBeLessThan(10);
  await vi.waitFor(() => expect(top() - before).toBeGreaterThan(35));
});

test('a card in the dock takes the place of rows, and gives it back', async () => {
  // The default dock is spread since Tower replaces the setting whole.
  const dock = { ...defaultSceneConfig.ovalPylon.dock, items: ['fastestLaps' as const] };
  const cars = field(20, { bestLapTimeSec: 31.2 });
  const { host, update } = show(<Tower cars={cars} pylon={{ dock: { ...dock, held: 'fastestLaps' } }} />);
  await drawn(() => expect(host.querySelector('.pylon-dock [data-slot="card"]')).toBeTruthy());
  // The card costs at least three of the twenty rows.
  await vi.waitFor(() => expect(rowsOf(host).length).toBeLessThan(18));
  const bottom = () => host.querySelector('.pylon-dock')?.getBoundingClientRect().bottom;
  // Rows may be gone before the heights have settled, so the bottom edge is awaited separately.
  await vi.waitFor(() => expect(bottom(), 'once the rows have closed up').toBeLessThan(872));
  // Without the held card all twenty rows return.
  update(<Tower cars={cars} pylon={{ dock }} />);
  await vi.waitFor(() => expect(rowsOf(host)).toHaveLength(20));
});

test('results of a field that is smaller than their list make room for a card, too, and keep their size', async () => {
  const { dock, resultsPane } = defaultSceneConfig.ovalPylon;
  // Twenty rows are asked for and the field has sixteen, so the list is shorter than its setting
  // before the card takes any room.
  const race = { ...resultsPane, race: true, rows: 20 };
  const cars = field(16, { bestLapTimeSec: 31.2 });
  const page = (held: 'fastestLaps' | null) => (
    <Tower
      cars={cars}
      session={{ racePhase: 'cooldown' }}
      pylon={{ resultsPane: race, dock: { ...dock, items: ['fastestLaps'], held } }}
    />
  );
  const { host, update } = show(page(null));
  await drawn(() => expect(host.querySelectorAll('.prs-row')).toHaveLength(16));
  const width = () => host.querySelector('.pylon-tower')?.getBoundingClientRect().width;
  const before = width();
  update(page('fastestLaps'));
  // Six of the sixteen results give way to the card, and the width below must not change with
  // them.
  await vi.waitFor(() => expect(host.querySelectorAll('.prs-row')).toHaveLength(10));
  expect(width()).toBe(before);
});

test('a video of a moment that can’t be played is told, so that the rows come back', async () => {
  const onFail = vi.fn();
  // The yellow wipe takes its video from the key caution.
  const videos = { caution: { url: 'data:video/mp4;base64,AAAA', durationMs: 4000 } };
  const { host } = show(
    <PylonVideoWipe state={{ kind: 'yellow', phase: 'enter' }} videos={videos} onFail={onFail}>
      rows
    </PylonVideoWipe>,
  );
  // The rows are held back while the video is still being tried.
  expect(host.textContent).toBe('');
  // The failure is reported with the address of the video, not with the kind of the wipe.
  await vi.waitFor(() => expect(onFail).toHaveBeenCalledWith(videos.caution.url));
});
