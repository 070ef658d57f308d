/*
 * Builds the form rows of the free pass graphic: two texts with an overlay wording as placeholder,
 * and a note. Both texts read and write the same section of the scene config through `pass`, and
 * `isReplaced` decides for which looks they count as unused.
 */
import { freePass } from '#common/domain/scene/freePass.ts';
import { isReplaced } from '../kit/isReplaced.ts';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import '../../core/texts/graphics/graphicsTexts.ts';
import './raceStateTexts.ts';

const pass = sectionRows(
  freePass,
  (config) => config.freePass,
  (part, { setFreePass }) => setFreePass(part),
);

export const freePassRows: readonly FormRow[] = [
  pass.text('label', 'control.ovf.freePass.label', {
    placeholderKey: 'overlay.freePass.title',
    unused: isReplaced,
  }),
  pass.text('waveLabel', 'control.ovf.freePass.waveLabel', {
    placeholderKey: 'overlay.freePass.waveAround',
    unused: isReplaced,
  }),
  { kind: 'note', textKey: 'control.ovf.freePass.note' },
];
