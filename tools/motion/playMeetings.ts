// Shows side by side, each of which plays one meeting after the other.
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import type { Browser } from 'playwright-core';
import type { RunningSystem } from '../../tests/lib/startSystem.ts';
import { openCamera } from './contactSheet.ts';
import type { MeetingFault } from './meetingFaults.ts';
import { meetingOf } from './meetings.ts';
import { playMeeting, type Stage } from './playMeeting.ts';
import { stillClock } from './stillClock.ts';
import { switchesOf } from './switches.ts';

/**
 * Starts several shows, each with its own system and page, and lets them work through one shared
 * list of seeds. Each seed gives a meeting, which is played once and, if it had faults or is to be
 * filmed, a second time with pictures. Only faults whose kind turned up both times are printed and
 * counted. A show publishes its graphics before its first meeting, since the meetings are made
 * with their keys.
 */
interface Options {
  readonly first: number;
  readonly count: number;
  readonly shows: number;
  readonly themes: readonly string[] | undefined;
  readonly graphics: readonly string[] | undefined;
  readonly out: string;
  /** Pictures of each, from its beginning to its end. */
  readonly isFilmed: boolean;
}

/** The page loads what it may be asked for. */
const PREPARED_MS = 8000;
const PAGE_MS = 120_000;
const own = ['own', 'boldLowerThird', 'focusedStrap'];

/** Answers how many faults there were. */
export async function playMeetings(
  browser: Browser,
  startShow: (index: number) => Promise<RunningSystem>,
  { first: firstSeed, count, shows, themes, graphics, out, isFilmed }: Options,
): Promise<number> {
  const seeds = Array.from({ length: count }, (_, index) => firstSeed + index);
  let found = 0;
  // The first one builds the pages for all.
  let lastStart: Promise<unknown> = Promise.resolve();
  // Each start waits for the one before it, so if one fails, the later ones fail too without being
  // tried. Once started, the shows run side by side.
  const play = async (index: number) => {
    const start = lastStart.then(() => startShow(index));
    lastStart = start;
    const system = await start;
    try {
      const stage = await openStage(browser, system);
      const keys: string[] = [];
      for (const id of own) keys.push(await stage.switches.publish(id));
      await sleep(PREPARED_MS);
      await stage.switches.race({ still: true });
      // Taking a seed has no await in it, so no two shows get the same one, and a quick show
      // simply plays more of them.
      for (let seed = seeds.shift(); seed !== undefined; seed = seeds.shift()) {
        const meeting = meetingOf(seed, stage.switches, { themes, graphics, own: keys });
        const first = await playMeeting(stage, meeting);
        // Once more with pictures. What doesn't show again was the machine's.
        const again =
          first.length > 0 || isFilmed
            ? await playMeeting(stage, meeting, {
                file: join(out, `${seed}`),
                faults: first,
                isWhole: isFilmed,
              })
            : [];
        const faults = again.filter((one) => first.some((other) => kindOf(other) === kindOf(one)));
        found += faults.length;
        console.log([seed, meeting.name].join('\t'));
        for (const { overlay, what, part, at, detail } of faults) {
          console.log(['', overlay, what, part, detail, `at ${at}`].join('\t'));
        }
      }
    } finally {
      // Also when a meeting throws, so that no system is left running.
      await system.stop();
    }
  };
  await Promise.all(Array.from({ length: shows }, (_, index) => play(index)));
  return found;
}

/**
 * Time, part and detail are left out, because they may differ between two plays of the same fault.
 */
const kindOf = ({ what, overlay }: MeetingFault) => `${what} ${overlay}`;

async function openStage(browser: Browser, system: RunningSystem): Promise<Stage> {
  const page = await browser.newPage({ viewport: { width: 1920, height: 1080 } });
  page.setDefaultTimeout(PAGE_MS);
  // Has to come before the page is opened: its init script only reaches documents loaded
  // afterwards.
  const clock = await stillClock(page);
  page.on('pageerror', (error) => console.error(error.stack));
  const switches = await switchesOf(system);
  await page.goto(`${system.url}#/program`);
  return { page, clock, switches, photograph: await openCamera(page) };
}
