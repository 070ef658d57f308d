/*
 * Renders the driver's graphics with made-up live data and checks what stands in the picture:
 * texts, who leaves before whom, measured widths, and the turns of clips. `onAir` wraps a graphic
 * in demo topics and default settings, and a `Moment` names just what a test wants different. To
 * change something, a test hands `update` a whole new tree, and the mounted graphic sees new data.
 * The measuring and the recording of a film need a real browser. Motion, fonts and video take
 * time, so many expectations are retried until they hold.
 */
import { type ReactNode, useState } from 'react';
import { expect, test, vi } from 'vitest';
import type { SessionKind } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { DriverBest } from '#common/domain/live/simState.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { shownCars } from '#common/race/shownRace.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { CoverProvider } from '../../../core/frame/covers.tsx';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { FrameRootContext } from '../../../core/frame/frameContexts.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { loadThemeSheet } from '../../../core/theme/loadThemeSheet.ts';
import { ThemeIdOverrideContext } from '../../../core/theme/ThemeIdOverrideContext.ts';
import { CarRender } from './CarRender.tsx';
import { CornerBug } from './CornerBug.tsx';
import { DriverCardSponsorVideo } from './DriverCardSponsorVideo.tsx';
import { LowerThird } from './LowerThird.tsx';

/**
 * What is left out gets its default in `onAir`. A `focused` of null stays null, as defaults only
 * replace undefined.
 */
interface Moment {
  focused?: number | null;
  theme?: string;
  card?: Partial<SceneConfig['driverCard']>;
  carRender?: Partial<SceneConfig['carRender']>;
  leagueName?: string;
  /** Size of the car's number. */
  numberPct?: number;
  driverBests?: readonly DriverBest[];
  sessionKind?: SessionKind;
}

/**
 * Builds the tree but doesn't mount it, so the same call serves `show` and `update`.
 */
function onAir(graphic: ReactNode, cars: readonly StandingsCar[], moment: Moment = {}) {
  const { focused = 0, theme = 'qor-broadcast', card, carRender, leagueName = '', numberPct = 100 } = moment;
  const { director } = demoTopicPayload;
  const { sessionKind = demoTopicPayload.session.sessionKind, driverBests = [] } = moment;
  // The bests are copied because the tests pass them as a readonly list.
  const session = { ...demoTopicPayload.session, sessionKind, driverBests: [...driverBests] };
  // The league's name is part of the theme's brand, so without a theme in the session it is not
  // passed on.
  const look = session.theme ?? null;
  const payloads = {
    standings: { cars: shownCars([...cars], 'race') },
    director: { ...director, focusedCarIdx: focused },
    session: { ...session, ...(look && { theme: { ...look, brand: { ...look.brand, leagueName } } }) },
    liveData: demoTopicPayload.liveData,
  };
  // Sections are merged one level deep. A nested object such as `sponsorVideo` replaces its
  // default whole, so a test has to give all of it.
  const config = {
    ...defaultSceneConfig,
    driverCard: { ...defaultSceneConfig.driverCard, ...card },
    carRender: { ...defaultSceneConfig.carRender, ...carRender },
    ovalPylon: { ...defaultSceneConfig.ovalPylon, carNumberScalePct: numberPct },
  };
  return (
    <ThemeIdOverrideContext value={theme}>
      <SceneConfigOverrideContext value={config}>
        <LiveDataOverrideContext value={payloads}>{graphic}</LiveDataOverrideContext>
      </SceneConfigOverrideContext>
    </ThemeIdOverrideContext>
  );
}

const ada = simCar(0, { driverName: 'Ada Quirell', team: 'Eskerly' });
const bo = simCar(1, { driverName: 'Bo Tamsin', bestLapTimeSec: 83.1 });
/**
 * Reads '' with no card, and both names with a comma between them while two cards are there at
 * once.
 */
const names = (host: HTMLElement) =>
  [...host.querySelectorAll('[data-slot="driverName"]')].map(({ textContent }) => textContent).join();

