// Moments of a weekend that one can start at or skip to.
import type { MockWeekend } from './weekend.ts';

export const moments = [
  'practice',
  'qualifying',
  'grid',
  'green',
  'caution',
  'restart',
  'white',
  'finish',
  'cooldown',
] as const;
export type Moment = (typeof moments)[number];

/** The show begins with the end of qualifying. */
const SHOWN_QUALIFYING_SEC = 120;

const tests: Record<Moment, (weekend: MockWeekend) => boolean> = {
  practice: ({ session }) => session.kind === 'practice',
  qualifying: ({ session, time }) =>
    session.kind === 'qualifying' && time >= (session.sec ?? 0) - SHOWN_QUALIFYING_SEC,
  grid: ({ race }) => race?.status().racePhase === 'pre',
  green: ({ race }) => race?.status().racePhase === 'racing',
  caution: ({ race }) => race?.caution != null,
  restart: ({ race }) => race?.isUnderGreen === true && race.status().cautionFlags > 0,
  white: ({ race }) => race?.isLastLap === true && race.isUnderGreen,
  finish: ({ race }) => race?.status().racePhase === 'checkered',
  cooldown: ({ race }) => race?.status().racePhase === 'cooldown',
};

export function isAt(moment: Moment, weekend: MockWeekend): boolean {
  return tests[moment](weekend);
}

/** What the settings say about the start; "race" is the grid, anything unknown the usual moment. */
export function readMoment(text: string): Moment {
  if (text === 'race') return 'grid';
  return moments.find((moment) => moment === text) ?? 'qualifying';
}
