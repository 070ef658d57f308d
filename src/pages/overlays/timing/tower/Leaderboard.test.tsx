/*
 * Draws the tower in many themes with real fonts and style sheets and measures the result in the
 * browser. "Tower" wraps the component in the contexts for settings and live data, "field" makes
 * the cars, and each test changes what it is about. The first tests deal with room and lettering,
 * the middle ones step through the animations of rows that change places, and the last ones check
 * which rows, words and states appear. Theme changes apply to the whole page, so tests that make
 * one take it back.
 */
import wideFont from '@fontsource/michroma/files/michroma-latin-400-normal.woff2?url';
import { expect, test, vi } from 'vitest';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { Leaderboard as Settings } from '#common/domain/scene/leaderboard.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { themeFamily, towerFamily } from '#common/domain/themes/lookup.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { CoverProvider } from '../../../core/frame/covers.tsx';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { demoFocusedIdx } from '../../../core/live/demoField.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { loadFont } from '../../../core/theme/loadFont.ts';
import { loadThemeSheet } from '../../../core/theme/loadThemeSheet.ts';
import { showThemeChange } from '../../../core/theme/pageTheme.ts';
import { ThemeStateContext } from '../../../core/theme/ThemeStateContext.ts';
import { boxOf } from './cloneRowGhost.ts';
import { Leaderboard } from './Leaderboard.tsx';

/**
 * Everything but the cars is optional. The defaults are filled in by "Tower", and "tower" and
 * "session" are laid over the defaults field by field.
 */
interface Moment {
  theme?: string;
  cars: readonly StandingsCar[];
  tower?: Partial<Settings>;
  /** What the camera shows is known. */
  hasCamera?: boolean;
  session?: Partial<SessionPayload>;
  language?: SceneConfig['language'];
  autoDirector?: SceneConfig['autoDirector'];
  features?: SceneConfig['features'];
}

/**
 * A long series name, so that the head has to work for its room in each test that doesn't replace
 * it.
 */
const ownSession = {
  ...demoTopicPayload.session,
  seriesName: 'Autodromo Internazionale del Mugello Endurance Cup',
};

/**
 * Builds settings and live data from defaults, then lays the patches over them. Without a camera
 * the director topic is set to undefined after the demo data is spread, since leaving it out would
 * keep the demo value.
 */
function Tower({
  theme = 'qor-broadcast',
  cars,
  tower,
  hasCamera = true,
  session,
  language = 'en',
  autoDirector = defaultSceneConfig.autoDirector,
  features = defaultSceneConfig.features,
}: Moment) {
  const config = {
    ...defaultSceneConfig,
    language,
    autoDirector,
    features,
    overlayThemes: { leaderboard: theme },
    leaderboard: { ...defaultSceneConfig.leaderboard, ...tower },
  };
  return (
    <SceneConfigOverrideContext value={config}>
      <LiveDataOverrideContext
        value={{
          ...demoTopicPayload,
          session: { ...ownSession, ...session },
          standings: { cars: [...cars] },
          ...(!hasCamera && { director: undefined }),
        }}
      >
        <OverlayFrame overlayKey="leaderboard">
          <Leaderboard />
        </OverlayFrame>
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>
  );
}

/** The code of the look is fetched first. */
const drawn = (check: () => void) => vi.waitFor(check, { timeout: 10_000 });
/**
 * Leaves out the ghosts, the copies of rows that are on their way out, so counts and orders are
 * those of the current rows.
 */
const rowsOf = (host: HTMLElement) => [...host.querySelectorAll<HTMLElement>('.lb-row:not(.lb-ghost)')];
const names = ['Alejandro Hernández-Villalobos', 'Maximiliane von Müller-Westernhagen', 'Kim'];
/**
 * Names repeat every three cars: two long ones, then a short one. The patch is applied last and to
 * each car alike; a test that needs differences maps over the result.
 */
const field = (count: number, patch: Partial<StandingsCar> = {}) =>
  Array.from({ length: count }, (_, index) =>
    simCar(index, {
      carNumber: String(246 + index),
      driverName: names[index % 3],
      classIntervalSec: 62.34,
      gapToLeaderSec: 62.34,
      lastLapTimeSec: 103.102,
      bestLapTimeSec: 103.102,
      ...patch,
    }),
  );

const drawnThemes = themeList.filter(({ id }) => ['standard', 'road'].includes(towerFamily(id)));

/** Of what stands in it. */
function edgesOf(cell: Element): DOMRect {
  // A range measures the content itself. The box of the cell may be wider than its text and would
  // hide an overlap or report a false one.
  const range = document.createRange();
  range.selectNodeContents(cell);
  return range.getBoundingClientRect();
}

