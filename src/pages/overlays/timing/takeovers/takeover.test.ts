/*
 * Tests the schedule of takeovers on a fake clock, then the pure functions around it: the choice
 * of preset and sponsor, colours, the event's line, echoes of the tower's logo and the fit of a
 * video. The schedule's tests go through `board`, which keeps the inputs, applies a change and
 * then lets time pass. Their numbers rest on a play of 6400 ms that reaches its standstill after
 * 3712 ms, and on ticks at full minutes.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import type { Partner } from '#common/domain/scene/partners/partners.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { sponsorsOfPlay, takeoverSponsorsOf } from '../../../logic/stings/takeoverSponsors.ts';
import type { WipeState } from '../pylon/wipes/flagSequence.ts';
import { eventLine } from './eventLine.ts';
import { isEchoOfPylonSponsor, partnerForLogo } from './pylonSponsor.ts';
import { takeoverColourVars } from './takeoverColours.ts';
import { sponsorTurn, takeoverPresetFor, takeoverTimelineFor } from './takeoverPresets.ts';
import {
  createTakeoverSchedule,
  noPlay,
  type TakeoverInputs,
  type TakeoverPlay,
} from './takeoverSchedule.ts';
import { towerPaneRows, videoFitReport } from './towerSize.ts';
import { presetAfter } from './useTakeoverCues.ts';

// The clock starts at 0, so times such as `quietUntilMs` can be written as ms since the start of
// the test.
beforeEach(() => void vi.useFakeTimers({ now: 0 }));
afterEach(() => void vi.useRealTimers());

/**
 * `fire` and `stateFire` are counters: a changed value asks for a play, whatever the number is.
 */
const idle: TakeoverInputs = {
  enabled: true,
  intervalSec: 60,
  suppressed: false,
  quietUntilMs: 0,
  fire: 0,
  stateFire: 0,
  held: false,
  reduced: false,
};

/** Tells after each step what the board shows: "manual 1", "hold 2 still", "" for nothing. */
function board(first: Partial<TakeoverInputs> = {}) {
  let play: TakeoverPlay = noPlay;
  let inputs = { ...idle, ...first };
  const schedule = createTakeoverSchedule((next) => {
    play = next;
  });
  // The first update only sets the baseline for the counters, so it has to come before any step.
  schedule.update(inputs);
  // Changes add up: an input stays as it was set until a later step sets it again. The update
  // comes before the time passes, so the change acts from the start of those ms, and the text
  // tells the state at their end.
  const step = (change: Partial<TakeoverInputs>, ms = 0) => {
    inputs = { ...inputs, ...change };
    schedule.update(inputs);
    vi.advanceTimersByTime(ms);
    return play.active ? `${play.source} ${play.playId}${play.paused ? ' still' : ''}` : '';
  };
  // The step function itself carries `startSession`, so a test needs just one handle.
  return Object.assign(step, { startSession: schedule.reset });
}

// The tick at 60 s plays for 6400 ms. The held plate replaces the manual one under a new id,
// stands still from 3712 ms on and ignores another fire meanwhile. Once released it plays the
// remaining 2688 ms, which makes 6400 again without the pause.
test('plays by the clock, by hand and held; what was there at the start fires nothing', () => {
  const step = board({ fire: 7, stateFire: 3 });
  expect(step({}, 59_999)).toBe('');
  expect(step({}, 1)).toBe('timer 1');
  expect(step({}, 6400)).toBe('');
  expect(step({ fire: 8 })).toBe('manual 2');
  expect(step({ held: true }, 3711)).toBe('hold 3');
  expect(step({}, 1)).toBe('hold 3 still');
  expect(step({ fire: 9 }, 200_000)).toBe('hold 3 still');
  expect(step({ held: false }, 2687)).toBe('hold 3');
  expect(step({}, 1)).toBe('');
});

// Both boards hang on the same fake clock, so only the first step of each pair lets time pass. The
// lag puts the promotion at 30 s and 90 s, and the partner at 60 s in between.
test('two timers with the same clock play one after the other', () => {
  const partner = board();
  const promotion = board({ lagSec: 30 });
  expect([promotion({}, 30_000), partner({})]).toEqual(['timer 1', '']);
  expect([promotion({}, 30_000), partner({})]).toEqual(['', 'timer 1']);
  expect([promotion({}, 30_000), partner({})]).toEqual(['timer 2', '']);
});