test('the card follows the picture: the old driver has left before the new one comes', async () => {
  const { host, update } = show(onAir(<LowerThird />, [ada, bo]));
  await vi.waitFor(() => expect(names(host)).toBe('Ada Quirell'));
  // Polling alone could miss a short overlap, so the names are noted after each batch of changes
  // in the page.
  const seen = new Set<string>();
  const watch = new MutationObserver(() => seen.add(names(host)));
  watch.observe(host, { childList: true, subtree: true });
  update(onAir(<LowerThird />, [ada, bo], { focused: 1 }));
  await vi.waitFor(() => expect(names(host)).toBe('Bo Tamsin'));
  expect([...seen]).not.toContain('Ada Quirell,Bo Tamsin');
  watch.disconnect();
  // The focus stays on car 1, which is no longer in the field, so the card has to go.
  update(onAir(<LowerThird />, [ada], { focused: 1 }));
  await vi.waitFor(() => expect(names(host)).toBe(''));
});

// The style alone doesn't settle the drawing: 'classic' is `.driver-main` in one theme and
// `.driver-story` in another.
test.each([
  ['qor-broadcast', 'classic', '.driver-main'],
  ['qor-broadcast', 'road', '.driver-road'],
  ['qor-broadcast', 'pylon-plate', '.pylon-plate'],
  ['qor-broadcast', 'rake', '.driver-rake'],
  ['kelp-road', 'classic', '.driver-story'],
  // Leagues with a card of their own have no other styles.
  ['zeb', 'pylon-plate', '.driver-main'],
] as const)('%s draws the style %s as %s', async (theme, style, drawing) => {
  const { host } = show(onAir(<LowerThird />, [ada], { theme, card: { style } }));
  await vi.waitFor(() => expect(host.querySelector(drawing)).not.toBeNull());
});

test.each(['kelp-road', 'zeb'])(
  'in %s the surname stands out also of who drives for himself, and he is named once',
  async (theme) => {
    // Driver and team bear the same name here. It must still be split into lead and surname, and
    // the line for the team must be gone.
    const { host } = show(onAir(<LowerThird />, [{ ...ada, team: 'Ada Quirell' }], { theme }));
    await vi.waitFor(() => expect(names(host)).toBe('Quirell'));
    expect(host.querySelector('.driver-lead')?.textContent).toContain('Ada');
    expect(host.querySelector('[data-slot="teamName"]')).toBeNull();
  },
);

test.each([
  ['qor-broadcast', 'classic'],
  ['qor-broadcast', 'road'],
  ['qor-broadcast', 'pylon-plate'],
  ['kelp-road', 'classic'],
  ['zeb', 'classic'],
  ['ferro', 'classic'],
] as const)('in %s, the style %s gives a disqualified car no place', async (theme, style) => {
  const { host, update } = show(onAir(<LowerThird />, [ada], { theme, card: { style } }));
  // The place is found by its slot or, where a card writes it out, by "1st" in the text.
  const place = () =>
    host.querySelector('[data-slot="position"]') !== null || /1st/.test(host.textContent ?? '');
  // Seeing the place first matters: a card that hasn't been drawn yet has none either, and would
  // pass the second check for nothing.
  await vi.waitFor(() => expect(place()).toBe(true));
  update(onAir(<LowerThird />, [{ ...ada, carFlag: 'dsq' }], { theme, card: { style } }));
  await vi.waitFor(() => expect(place()).toBe(false));
});

test.each(['classic', 'pylon-plate', 'road'] as const)(
  'a large number keeps to its plate on the %s card',
  async (style) => {
    // The widths below come from the theme's styles, so its sheet has to be there before anything
    // is measured.
    await loadThemeSheet('qor-broadcast');
    // Three wide digits at 150 %, beside a name that wants all the room it can get.
    const car = simCar(0, { driverName: 'Maximiliano Wolfeschlegelstein-Arrieta', carNumber: '888' });
    const { host } = show(
      <div
        className="lay-themed"
        data-theme="qor-broadcast"
        style={{ position: 'fixed', inset: 0, width: 1920 }}
      >
        {onAir(<LowerThird />, [car], { card: { style, stats: ['num', 'ir'] }, numberPct: 150 })}
      </div>,
    );
    const plate = await vi.waitUntil(() => host.querySelector<HTMLElement>('[data-slot="carNumber"]'));
    const digits = document.createRange();
    // A range around the contents measures the digits as drawn. The box of the element could be
    // narrower than digits that stick out of it.
    digits.selectNodeContents(plate);
    const room = (plate.parentElement as HTMLElement).getBoundingClientRect();
    const number = digits.getBoundingClientRect();
    expect(number.left).toBeGreaterThanOrEqual(room.left);
    expect(number.right).toBeLessThanOrEqual(room.right);
  },
);