/** Px, for one of 27 letters; most names are half as long. */
const LEAST_NAME = 13.5;

test('every theme shows long names and times whole and readable, beside their class, in a tower that leaves the next graphic its place', async () => {
  await Promise.all(drawnThemes.map(({ id }) => loadThemeSheet(id)));
  // Faults are gathered over the themes and compared at the end, so one run names each theme that
  // fails.
  const faults: string[] = [];
  // Two classes share the field, and the settings below keep them in one ungrouped list, so the
  // class has to be told within the rows.
  const cars = field(60).map((car) => ({ ...car, classId: car.carIdx % 2, className: 'LMP2' }));
  const tower = { focusedClassOnly: false, groupByClass: false };
  for (const { id } of drawnThemes) {
    const { host } = show(<Tower theme={id} cars={cars} tower={tower} />);
    await drawn(() => expect(rowsOf(host).length).toBeGreaterThan(15));
    await document.fonts.ready;
    for (const cell of rowsOf(host)[2]?.querySelectorAll<HTMLElement>('[data-col]') ?? []) {
      // One pixel is allowed because both widths are rounded to whole numbers.
      if (cell.scrollWidth > cell.clientWidth + 1) faults.push(`${id}: ${cell.dataset.col} is cut`);
    }
    // A row without a name counts as 0 px and so is reported as a fault.
    const sizes = rowsOf(host).map((row) => {
      const name = row.querySelector('.air-name');
      return name ? Number.parseFloat(getComputedStyle(name).fontSize) : 0;
    });
    if (Math.min(...sizes) < LEAST_NAME) faults.push(`${id}: names of ${Math.min(...sizes)} px`);
    const height = host.querySelector<HTMLElement>('.lb-tower')?.offsetHeight ?? 0;
    // The looks build their heads differently, so the second selector lists the possible
    // right-hand parts. If either part isn't found, the theme is reported too.
    const [series, clock] = ['.air-fit', '.lb-progress, .rt-clock, .fe-title > .ferro-lamps'].map((part) =>
      host.querySelector(part)?.getBoundingClientRect(),
    );
    if (!series || !clock || series.right > clock.left) faults.push(`${id}: the series is cut`);
    if (height > 624) faults.push(`${id}: ${height} px high`);
    expect(host.querySelector(`[data-theme="${themeFamily(id)}"]`)).toBeTruthy();
    // Takes the tower off the page before the next theme is drawn.
    host.remove();
  }
  expect(faults).toEqual([]);
});

test('all names of a tower stand in one font, also when only one of them needs the narrow one, or stands beside a flag', async () => {
  await loadThemeSheet('qor-night');
  const names = ['Bo Tamsin', 'Maximiliane Oberhauser-Lindqvist', 'Ada Quirell'];
  // Draws a tower and returns the different font families of its names. A set of size 1 means that
  // the names agree.
  const fontsOf = async (shown: readonly string[], flagOfFirst: StandingsCar['carFlag'] = 'none') => {
    const cars = field(shown.length).map((car, index) => ({
      ...{ ...car, driverName: shown[index] ?? '' },
      carFlag: index === 0 ? flagOfFirst : 'none',
    }));
    const { host } = show(<Tower theme="qor-night" cars={cars} language="de" />);
    await drawn(() => expect(rowsOf(host)).toHaveLength(shown.length));
    const fonts = rowsOf(host).map(
      (row) => getComputedStyle(row.querySelector('.air-name') ?? row).fontFamily,
    );
    host.remove();
    return new Set(fonts);
  };
  const [own, narrow] = [await fontsOf(['Bo Tamsin', 'Ada Quirell']), await fontsOf(names)];
  expect([own.size, narrow.size]).toEqual([1, 1]);
  // The long name must really have changed the font; otherwise equal sizes alone would prove
  // little. In the last case the flag beside the first name must leave the usual font in place.
  expect(narrow).not.toEqual(own);
  expect(await fontsOf(['Goran Ostrandell', 'Bo Tamsin'], 'black')).toEqual(own);
});

