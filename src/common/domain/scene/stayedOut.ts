import { bool, int, oneOf, section, text, type ValueOf } from './section.ts';

/** The board of cars that stayed out during a pit cycle. */
export const stayedOut = section({
  content: oneOf(['names', 'stops']),
  stopsMetric: oneOf(['laneDelta', 'laneTime', 'boxTime']),
  greenOnly: bool(false),
  title: text(32),
  maxRows: int(8, 3, 20),
});
export type StayedOut = ValueOf<typeof stayedOut>;