test.each([
  ['qor-broadcast', { style: 'classic' }],
  ['qor-broadcast', { style: 'classic', block: 'sectors', sectorsPerPage: 6 }],
  ['qor-broadcast', { style: 'road' }],
  ['qor-broadcast', { style: 'pylon-plate' }],
  ['kelp', { style: 'classic' }],
] as const)(
  'in %s the fullest card of %o keeps to its place, and the name can be read',
  async (theme, style) => {
    await loadThemeSheet(theme);
    // All eight kinds of figure at once, in the order in which the card gets them.
    const stats = ['num', 'ir', 'best', 'last', 'overallpos', 'stops', 'form', 'career'] as const;
    const full = { showCar: true, showMfr: true, showSocials: true, stats: [...stats], ...style };
    const car = simCar(0, {
      driverName: 'Maximiliano Wolfeschlegelstein-Arrieta',
      team: 'Northern Lights Endurance Racing',
      iRating: 6710,
      licString: 'A 4.38',
      tyreCompound: 'M',
      country: 'DE',
      sectorTimes: Array.from({ length: 8 }, () => 62.345),
    });
    const { host } = show(
      <div className="lay-themed" data-theme={theme} style={{ position: 'fixed', inset: 0, width: 1920 }}>
        {onAir(<LowerThird />, [car], { theme, card: full })}
      </div>,
    );
    const name = await vi.waitUntil(() => host.querySelector<HTMLElement>('[data-slot="driverName"]'));
    // `scrollWidth` also counts what sticks out of the card, and 900 is the width that `cardRoom`
    // shares out.
    const card = host.querySelector('[data-slot="card"]') as HTMLElement;
    // Once its fonts are there.
    await vi.waitFor(() => expect(card.scrollWidth).toBeLessThanOrEqual(900));
    expect(card.offsetHeight).toBeLessThanOrEqual(152);
    // Without this the card could pass by shrinking the name until nobody can read it.
    expect(Number.parseFloat(getComputedStyle(name).fontSize)).toBeGreaterThan(19);
  },
);

test.each([
  ['qor-broadcast', '[data-slot="statCell"]'],
  ['ferro-signal', '.fe-dc-strip'],
  ['norvane', '.nv-dc'],
])('in %s who has taken over a car is told no laps of a team mate', async (theme, figures) => {
  // These read 1:21.234 and 1:22.345, which the pattern 1:2[12] below matches.
  const laps = { bestLapTimeSec: 81.234, lastLapTimeSec: 82.345 };
  const driven = { carIdx: 0, carNumber: '1', driverName: 'Cy Ostrand', custId: 77 };
  // The only best on record belongs to `custId` 77, while the car's own data has the lap whoever
  // sits in it.
  const driverBests = [{ ...driven, bestLapSec: 81.234, atLap: 3 }];
  const card = (car: StandingsCar) =>
    show(onAir(<LowerThird />, [car], { theme, card: { stats: ['best', 'last'] }, driverBests })).host;
  const own = card({ ...ada, ...laps, custId: 77 });
  await vi.waitFor(() => expect(own.textContent).toMatch(/1:2[12]\.\d/));
  // The same car and laps with a driver who has no best of his own, and a last lap marked as a
  // team mate's.
  const other = card({ ...ada, ...laps, custId: 78, lastLapByTeamMate: true });
  // Waits for the figures themselves, as an empty card would hold no lap times either.
  await vi.waitFor(() => expect(other.querySelector(figures)).not.toBeNull());
  expect(other.textContent).not.toMatch(/1:2[12]\.\d/);
});