test('all names of a tower stand in one form and width, also when only one of them is long', async () => {
  const faults: string[] = [];
  for (const { id } of drawnThemes) {
    await loadThemeSheet(id);
    // The list is read with index - 1, so the first row gets the fallback name and these four fill
    // the rows that are compared.
    const shown = [
      'Tom Becker',
      'Maximilian Hohenstein-Westermann',
      'Lee Ng',
      'Jean-Christophe Vandenbossche',
    ];
    const cars = field(5).map((car, index) => ({ ...car, driverName: shown[index - 1] ?? 'Ada Quirell' }));
    const { host } = show(<Tower theme={id} cars={cars} tower={{ followHighlight: 'off' }} />);
    await drawn(() => expect(rowsOf(host)).toHaveLength(5));
    // Signs take some room: that of the fastest lap is in the first row.
    const told = rowsOf(host)
      .slice(1)
      .map((row) => {
        const name = row.querySelector('.air-name') ?? row;
        const { fontSize, fontFamily, fontStretch } = getComputedStyle(name);
        // Tells a shortened first name from a whole one by its full stop: "M.
        // Hohenstein-Westermann" is "initial", "Tom Becker" is "whole".
        const form = name.textContent?.split(' ')[0]?.endsWith('.') ? 'initial' : 'whole';
        // Size is rounded to a pixel and width to steps of five percent, so a tiny difference
        // isn't a fault: 100% and 98% both give 20.
        return [
          form,
          Math.round(Number.parseFloat(fontSize)),
          fontFamily,
          Math.round(Number.parseFloat(fontStretch) / 5),
        ].join(' ');
      });
    if (new Set(told).size > 1) faults.push(`${id}: ${told.join(', ')}`);
    host.remove();
  }
  expect(faults).toEqual([]);
});

test('where all names are written in capitals, those entered so look like the others', async () => {
  // Twelve letters would look alike in any case; what matters is that one driver's name is entered
  // in mixed case between two in capitals, and that the measured style is equal.
  const name = 'Konstantin Oberhauser';
  const cars = field(3).map((car, index) => ({
    ...car,
    driverName: index === 1 ? name : name.toUpperCase(),
  }));
  const faults: string[] = [];
  for (const { id } of drawnThemes.filter(({ capitals }) => capitals)) {
    await loadThemeSheet(id);
    const { host } = show(<Tower theme={id} cars={cars} />);
    await drawn(() => expect(rowsOf(host)).toHaveLength(3));
    // The first one has the sign of the fastest lap beside it.
    const [, usual, entered] = rowsOf(host).map((row) => {
      // Should a name be missing, the style of the row stands in for it.
      const { fontSize, fontFamily, fontStretch } = getComputedStyle(row.querySelector('.air-name') ?? row);
      return [fontSize, fontFamily, fontStretch].join(' ');
    });
    if (usual !== entered) faults.push(`${id}: ${usual}, ${entered}`);
    host.remove();
  }
  expect(faults).toEqual([]);
});

// Each look has its own selectors for the title and for the words of the status. Spanish and
// German are taken because their phrases for the end of practice are long.
test.each([
  ['qor-broadcast', 'es', '.lb-title > *', '.lb-progress > *'],
  // One long word, in wide letters.
  ['qor-gt', 'de', '.lb-title > *', '.lb-progress > *'],
  ['road', 'es', '.rt-mark', '.rt-clock > *'],
  ['supercars', 'es', '[data-slot="headerTitle"] > *', '.sct-status > *'],
  ['qor-open-wheel', 'es', '.ow-cap', '.ow-prog > *'],
] as const)(
  'the head of %s has room for the end of a session in %s',
  async (theme, language, title, words) => {
    await loadThemeSheet(theme);
    const session = { sessionKind: 'practice', racePhase: 'checkered', seriesName: '' } as const;
    const { host } = show(<Tower theme={theme} cars={field(3)} session={session} language={language} />);
    // Waits for the words in the chosen language, since before that there is nothing worth
    // measuring.
    await drawn(() =>
      expect(host.querySelector(words)?.textContent).toMatch(/^(Fin de los entrenamientos|Trainingsende)$/),
    );
    await document.fonts.ready;
    const head = host.querySelector('.air-head:has(> * > .air-fit)')?.getBoundingClientRect();
    // The words must begin to the right of the last title text and end inside the head.
    const said = edgesOf(host.querySelector(words) ?? host);
    const before = [...host.querySelectorAll(title)].map((text) => edgesOf(text).right);
    expect(said.left).toBeGreaterThan(Math.max(...before));
    // A head that isn't found gives 0 here, which no visible text stays below, so the test fails
    // instead of passing unseen.
    expect(said.right).toBeLessThan(head?.right ?? 0);
  },
);

