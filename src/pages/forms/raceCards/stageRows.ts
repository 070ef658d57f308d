/*
 * Offers the stage mode and, below it, a field for the laps when it is manual or a note when it is
 * auto.
 */
import type { FormRow } from '../kit/rows.ts';
import { pylon } from '../kit/sharedSections.ts';
import './raceCardTexts.ts';

/** Where the stages of the race end. */
export const stageRows: readonly FormRow[] = [
  pylon.select('stageMode', 'control.stages.mode', 'control.stages.mode.'),
  {
    kind: 'text',
    labelKey: 'control.stages.laps',
    placeholderKey: 'control.stages.laps.ph',
    max: 120,
    get: (config) => config.ovalPylon.stageLaps.join(', '),
    // Takes each run of digits and ignores the rest: "60 / 120, 200" becomes 60, 120, 200. Text
    // without digits gives an empty list. Order and duplicates stay as typed.
    set: (typed, { setOvalPylon }) => setOvalPylon({ stageLaps: (typed.match(/\d+/g) ?? []).map(Number) }),
    show: (config) => config.ovalPylon.stageMode === 'manual',
  },
  {
    kind: 'note',
    textKey: 'control.stages.auto.note',
    show: (config) => config.ovalPylon.stageMode === 'auto',
  },
];
