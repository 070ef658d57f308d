/*
 * Lists the settings rows of the onboard bug, led by the shared rows of the onboard-only rule. The
 * other rows read and write `config.onboardBug`; the two about the camera picture also look at the
 * theme of the overlay.
 */
import { onboardBug } from '#common/domain/scene/onboardBug.ts';
import { isReplaced } from '../kit/isReplaced.ts';
import type { FormRow, OverlayLook } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { onboardOnlyRows } from './onboardOnlyRows.ts';
import '../../core/texts/graphics/graphicsTexts.ts';

const bug = sectionRows(
  onboardBug,
  (config) => config.onboardBug,
  (part, { setOnboardBug }) => setOnboardBug(part),
);
/**
 * Takes the overlay's look rather than the config, so the same scene can show different rows under
 * different themes.
 */
const isZeb = ({ themeId }: OverlayLook) => themeId === 'zeb';
const unused = isReplaced;

export const onboardBugRows: readonly FormRow[] = [
  ...onboardOnlyRows('onboard-bug'),
  bug.text('label', 'control.ovf.obb.label', { placeholderKey: 'overlay.onboardBug.label', unused }),
  bug.check('showNumberArt', 'control.ovf.obb.numberArt', {
    tipKey: 'control.ovf.obb.numberArt.note',
    unused,
  }),
  bug.check('showMake', 'control.ovf.obb.make', { unused }),
  bug.check('showSponsor', 'control.ovf.obb.sponsor', { tipKey: 'control.ovf.obb.sponsor.note', unused }),
  bug.check('showCam', 'control.ovf.obb.cam', {
    tipKey: 'control.ovf.obb.cam.title',
    show: (_, look) => isZeb(look),
    unused,
  }),
  bug.stepper('camSizePct', 'control.ovf.obb.camSize', {
    unit: '%',
    step: 5,
    // The size matters only where the camera can be shown and is switched on, so both must hold.
    show: (config, look) => isZeb(look) && config.onboardBug.showCam,
    unused,
  }),
];