test.each([
  ['an uploaded font, however wide it is', 'qor-broadcast', 'font-wide'],
  // It writes all texts larger than others do.
  ['a chosen font of a look with large texts', 'qor-contrast', 'teko'],
])('gaps, lap times and the sign of the fastest one keep apart in %s', async (_, theme, font) => {
  // Answers the request for uploaded fonts with one wide font. It has to be in place before
  // "loadFont" asks for it.
  vi.stubGlobal('fetch', async () => Response.json([{ id: 'font-wide', dataUrl: wideFont }]));
  await Promise.all([loadThemeSheet(theme), loadFont(font)]);
  // Best laps differ by a second each, so a single car holds the fastest one and shows the sign.
  const cars = field(3).map((car, index) => ({ ...car, bestLapTimeSec: 103.102 + index }));
  const { host } = show(
    <Tower theme={theme} cars={cars} tower={{ columns: ['pos', 'name', 'int', 'best', 'last'] }} />,
  );
  await drawn(() => expect(host.querySelector('.lb-fastest')).toBeTruthy());
  // Changes the font of the figures after the tower is drawn, so the gaps are measured with the
  // new one.
  showThemeChange({ numberFontId: font });
  const gaps = rowsOf(host).flatMap((row) => {
    const cells = [...row.querySelectorAll('.air-num')].map(edgesOf);
    // Pairs each cell from the second on with the one before it. The result is the free room
    // between them, negative where they overlap.
    return cells.slice(1).map((cell, index) => cell.left - (cells[index]?.right ?? 0));
  });
  // Put back before the checks, so a failing one doesn't leave the font to later tests.
  showThemeChange({ numberFontId: '' });
  // Three figures in each of three rows make two gaps a row, six in all. Without this count an
  // empty list would pass, because the minimum of nothing is Infinity.
  expect(gaps).toHaveLength(6);
  expect(Math.min(...gaps)).toBeGreaterThan(1.5);
});

test('in the widest font of a look, names keep it and are read, as are laps, and nothing lies over them: no flag, no long lap', async () => {
  const look = { ...defaultThemeState, fontId: 'poppins', fontOverride: true };
  await Promise.all([loadThemeSheet('qor-daylight'), loadFont('poppins')]);
  // 608.868 s is a lap of more than ten minutes, one digit longer than usual, and each row carries
  // a flag as well.
  const cars = field(3, { lastLapTimeSec: 608.868, carFlag: 'black' });
  const { host } = show(
    <ThemeStateContext value={look}>
      <Tower theme="qor-daylight" cars={cars} tower={{ columns: ['pos', 'name', 'int', 'last'] }} />
    </ThemeStateContext>,
  );
  await drawn(() => expect(rowsOf(host)).toHaveLength(3));
  showThemeChange({ fontId: 'poppins', fontOverride: true });
  // Reading a box forces the layout, which makes the browser ask for the fonts it needs. Only then
  // does waiting for "fonts.ready" cover them.
  host.getBoundingClientRect();
  await document.fonts.ready;
  // Name, flag and last lap are three parts a row, so again six gaps are expected.
  const gaps = rowsOf(host).flatMap((row) => {
    const cells = [...row.querySelectorAll('.air-name, .lb-car-flag, [data-col="last"]')].map(edgesOf);
    return cells.slice(1).map((cell, index) => cell.left - (cells[index]?.right ?? 0));
  });
  const typeOf = (cell: string) =>
    rowsOf(host).map((row) => {
      const { fontSize, fontFamily } = getComputedStyle(row.querySelector(cell) ?? row);
      return { size: Number.parseFloat(fontSize), font: fontFamily };
    });
  const [names, laps] = [typeOf('.air-name'), typeOf('[data-col="last"]')];
  // Puts the usual font back before anything is checked, for the sake of the tests that follow.
  showThemeChange({ fontId: 'saira', fontOverride: false });
  expect(gaps).toHaveLength(6);
  expect(Math.min(...gaps)).toBeGreaterThan(1.5);
  expect(Math.min(...names.map(({ size }) => size))).toBeGreaterThan(LEAST_NAME);
  expect(new Set(names.map(({ font }) => font)).size).toBe(1);
  // The names must not have escaped into a narrower font to fit.
  expect(names[0]?.font).toContain('Poppins');
  expect(Math.min(...laps.map(({ size }) => size))).toBeGreaterThan(16);
});

/** Plays the moves of these rows frame by frame: the most that two of them are seen one over the other. */
function mostSeenTwice(first: HTMLElement, second: HTMLElement): number {
  const moves = [first, second].flatMap((row) => row.getAnimations());
  // Paused animations stand where "currentTime" puts them, so the result doesn't depend on how
  // fast the machine is.
  for (const move of moves) move.pause();
  let most = 0;
  // Fifty samples, 0 to 784 ms, one for about each frame at 60 a second.
  for (let ms = 0; ms < 800; ms += 16) {
    for (const move of moves) move.currentTime = ms;
    const apart = Math.abs(first.getBoundingClientRect().top - second.getBoundingClientRect().top);
    // Letters are half as high as the row.
    if (apart > first.getBoundingClientRect().height / 2) continue;
    const opacities = [first, second].map((row) => Number(getComputedStyle(row).opacity));
    // Two rows disturb each other as much as the fainter one is visible: opacities of 1 and 0.1
    // count as 0.1. The worst moment is kept.
    most = Math.max(most, Math.min(...opacities));
  }
  // Set going again, so that a test can go on to wait for the end of the moves.
  for (const move of moves) move.play();
  return most;
}

