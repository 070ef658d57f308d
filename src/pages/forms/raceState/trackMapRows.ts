/*
 * Builds the form rows for the look of the track map: the size of the followed car's name, then
 * colour, opacity and thickness of the outline, and a note. The steppers are bound to the config
 * section through `map`; the colour row reads and writes that section directly.
 */
import { trackMap } from '#common/domain/scene/trackMap.ts';
import { isReplaced } from '../kit/isReplaced.ts';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import './raceStateTexts.ts';

const map = sectionRows(
  trackMap,
  (config) => config.trackMap,
  (part, { setTrackMap }) => setTrackMap(part),
);
const unused = isReplaced;

/** All but its direction and the followed car's name, which are quick settings. */
export const trackMapRows: readonly FormRow[] = [
  map.stepper('focusNameScale', 'control.ovf.tm.nameSize', {
    as: 'percent',
    step: 10,
    // The size means nothing while the name is switched off, so the row goes with it.
    show: (config) => config.trackMap.showFocusName,
    unused,
  }),
  {
    kind: 'colour',
    labelKey: 'control.ovf.tm.outlineColour',
    get: (config) => config.trackMap.color,
    set: (color, { setTrackMap }) => setTrackMap({ color }),
    unused,
  },
  map.stepper('opacity', 'control.ovf.tm.outlineOpacity', { as: 'percent', step: 5, unused }),
  map.stepper('thickness', 'control.ovf.tm.outlineThickness', {
    as: 'percent',
    step: 10,
    unused,
  }),
  { kind: 'note', textKey: 'control.ovf.tm.note' },
];