test('a card says only what is so', async () => {
  const card = (car: StandingsCar, card?: Moment['card']) =>
    show(onAir(<LowerThird />, [car], { card })).host;
  // Without a number and figures there is less text in which a stray "P" could turn up.
  const place = (classPosition: number) =>
    card(simCar(0, { classPosition, carNumber: '' }), { stats: [] }).textContent;
  // Places 1 and 65 are shown, while 0, 66 and 999 are not places in a field. The text is read
  // straight after mounting, without waiting for the entrance.
  expect([0, 1, 65, 66, 999].map((position) => place(position)?.includes('P'))).toEqual([
    false,
    true,
    true,
    false,
    false,
  ]);
  // What has no room stays out, so figures may come when the letters are there.
  for (const [host, text] of [
    [card({ ...ada, driverName: 'Eskerly' }), /^(?!.*Eskerly.*Eskerly).*Eskerly/],
    [card({ ...bo, carIdx: 0 }, { stats: ['best', 'last', 'form'] }), /Best1:23\.100Last—/],
    [card({ ...bo, carIdx: 0, sectorTimes: [30, 31] }, { block: 'sectors' }), /Last lap—S130\.000S231\.000$/],
  ] as const) {
    // The first pattern lets "Eskerly" occur just once, though driver and team both bear it. In
    // the others 83.1 seconds read 1:23.100, and a last lap that is missing is a dash and not a
    // gap.
    await vi.waitFor(() => expect(host.textContent).toMatch(text));
  }
});

// The place follows the league's name without a space, as `textContent` joins the two elements. A
// disqualified car and the place 999 leave the name alone, and an empty league name gives way to
// the theme's text.
test.each<[string, Partial<StandingsCar>, string]>([
  ['Kestrel Cup', { position: 3 }, 'KESTREL CUPP3'],
  ['Kestrel Cup', { position: 3, carFlag: 'dsq' }, 'KESTREL CUP'],
  ['', { position: 999 }, 'QOR BROADCAST'],
])('the corner of %s with the car %j reads %s', (leagueName, car, text) => {
  const { host } = show(onAir(<CornerBug />, [simCar(0, car)], { leagueName }));
  expect(host.textContent).toBe(text);
});

test.each(['practice', 'qualifying'] as const)('in %s a place comes with the first lap', (sessionKind) => {
  const placeOf = (bestLapTimeSec: number | null) => {
    // The position is 14 both times, so the lap time is all that can make the difference.
    const cars = [simCar(0, { position: 14, bestLapTimeSec })];
    return show(onAir(<CornerBug />, cars, { sessionKind })).host.textContent;
  };
  expect([placeOf(null), placeOf(83.1)]).toEqual(['QOR BROADCAST', 'QOR BROADCASTP14']);
});

test('a car without a picture is shown by its number, or not at all', async () => {
  const { host } = show(onAir(<CarRender />, [ada], { carRender: { fallback: 'number' } }));
  await vi.waitFor(() => expect(host.textContent).toBe('#1'));
  // With the default settings there is no number in place of the picture, so nothing at all is
  // left.
  const { host: other } = show(onAir(<CarRender />, [ada]));
  await vi.waitFor(() => expect(other.querySelector('img')).toBeNull());
  expect(other.textContent).toBe('');
});