test('rows glide from where they stood, never name over name; one that leaves the tower keeps its shape and fades', async () => {
  const [first, second, third] = field(3);
  if (!first || !second || !third) throw new Error('There are three cars');
  const { host, update } = show(<Tower cars={[first, second, third]} />);
  await drawn(() => expect(rowsOf(host)).toHaveLength(3));
  const topOf = (carIdx: number) =>
    Math.round(host.querySelector(`[data-row="car-${carIdx}"]`)?.getBoundingClientRect().top ?? 0);
  // Taken before the update; the same two numbers serve for the start of the glide and, with the
  // cars swapped, for its end.
  const before = [topOf(0), topOf(1)];
  const leaving = boxOf(rowsOf(host)[2] as HTMLElement);
  const ground = host.querySelector('.lb-rows') as HTMLElement;
  const groundPx = ground.offsetHeight;
  // Swaps the first two cars and leaves out the third, so one update brings both a change of
  // places and a row that leaves.
  update(
    <Tower
      cars={[
        { ...second, position: 1 },
        { ...first, position: 2 },
      ]}
    />,
  );
  // Right after the update the rows are in their new order, yet each must still be seen at its old
  // place: the glide starts there.
  expect([topOf(0), topOf(1)]).toEqual(before);
  // The ghost must have exactly the box that the leaving row had.
  expect([...host.querySelectorAll<HTMLElement>('.lb-ghost')].map(boxOf)).toEqual([leaving]);
  expect(ground.offsetHeight, 'rows keep their ground until they have left').toBe(groundPx);
  const [winner, loser] = rowsOf(host);
  if (!winner || !loser) throw new Error('Two rows stay');
  expect(mostSeenTwice(winner, loser)).toBeLessThan(0.2);
  // At rest the second car stands where the first one stood, and the other way round.
  await vi.waitFor(() => expect([topOf(1), topOf(0)]).toEqual(before));
  await vi.waitFor(() => expect(host.querySelector('.lb-ghost')).toBeNull());
  // The ground shrinks to two rows at the end, not at the moment of the update.
  await vi.waitFor(() => expect(ground.offsetHeight).toBeLessThan(groundPx));
});

test('values beside the tower stay at the height of their cars while those change places', async () => {
  const [first, second] = field(2);
  if (!first || !second) throw new Error('There are two cars');
  // A held statistic stays out, so the test needn't wait for one to come round.
  const popout = { ...defaultSceneConfig.leaderboard.popout, held: 'best' as const };
  const { host, update } = show(<Tower cars={[first, second]} tower={{ popout }} />);
  await drawn(() => expect(host.querySelector('.lb-popout-cell')).toBeTruthy());
  const cars = [
    { ...second, position: 1 },
    { ...first, position: 2 },
  ];
  update(<Tower cars={cars} tower={{ popout }} />);
  for (const { carIdx } of cars) {
    // A car has two elements with the same key, its row and the value beside it. Both are stopped
    // at 100 ms, in the middle of the move, and must agree to within half a pixel.
    const [row, value] = [...host.querySelectorAll(`[data-row="car-${carIdx}"]`)].map((element) => {
      for (const move of element.getAnimations()) {
        move.pause();
        move.currentTime = 100;
      }
      return element.getBoundingClientRect().top;
    });
    // A missing row gives NaN, which is close to nothing, so the check fails.
    expect(value).toBeCloseTo(row ?? Number.NaN, 0);
  }
});

test('the value of a car that joins far down comes once', async () => {
  const popout = { ...defaultSceneConfig.leaderboard.popout, held: 'best' as const };
  const cars = field(16);
  // Starts with 15 of the 16 cars, so that the last one joins at the bottom of a long column.
  const { host, update } = show(<Tower cars={cars.slice(0, -1)} tower={{ popout }} />);
  await drawn(() => expect(host.querySelectorAll('.lb-popout-cell')).toHaveLength(15));
  update(<Tower cars={cars} tower={{ popout }} />);
  const joined = [...host.querySelectorAll('.lb-popout-cell')].at(-1);
  if (!joined) throw new Error('it has no value');
  for (const move of joined.getAnimations()) {
    move.pause();
    // By 250 ms the new value must be fully visible, however far down it stands.
    move.currentTime = 250;
  }
  expect(getComputedStyle(joined).opacity).toBe('1');
});