// Released after 1000 ms, before the standstill, the plate never pauses: 1000 + 5399 + 1 gives the
// usual 6400 ms.
test('a plate that is released on its way in still plays to its end', () => {
  const step = board();
  step({ held: true }, 1000);
  expect(step({ held: false }, 5399)).toBe('hold 1');
  expect(step({}, 1)).toBe('');
});

// The hold keeps its id 1 over the new session, so it isn't played anew. The manual plate is only
// 1000 ms old when the session starts, and is gone at once rather than after its 6400 ms.
test('a held plate is back when the page is opened anew, and outlasts the session; others end with it', () => {
  const step = board({ held: true });
  expect(step({}, 5000)).toBe('hold 1 still');
  step.startSession();
  expect(step({}, 5000)).toBe('hold 1 still');
  step({ held: false }, 5000);
  expect(step({ fire: 1 }, 1000)).toBe('manual 2');
  step.startSession();
  expect(step({})).toBe('');
});

// Fired at 58 s, the plate is still up at 60 s, and that tick is dropped, not put off: nothing
// follows at 64.4 s. The next play comes at 120 s, which is 64.4 + 55.6.
test('the timer doesn’t cut off a plate that the operator has just fired', () => {
  const step = board();
  step({}, 58_000);
  expect(step({ fire: 1 }, 6399)).toBe('manual 1');
  expect(step({}, 1)).toBe('');
  expect(step({}, 55_600)).toBe('timer 2');
});

// Unlike a tick that meets a manual plate, these ticks are made up for later. The one at 60 s
// waits for the end of the quiet at 63 s.
test('a tick waits for the end of the quiet after a flag, and of the plate of a wipe', () => {
  const step = board();
  step({}, 55_000);
  expect(step({ quietUntilMs: 63_000 }, 7999)).toBe('');
  expect(step({}, 1)).toBe('timer 1');
  // Ticks at 120 s, while the plate of the wipe stands.
  step({}, 54_000);
  // The wipe's plate starts at 117 s and ends at 123.4 s. The tick of 120 s follows 3 s after
  // that, at 126.4 s, so the next line ends 1 ms before it.
  expect(step({ stateFire: 1 }, 5000)).toBe('state 2');
  expect(step({}, 1400 + 2999)).toBe('');
  expect(step({}, 1)).toBe('timer 3');
  // The others of the show may not have missed it.
  expect(step({}, 53_599)).toBe('');
  // The late play doesn't shift the clock: the next tick is at 180 s, not 60 s after the one that
  // was put off.
  expect(step({}, 1)).toBe('timer 4');
  // Results that stay up take the turn.
  step({ quietUntilMs: Number.MAX_SAFE_INTEGER }, 61_000);
  // The tick at 240 s fell into a quiet without a known end. It is lost, and nothing shows up to
  // 251 s although the quiet is over.
  expect(step({ quietUntilMs: 0 }, 10_000)).toBe('');
});

// The hold comes back as play 2, since it starts again rather than going on. With a hold and a new
// wipe both waiting, the wipe's plate goes first, and letting go of the hold meanwhile doesn't
// shorten it.
test('another overlay takes the plate off at once; afterwards a held one returns, and a new wipe comes first', () => {
  const step = board();
  step({ held: true }, 4000);
  expect(step({ suppressed: true })).toBe('');
  expect(step({ suppressed: false }, 4000)).toBe('hold 2 still');
  step({ suppressed: true });
  expect(step({ suppressed: false, stateFire: 1 })).toBe('state 3');
  expect(step({ held: false }, 6399)).toBe('state 3');
  expect(step({}, 1)).toBe('');
  expect(step({ reduced: true, fire: 1, stateFire: 2 }, 100_000)).toBe('');
});

const video = { url: 'a.mp4', durationMs: 10_000, width: 400, height: 800 };
/**
 * Merged over the defaults, so only the fields that the tests depend on are written out. The
 * rotation starts with "c" and leaves out "b", which can thus only come from the fire target.
 */
