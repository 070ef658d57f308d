import { bool, counter, int, read, section, type ValueOf } from '../section.ts';

/** The pane of stage and race results in the tower. */
export const resultsPane = section({
  stage: bool(true),
  race: bool(false),
  holdSec: int(20, 0, 120),
  rows: int(10, 3, 20),
  teamColorRows: bool(true),
  headshots: bool(false),
  points: bool(true),
  fire: counter(),
});
export type ResultsPane = ValueOf<typeof resultsPane>;

export function normaliseResultsPane(settings: unknown): ResultsPane {
  return read(resultsPane, settings);
}