test('a car that passes many leaves them in sight', async () => {
  const cars = field(5);
  const { host, update } = show(<Tower cars={cars} />);
  await drawn(() => expect(rowsOf(host)).toHaveLength(5));
  // Moves the last car to the front: it passes four others, which each drop one place.
  const order = [...cars.slice(4), ...cars.slice(0, 4)];
  update(<Tower cars={order.map((car, index) => ({ ...car, position: index + 1 }))} />);
  const [winner, ...others] = rowsOf(host) as [HTMLElement, ...HTMLElement[]];
  expect(Math.max(...others.map((row) => mostSeenTwice(winner, row)))).toBeLessThan(0.2);
  // Finds the rows whose animation changes the opacity, by the first keyframe. The car that passes
  // is the one that may fade; the four it passes stay in sight.
  const fading = rowsOf(host).filter((row) =>
    row
      .getAnimations()
      .some(({ effect }) => 'opacity' in ((effect as KeyframeEffect).getKeyframes()[0] ?? {})),
  );
  expect(fading).toEqual([winner]);
});

// The lists hold car numbers in running order, and each is the second change. The first one swaps
// cars 0 and 1, so "back" undoes it and the others send them elsewhere.
test.each([
  ['back', [0, 1, 2, 3, 4]],
  ['on', [1, 2, 0, 3, 4]],
  ['behind a third one', [2, 1, 3, 0, 4]],
  ['around one that keeps its own', [3, 4, 2, 0, 1]],
])('places that change again during a change, %s, lay no name on another', async (_, then) => {
  const cars = field(5);
  const { host, update } = show(<Tower cars={cars} />);
  await drawn(() => expect(rowsOf(host)).toHaveLength(5));
  // The place of a car is its index in the list plus one: [1, 0, 2, 3, 4] puts car 1 first and car
  // 0 second.
  const inOrder = (order: readonly number[]) => (
    <Tower cars={cars.map((car) => ({ ...car, position: order.indexOf(car.carIdx) + 1 }))} />
  );
  update(inOrder([1, 0, 2, 3, 4]));
  // Brings the first change to 60 ms, so the second one catches the rows on their way and not at
  // rest.
  for (const row of rowsOf(host)) {
    for (const move of row.getAnimations()) move.currentTime = 60;
  }
  update(inOrder(then));
  const rows = rowsOf(host) as HTMLElement[];
  // Each row is paired with those after it, which makes ten pairs of five rows and compares none
  // twice.
  const pairs = rows.flatMap((row, index) => rows.slice(index + 1).map((other) => [row, other] as const));
  expect(Math.max(...pairs.map((pair) => mostSeenTwice(...pair)))).toBeLessThan(0.2);
});

test.each(['qor-broadcast', 'road', 'qor-esports', 'qor-daylight'])(
  'places won stand in the ink of the followed row, in %s',
  async (theme) => {
    await loadThemeSheet(theme);
    // Starting places run 4, 3, 2, 1 against the running order, so each car has won or lost places
    // and none shows an even score.
    const cars = field(4).map((car, index) => ({ ...car, startPosition: 4 - index }));
    const popout = { ...defaultSceneConfig.leaderboard.popout, held: 'gained' as const };
    const { host } = show(<Tower theme={theme} cars={cars} tower={{ popout }} />);
    const inkOf = (part: string) => {
      const element = host.querySelector(part);
      return element && getComputedStyle(element).color;
    };
    await drawn(() => expect(host.querySelector('.is-followed[data-tone]')).toBeTruthy());
    // The followed value takes the ink of its row. The second check makes sure that this differs
    // from the colour of the other values, else the first would say nothing.
    expect(inkOf('.lb-popout-cell.is-followed')).toBe(inkOf('.lb-row.is-followed'));
    expect(inkOf('.lb-popout-cell.is-followed')).not.toBe(inkOf('[data-tone]:not(.is-followed)'));
  },
);