test('clips play by turns while a driver is shown; a broken one stays out', async () => {
  const film = await recordFilm();
  // Both clips are the same film. The part after the # doesn't change what is played and only
  // tells them apart in `playing`.
  const clips = ['a', 'b'].map((name) => ({ url: `${film}#${name}`, durationMs: 60_000 }));
  // A data address without any data, which the browser can't play, so the video reports an error.
  clips.push({ url: 'data:video/webm,#broken', durationMs: 60_000 });
  // The interval of 300 seconds is far longer than the test, so a clip can only start through
  // `fire`.
  const video = (fire: number, isShown = true) =>
    onAir(<DriverCardSponsorVideo show={isShown} />, [], {
      card: { sponsorVideo: { enabled: true, intervalSec: 300, clips, fire } },
    });
  const { host, update } = show(video(7));
  const playing = () => host.querySelector('video')?.src.split('#')[1];
  // A `fire` that is already set on mounting starts nothing; it takes a change of the number.
  expect(playing()).toBeUndefined();
  // The third turn goes to the broken clip and shows nothing. After that two clips are left, and
  // counting turns from 0, 3 % 2 gives b and 4 % 2 gives a.
  const turns = ['a', 'b', undefined, 'b', 'a'];
  for (const [index, name] of turns.entries()) {
    update(video(8 + index));
    await vi.waitFor(() => expect(playing()).toBe(name));
  }
  // The number changes here as well, but with `show` off that must not start a clip.
  update(video(20, false));
  await vi.waitFor(() => expect(playing()).toBeUndefined());
});

test.each([
  [600, 1000, false],
  // Together they are too wide.
  [700, 1000, true],
  // The commentators' cameras stand where the clip would.
  [600, 800, true],
])(
  'beside a card of %i px, with cameras from %i px on, a clip has the place alone: %s',
  async (width, camsAt, isAlone) => {
    const clips = [{ url: await recordFilm(), durationMs: 60_000 }];
    // The provider is around both the cameras and the clip, so what the cameras report can reach
    // the clip.
    const picture = (fire: number) =>
      onAir(
        <CoverProvider>
          <Cams at={camsAt} />
          <div className="driver-home">
            <DriverCardSponsorVideo show />
            <div className="driver-shown">
              <div style={{ width, height: 152 }} />
            </div>
          </div>
        </CoverProvider>,
        [],
        { card: { sponsorVideo: { enabled: true, intervalSec: 300, clips, fire } } },
      );
    const { host, update } = show(picture(1));
    // Mounted with 1 and then set to 2, since only the change calls for a clip.
    update(picture(2));
    const clip = await vi.waitUntil(() => host.querySelector<HTMLElement>('.driver-clip'), 5000);
    // The attribute counts by being there, whatever its value is.
    expect(clip.dataset.alone !== undefined).toBe(isAlone);
    // The card starts at 48 px and the gap is 8, so beside a card of 600 px the clip starts at
    // 656. That leaves 344 px up to cameras at 1000, but just 144 if they stand at 800.
    expect(clip.getBoundingClientRect().left).toBe(48 + (isAlone ? 0 : width + 8));
  },
);

/** At the foot of the picture, as the driver's card. */
function Cams({ at }: { at: number }) {
  // Kept in state and not in a ref, because the context needs another render once the element
  // exists; on the first one it is still null.
  const [root, setRoot] = useState<HTMLElement | null>(null);
  return (
    <div ref={setRoot} style={{ position: 'absolute', inset: 0 }}>
      <div style={{ position: 'absolute', left: at, bottom: 50, width: 300, height: 152 }} />
      <FrameRootContext value={root}>
        <FrameCover overlay="booth-cams" />
      </FrameRootContext>
    </div>
  );
}

/** A short one, as a data address. */
async function recordFilm(): Promise<string> {
  const canvas = document.createElement('canvas');
  canvas.getContext('2d')?.fillRect(0, 0, 10, 10);
  const recorder = new MediaRecorder(canvas.captureStream(25), { mimeType: 'video/webm' });
  // The handler is set before the recorder starts. As `start` gets no time slice, the data comes
  // in one piece after `stop`, so the first event holds the whole film.
  const film = new Promise<Blob>((done) => {
    recorder.ondataavailable = ({ data }) => done(data);
  });
  recorder.start();
  // Some 300 ms of recording; `await film` below waits until the recorder has handed it over.
  setTimeout(() => recorder.stop(), 300);
  const reader = new FileReader();
  // Wraps the reader's event in a promise, and is set up before the reading starts so that the
  // event can't be missed.
  const read = new Promise<void>((done) => {
    reader.onload = () => done();
  });
  reader.readAsDataURL(await film);
  await read;
  return String(reader.result);
}
