import { bool, counter, int, map, oneOf, section, text, type ValueOf } from './section.ts';
import { sourcePick } from './sourcePick.ts';

/** Parts of the board that can be switched off. */
export const RESULT_PARTS = [
  'team',
  'class',
  'division',
  'lap',
  'gap',
  'statCar',
  'statBest',
  'statLaps',
  'footer',
] as const;
export type ResultPart = (typeof RESULT_PARTS)[number];

export const RESULT_HEADINGS = [
  'title',
  'winner',
  'pole',
  'mark',
  'statCar',
  'statBest',
  'statLaps',
] as const;

export const results = section({
  style: oneOf(['classic', 'cards']),
  showTeam: bool(true),
  showTeamDrivers: bool(false),
  showCar: bool(true),
  autoAtFinish: bool(true),
  /** From the end of the race until the board comes up by itself. */
  autoAtFinishHoldMs: int(0, 0, 120_000),
  pageSize: int(10, 3, 10),
  pageSec: int(15, 1, 60),
  manual: bool(false),
  step: counter(),
  /** Every part is on unless it stands here as false. */
  show: map(bool(true), { keys: RESULT_PARTS }),
  /** Blank = the built-in heading. */
  headings: map(text(40), { keys: RESULT_HEADINGS }),
  sourcePick: sourcePick(),
  /** The finished race that the board keeps after the event has moved on. */
  sessionLatch: sourcePick(),
  /** Back to the live session with every write. */
  round: oneOf(['live']),
});
export type Results = ValueOf<typeof results>;