test('another class takes over as a whole: its rows stay hidden until the old ones are gone', async () => {
  // Two cars in one class and one in the other, so the tower has to become shorter when the class
  // changes.
  const cars = [...field(2, { classId: 1 }), simCar(7, { classId: 2 })];
  const { host, update } = show(<Tower cars={cars} tower={{ classOnly: 1 }} />);
  const heightOf = () => host.querySelector<HTMLElement>('.lb-tower')?.offsetHeight ?? 0;
  await drawn(() => expect(rowsOf(host)).toHaveLength(2));
  const before = heightOf();
  update(<Tower cars={cars} tower={{ classOnly: 2 }} />);
  // Until the old rows have gone the tower keeps its height, and the new row is there but hidden.
  // Both are checked in the same moment, straight after the update.
  expect(heightOf()).toBe(before);
  expect(host.querySelectorAll('.lb-row.lb-ghost')).toHaveLength(2);
  expect(rowsOf(host).map((row) => getComputedStyle(row).visibility)).toEqual(['hidden']);
  await vi.waitFor(() => expect(host.querySelector('.lb-ghost')).toBeNull());
  expect(rowsOf(host).map((row) => getComputedStyle(row).visibility)).toEqual(['visible']);
  expect(heightOf()).toBeLessThan(before);
});

test('the tower begins with the class of the followed car', async () => {
  const cars = field(4).map((car) => ({ ...car, classId: car.carIdx % 2 }));
  // Without the director nobody is known to be followed, so there is no class to begin with and no
  // row is drawn yet.
  const { host, update } = show(<Tower cars={cars} hasCamera={false} />);
  await drawn(() => expect(host.querySelector('.lb-home')).toBeTruthy());
  expect(rowsOf(host)).toEqual([]);
  update(<Tower cars={cars} />);
  await drawn(() => expect(rowsOf(host)).toHaveLength(2));
  // The first rows replace no others, so nothing may be seen leaving.
  expect(host.querySelector('.lb-ghost')).toBeNull();
});

test('the pole is that of the list: only under its class is the third of all on one', async () => {
  const times = [81, 82, 90, 91];
  // Places within the class run 1, 2, 1, 2, which makes the third car of the list the first of its
  // class.
  const cars = field(4).map((car, index) => ({
    ...car,
    classId: index < 2 ? 1 : 2,
    classPosition: (index % 2) + 1,
    bestLapTimeSec: times[index] ?? null,
  }));
  const polesOf = async (groupByClass: boolean) => {
    const tower = { focusedClassOnly: false, groupByClass };
    const { host } = show(<Tower cars={cars} tower={tower} session={{ sessionKind: 'qualifying' }} />);
    await drawn(() => expect(rowsOf(host)).toHaveLength(4));
    return rowsOf(host).map((row) => row.textContent?.includes('Pole') || row.textContent?.includes('POLE'));
  };
  // In one list there is a single pole. Grouped by class, the third car gets one too.
  expect(await polesOf(false)).toEqual([true, false, false, false]);
  expect(await polesOf(true)).toEqual([true, false, true, false]);
});

test('one class of several that the director has chosen has its own places', async () => {
  // Cars alternate between two classes, so the first, third and fifth are 1, 2 and 3 in class 1
  // although they are spread over the whole field.
  const cars = field(6).map((car, index) => ({
    ...car,
    classId: 1 + (index % 2),
    classPosition: 1 + Math.floor(index / 2),
  }));
  const { autoDirector } = defaultSceneConfig;
  // The selection belongs to the director, and "filterOverlays" is switched on with it so that the
  // tower takes it over.
  const selection = { ...autoDirector.selection, classIds: [1] };
  const ofClass = { ...autoDirector, enabled: true, filterOverlays: true, selection };
  const { host } = show(<Tower cars={cars} autoDirector={ofClass} />);
  await drawn(() => expect(rowsOf(host)).toHaveLength(3));
  const places = rowsOf(host).map((row) => row.querySelector('.air-pos')?.textContent);
  expect(places).toEqual(['1', '2', '3']);

  // The camera may follow a car of another class meanwhile: it comes beside them, not in their place.
  const others = cars.map((car) => ({ ...car, classId: car.carIdx === demoFocusedIdx ? 3 : car.classId }));
  // The followed car now belongs to a third class. Class 1 keeps two cars, and the followed one
  // makes the third row.
  const { host: beside } = show(<Tower cars={others} autoDirector={ofClass} />);
  await drawn(() => expect(rowsOf(beside)).toHaveLength(3));
});

test('the line of the race goes on when the leader has begun a lap that nobody has counted yet', async () => {
  const { sessionLapsTotal, sessionLapsRemaining } = ownSession;
  // The laps counted by the session stay the same in both cases below; the leader's own lap is
  // what moves on.
  const lapsDone = Number(sessionLapsTotal) - Number(sessionLapsRemaining);
  const lineAt = async (lap: number, lapDistPct: number) => {
    const { host } = show(<Tower cars={field(3, { lap, lapDistPct })} />);
    await drawn(() => expect(rowsOf(host)).toHaveLength(3));
    return Number(host.querySelector<HTMLElement>('[data-slot="lapRail"]')?.style.getPropertyValue('--v'));
  };
  // From 0.9 of one lap to 0.1 of the next the line must grow. If it took the lap from the session
  // and the fraction from the car, it would jump back here.
  expect(await lineAt(lapsDone + 2, 0.1)).toBeGreaterThan(await lineAt(lapsDone + 1, 0.9));
});