const { boardTakeover: section } = mergeSceneConfig(defaultSceneConfig, {
  boardTakeover: {
    presets: [
      { id: 'a', name: 'A' },
      { id: 'b', name: 'B', style: 'video', video },
      { id: 'c', name: 'C', style: 'video', video: { ...video, holdAtMs: 2000 } },
    ],
    rotation: ['c', 'a'],
    fireTarget: 'b',
    stateSponsors: { caution: { on: true, presetId: 'a' }, stageEnd: { on: false, presetId: 'a' } },
  },
});

// The timer walks through the rotation and wraps, so play 2 is "c" again. A manual play takes the
// fire target whatever the tick, and a play for a state takes the id that is passed in. The video
// with `holdAtMs` stands still at that time, the one without it at 5800 ms.
test.each([
  ['timer', 0, 'c', 2000],
  ['timer', 1, 'a', undefined],
  ['timer', 2, 'c', 2000],
  ['manual', 1, 'b', 5800],
  ['state', 1, 'a', undefined],
] as const)('the %s play %i shows %s', (source, ticks, id, plateauMs) => {
  const preset = takeoverPresetFor(section, source, ticks, 'a');
  expect(preset?.id).toBe(id);
  expect(takeoverTimelineFor(preset)?.plateauMs).toBe(plateauMs);
});

// The first page sees the ticks from 60 s to 300 s, the second, opened at 90 s, only the four from
// 120 s on. Comparing the last four shows that the turn follows the clock and not the number of
// plays a page has had. In "c2" the letter is the preset and the number its turn.
test('pages that were opened at different times show the same sponsor, and each sponsor has its turn', () => {
  const pages: TakeoverPlay[][] = [[], []];
  const open = (plays: TakeoverPlay[] = []) =>
    createTakeoverSchedule((play) => play.active && plays.push(play)).update(idle);
  open(pages[0]);
  vi.advanceTimersByTime(90_000);
  open(pages[1]);
  vi.advanceTimersByTime(240_000);
  const shown = pages.map((plays) =>
    plays
      .slice(-4)
      .map(
        (play) => `${takeoverPresetFor(section, 'timer', play.ticks, null)?.id}${sponsorTurn(section, play)}`,
      ),
  );
  expect(shown[0]).toEqual(['c2', 'a2', 'c3', 'a3']);
  expect(shown[1]).toEqual(shown[0]);
});

/**
 * The logo follows from the id, so "a" has "a.png" unless a test overrides it.
 */
const partner = (id: string, fields: Partial<Partner> = {}): Partner => ({
  id,
  name: id,
  logo: `${id}.png`,
  knockout: true,
  ...fields,
});

// "x" has no logo and "gone" has no partner, so three sponsors are left and the fourth play is
// back at the first. A preset that has a single logo of its own and no list gets one sponsor with
// an id made from the preset's.
test('sponsors take turns, the first one first; those without a logo fall out', () => {
  const partners = ['a', 'b', 'c', 'x'].map((id) => partner(id, id === 'x' ? { logo: '' } : {}));
  const sponsors = ['a', 'x', 'b', 'c', 'gone'].map((partnerId) => ({ partnerId, slot: 'plate' as const }));
  const shown = [1, 2, 3, 4].map((plays) =>
    sponsorsOfPlay({ id: 'p', name: 'P', sponsors, rotate: true }, partners, plays).map(
      (one) => one.partnerId,
    ),
  );
  expect(shown).toEqual([['a'], ['b'], ['c'], ['a']]);
  const old = takeoverSponsorsOf({ id: 'p', name: 'P', sponsor: 'inline', sponsorLogo: 'old.png' }, partners);
  expect(old).toMatchObject([{ partnerId: 'legacy:p', logo: 'old.png', slot: 'inline' }]);
});

// The partner's background also replaces the preset's ink, because green might not be readable on
// it: white gets dark ink, black gets white. The accent stays the preset's, as the partner brings
// none. Without a partner the preset's colours pass through and no plate colour is set.
test('a plate takes the colours of its partner, with ink that can be read on them', () => {
  const preset = { accent: '#ff0000', ink: '#00ff00' };
  expect(takeoverColourVars(preset, { background: '#ffffff' })).toEqual({
    vars: { '--bt-plate': '#ffffff', '--bt-accent': '#ff0000', '--bt-ink': '#111111' },
    own: 'bg',
  });
  expect(takeoverColourVars({}, { background: '#000000' }).vars['--bt-ink']).toBe('#ffffff');
  expect(takeoverColourVars(preset, undefined)).toEqual({
    vars: { '--bt-accent': '#ff0000', '--bt-ink': '#00ff00' },
    own: undefined,
  });
});

