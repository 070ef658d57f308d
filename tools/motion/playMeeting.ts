// Plays what a meeting has drawn, and looks at each frame of it.
import { setTimeout as sleep } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import type { Rect } from '#common/lib/rects.ts';
import { contactSheet, type openCamera } from './contactSheet.ts';
import { type MeetingFault, meetingFaults } from './meetingFaults.ts';
import type { Meeting } from './meetings.ts';
import { recordMotion } from './recordMotion.ts';
import { squareCorners } from './squareCorners.ts';
import type { stillClock } from './stillClock.ts';
import type { Switches } from './switches.ts';

/**
 * Sets up one meeting, holds the page's time, steps through the happenings frame by frame and
 * turns the recording into faults. Setup runs in real time until the page has settled; from then
 * on the page moves in frames of 60 ms, with short real waits in between for messages to arrive.
 * Corners are measured while everything still stands, before all of it is told to leave. With a
 * film given, the same steps also take pictures, which end up in contact sheets.
 */
export interface Stage {
  readonly page: Page;
  readonly switches: Switches;
  readonly clock: Awaited<ReturnType<typeof stillClock>>;
  readonly photograph: Awaited<ReturnType<typeof openCamera>>;
}

interface Film {
  readonly file: string;
  /** Around these, if it isn't whole. */
  readonly faults: readonly MeetingFault[];
  readonly isWhole: boolean;
}

const FRAME_MS = 60;
/** Nothing new has come for so long. */
const SETTLED_MS = 1000;
const LATEST_SETTLED_MS = 12_000;
/** What is said comes to the page. */
const HEARD_MS = 120;
const AFTERWARDS_MS = 2100;
const LEAVING_MS = 900;
/** Frames from one picture to the next. */
const PICTURE = 2;
/** Of each fault. */
const BEFORE_MS = 300;
/**
 * Around a fault at 1200, pictures are taken while the time is above 700 and below 2700.
 */
const FILMED_MS = { before: 500, after: 1500 };
const MOST_PICTURES = 12;

/** `film`: pictures of what was seen the first time. They take longer than all the rest. */
export async function playMeeting(
  { page, switches, clock, photograph }: Stage,
  { theme, scene, standing, armed, happenings }: Meeting,
  film?: Film,
): Promise<readonly MeetingFault[]> {
  await switches.calmRace();
  await switches.theme(theme);
  await switches.configure({ ...scene });
  await switches.arm(armed);
  for (const key of standing) await switches.put(key, true);
  await settled(page);
  // Only after settling, which needs the page's animations to run freely. The recorder comes next
  // because each frame played calls the look function that it installs.
  await clock.stop();
  await page.evaluate(recordMotion, '.ovl-anim');
  const pictures: { at: number; picture: Buffer }[] = [];
  let now = 0;
  const run = async (ms: number) => {
    const isFilmed = () =>
      film?.isWhole ||
      film?.faults.some(({ at }) => now > at - FILMED_MS.before && now < at + FILMED_MS.after);
    // Time passes in whole frames: a wait of 100 ms becomes 2 frames, so 120 ms. The times of
    // faults and pictures are therefore multiples of 60.
    for (let left = Math.round(ms / FRAME_MS); left > 0; ) {
      // With a film the steps are at most 2 frames long, to leave room for a picture every 120 ms;
      // the frames themselves stay the same.
      const frames = film ? Math.min(left, PICTURE) : left;
      await clock.playFrames(frames, FRAME_MS, now);
      now += frames * FRAME_MS;
      left -= frames;
      if (isFilmed()) pictures.push({ at: now, picture: await photograph() });
    }
  };
  for (const { after, act } of happenings) {
    await run(after);
    await act();
    // Real time, in which the count of played time stands still.
    await sleep(HEARD_MS);
  }
  await run(AFTERWARDS_MS);
  const corners = await page.evaluate(squareCorners);
  const stoodAt = now;
  await switches.leaveAll();
  await sleep(HEARD_MS);
  await run(LEAVING_MS);
  const recording = await page.evaluate(() => globalThis.recording);
  await clock.goOn();
  const faults = [
    ...(recording ? meetingFaults(recording, stoodAt) : []),
    ...corners.map((one) => ({ ...one, what: 'has a square corner', detail: '', at: stoodAt })),
  ];
  if (film?.isWhole)
    await contactSheet(
      pictures.map(({ picture }) => picture),
      { x: 0, y: 0, w: 1920, h: 1080 },
      `${film.file}-film.png`,
    );
  // The sheets show the faults of this run, not those handed in with the film. The index in the
  // file name keeps two faults of one overlay apart.
  for (const [index, { at, overlay, area }] of film ? faults.entries() : []) {
    const shown = pictures.filter((one) => one.at >= at - BEFORE_MS).slice(0, MOST_PICTURES);
    if (shown.length === 0) continue;
    await contactSheet(
      shown.map(({ picture }) => picture),
      around(area),
      `${film?.file}-${index}-${overlay.replace(/\W+/g, '-')}.png`,
    );
  }
  return faults;
}

/** Once all that is switched on stands. */
async function settled(page: Page): Promise<void> {
  const latest = Date.now() + LATEST_SETTLED_MS;
  let before = 0;
  // Each change in the number of elements and animations starts the second of quiet anew; the
  // latest time ends the wait even if the page never rests.
  for (let since = Date.now(); Date.now() < Math.min(since + SETTLED_MS, latest); await sleep(200)) {
    const now = await page.evaluate(
      () => document.querySelectorAll('.ovl-anim *').length + document.getAnimations().length,
    );
    if (now !== before) since = Date.now();
    before = now;
  }
}

/** With enough round it to know where one looks. */
function around({ x, y, w, h }: Rect): Rect {
  // An area of 200 by 50 at 1800, 1000 grows to 800 by 450. Centred it would start at 1500, 775
  // and leave the stage, so it is pushed back to 1120, 630.
  const [width, height] = [Math.min(1920, Math.max(800, w + 160)), Math.min(1080, Math.max(450, h + 120))];
  const within = (from: number, most: number) => Math.max(0, Math.min(most, from));
  return {
    x: within(x + w / 2 - width / 2, 1920 - width),
    y: within(y + h / 2 - height / 2, 1080 - height),
    ...{ w: width, h: height },
  };
}