test('a row tells its state by classes and attributes', async () => {
  const cars = field(3);
  // One car gets a flag and is on pit road at once; the row must show the flag as an attribute and
  // in words.
  cars[1] = { ...cars[1], carFlag: 'black', onPitRoad: true } as StandingsCar;
  const { host, update } = show(<Tower cars={cars} />);
  await drawn(() => expect(rowsOf(host)).toHaveLength(3));
  const [leader, flagged, followed] = rowsOf(host);
  expect(leader?.className).toContain('is-leader');
  expect([flagged?.dataset.flag, flagged?.textContent]).toEqual(['black', expect.stringContaining('Black')]);
  expect([followed?.classList.contains('is-followed'), followed?.dataset.fhl]).toEqual([true, 'row']);
  // Switching the highlight off removes the class, even though the camera still follows the car.
  update(<Tower cars={cars} tower={{ followHighlight: 'off' }} />);
  expect(host.querySelector('.is-followed')).toBeNull();
});

test.each(['card', 'imsa'] as const)(
  'the road tower "%s" says that it waits for its first data',
  async (roadStyle) => {
    const { host } = show(<Tower theme="road" cars={[]} tower={{ roadStyle }} />);
    await drawn(() => expect(host.textContent).toContain('Connecting…'));
    expect(host.querySelector<HTMLElement>('.lb-tower')?.dataset.flag).toBe('sync');
  },
);

test('the head says whose race it is, unless the operator leaves that out', async () => {
  // Draws a fresh tower for each setting and returns the text of its head, or '' if there is none.
  const headWith = async (raceInfoWhenNoStatus: boolean) => {
    const { host } = show(<Tower cars={field(3)} tower={{ raceInfoWhenNoStatus }} />);
    await drawn(() => expect(rowsOf(host)).toHaveLength(3));
    return host.querySelector('.lb-head')?.textContent ?? '';
  };
  expect(await headWith(true)).toContain(ownSession.seriesName);
  expect(await headWith(false)).not.toContain(ownSession.seriesName);

  // The head of this one has no such switch, and nothing else to say where the simulator knows of no series.
  const tower = { roadStyle: 'imsa', raceInfoWhenNoStatus: false } as const;
  // With the series missing and the switch off, the track's name has to fill the head.
  const { host } = show(<Tower theme="road" cars={field(3)} tower={tower} session={{ seriesName: null }} />);
  await drawn(() => expect(host.querySelector('.rb-head')?.textContent).toContain(ownSession.trackName));
});

test('the league’s logo leaves the tower only for a series logo that there is', async () => {
  const theme = { ...defaultThemeState, brand: { ...defaultThemeState.brand, leagueLogo: 'logo.png' } };
  // The series logo is switched on, but series 0 has none, so the league's logo must stay.
  const session = { theme, seriesId: 0 };
  const { host } = show(<Tower cars={field(3)} session={session} features={{ 'series-logo': true }} />);
  await drawn(() => expect(host.querySelector('.lb-logo')).toBeTruthy());
});

test('a statistic beside the tower leaves while a board lies over it', async () => {
  // A start from ninth place gives the three cars places won, so the column has something to show.
  const cars = field(3).map((car) => ({ ...car, startPosition: 9 }));
  const popout = { ...defaultSceneConfig.leaderboard.popout, held: 'gained' as const };
  // The provider has to enclose both overlays, since the cover is announced in one and acted on in
  // the other. The board fills the whole page and so lies over the column.
  const page = (hasBoard: boolean) => (
    <CoverProvider>
      <Tower cars={cars} tower={{ popout }} />
      {hasBoard && (
        <OverlayFrame overlayKey="championship-standings">
          <div style={{ position: 'fixed', inset: 0 }}>
            <FrameCover overlay="championship-standings" />
            Points
          </div>
        </OverlayFrame>
      )}
    </CoverProvider>
  );
  const { host, update } = show(page(false));
  const opacity = () => getComputedStyle(host.querySelector('.lb-popout') ?? host).opacity;
  await drawn(() => expect(host.querySelector('.lb-popout')).toBeTruthy());
  // Covered, the column turns transparent; once the board has gone it must come back by itself.
  update(page(true));
  await drawn(() => expect(opacity()).toBe('0'));
  update(page(false));
  await drawn(() => expect(opacity()).toBe('1'));
});
