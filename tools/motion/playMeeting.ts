// Plays what a meeting has drawn, and looks at each frame of it.
import { setTimeout as sleep } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import type { Rect } from '#common/lib/rects.ts';
import { contactSheet, type openCamera } from './contactSheet.ts';
import { type MeetingFault, meetingFaults } from './meetingFaults.ts';
import type { Happening, Meeting } from './meetings.ts';
import { recordMotion } from './recordMotion.ts';
import type { stillClock } from './stillClock.ts';
import type { Switches } from './switches.ts';

export interface Stage {
  readonly page: Page;
  readonly switches: Switches;
  readonly clock: Awaited<ReturnType<typeof stillClock>>;
  readonly photograph: Awaited<ReturnType<typeof openCamera>>;
}

const FRAME_MS = 40;
const SETTLED_MS = 1500;
/** What is said comes to the page. */
const HEARD_MS = 120;
const AFTERWARDS_MS = 2400;
const LEAVING_MS = 1000;
/** Frames from one picture to the next. */
const PICTURE = 3;
/** Of each fault. */
const BEFORE_MS = 300;
const MOST_PICTURES = 12;

/** `file`: where pictures of faults go. They take as long as all the rest. */
export async function playMeeting(
  { page, switches, clock, photograph }: Stage,
  { theme, scene, standing, armed, happenings }: Meeting,
  file: string | null,
): Promise<readonly MeetingFault[]> {
  await switches.calmRace();
  await switches.theme(theme);
  await switches.configure({ ...scene });
  await switches.arm(armed);
  for (const key of standing) await switches.put(key, true);
  await sleep(SETTLED_MS);
  await clock.stop();
  await page.evaluate(recordMotion, '.ovl-anim');
  const pictures: { at: number; picture: Buffer }[] = [];
  let now = 0;
  const run = async (ms: number) => {
    const step = file ? PICTURE : Number.POSITIVE_INFINITY;
    for (let left = Math.round(ms / FRAME_MS); left > 0; ) {
      const frames = Math.min(left, step);
      await clock.playFrames(frames, FRAME_MS, now);
      now += frames * FRAME_MS;
      left -= frames;
      if (file) pictures.push({ at: now, picture: await photograph() });
    }
  };
  const leave: Happening = { name: 'all leave', after: AFTERWARDS_MS, act: switches.leaveAll };
  for (const { after, act } of [...happenings, leave]) {
    await run(after);
    await act();
    await sleep(HEARD_MS);
  }
  await run(LEAVING_MS);
  const recording = await page.evaluate(() => globalThis.recording);
  await clock.goOn();
  const faults = recording ? meetingFaults(recording) : [];
  for (const [index, { at, overlay, area }] of file ? faults.entries() : []) {
    const shown = pictures.filter((one) => one.at >= at - BEFORE_MS).slice(0, MOST_PICTURES);
    if (shown.length === 0) continue;
    await contactSheet(
      shown.map(({ picture }) => picture),
      around(area),
      `${file}-${index}-${overlay.replace(/\W+/g, '-')}.png`,
    );
  }
  return faults;
}

/** With enough round it to know where one looks. */
function around({ x, y, w, h }: Rect): Rect {
  const [width, height] = [Math.min(1920, Math.max(800, w + 160)), Math.min(1080, Math.max(450, h + 120))];
  const within = (from: number, most: number) => Math.max(0, Math.min(most, from));
  return {
    x: within(x + w / 2 - width / 2, 1920 - width),
    y: within(y + h / 2 - height / 2, 1080 - height),
    ...{ w: width, h: height },
  };
}