// The preset's label wins over the session and is trimmed and set in capitals. The missing round
// leaves no double separator, and `drop` has to be in capitals too, as it is compared after the
// change.
test('the event is the preset’s own label, else that of the session, without what was said before', () => {
  const session = { seriesName: 'Coast Cup', roundLabel: null, trackName: 'Tarrowdale' };
  expect(eventLine(' Night race ', true, session)).toBe('NIGHT RACE');
  expect(eventLine(undefined, true, session)).toBe('COAST CUP · TARROWDALE');
  expect(eventLine(undefined, true, session, 'COAST CUP')).toBe('TARROWDALE');
  expect(eventLine(undefined, false, session)).toBe('');
});

// A partner named by id settles the matter: "b" is no echo there, though its own logo is the same
// file as that of "a". A head without an id is compared by picture, so any plate with "a.png"
// echoes it, whichever partner it belongs to.
test('a plate echoes the logo at the tower’s head by its partner or by its picture', () => {
  const partners = [partner('a'), partner('b', { logo: 'a.png' })];
  const byId = { url: 'other.png', partnerId: 'a' };
  const byPicture = { url: 'a.png', partnerId: null };
  const echoes = (partnerId: string, logo: string, head: typeof byId | typeof byPicture) =>
    isEchoOfPylonSponsor({ partnerId, logo }, head, partnerForLogo(head, partners));
  expect(echoes('a', 'a.png', byId)).toBe(true);
  expect(echoes('b', 'other.png', byId)).toBe(false);
  expect(echoes('b', 'a.png', byPicture)).toBe(true);
  expect(echoes('b', 'c.png', byPicture)).toBe(false);
});

// The first case is the plain one, and the others change one thing each. A rehearsal shows the
// sponsor in spite of a green flag and the quiet, since no real race state belongs to it. The last
// one gives null because the section has the sponsor of the stage end switched off.
test('the sponsor of a moment follows its wipe, unless that was cut or the race has moved on', () => {
  const wipe: WipeState = { kind: 'yellow', phase: 'exit' };
  const race = { section, flag: 'caution', cue: null, quiet: false, hidden: false } as const;
  expect(presetAfter(wipe, race)).toBe('a');
  expect(presetAfter({ ...wipe, cut: true }, race)).toBeNull();
  expect(presetAfter({ ...wipe, red: true }, { ...race, flag: 'red' })).toBeNull();
  expect(presetAfter(wipe, { ...race, flag: 'green' })).toBeNull();
  expect(presetAfter({ ...wipe, rehearsal: true }, { ...race, flag: 'green', quiet: true })).toBe('a');
  expect(presetAfter({ kind: 'stage', phase: 'exit' }, { ...race, cue: { kind: 'stage' } })).toBeNull();
});

// At full height the wide video would show 384 of its 1920 px, so 80 % is cut off at the sides.
// The small one has the tower's shape and needs no cut, only twice its size. A width of 0 gives no
// report. Of 30 cars, 10 stand on top and 10 on the page below; the rest add no rows.
test('tells what becomes of a video that is to fill the tower', () => {
  expect(videoFitReport({ w: 1920, h: 1080 }, { w: 384, h: 1080 })).toMatchObject({
    cropAxis: 'x',
    cropPct: 0.8,
  });
  expect(videoFitReport({ w: 192, h: 540 }, { w: 384, h: 1080 })).toMatchObject({
    cropAxis: null,
    upscaled: true,
  });
  expect(videoFitReport({ w: 0, h: 540 }, { w: 384, h: 1080 })).toBeNull();
  expect([8, 15, 30].map((cars) => towerPaneRows(cars, { top: 10, page: 10 }))).toEqual([
    { top: 8, lower: 0 },
    { top: 10, lower: 5 },
    { top: 10, lower: 10 },
  ]);
});
