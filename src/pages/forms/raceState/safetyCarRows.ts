/*
 * Builds the form rows of the safety car graphic: a note, a check for mirroring and two durations
 * in seconds. `car` ties the last three to one section of the scene config, so each reads from it
 * and hands its change to the same setter.
 */
import { zebSafetyCar } from '#common/domain/scene/zebSafetyCar.ts';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import './raceStateTexts.ts';

const car = sectionRows(
  zebSafetyCar,
  (config) => config.zebSafetyCar,
  (part, { setZebSafetyCar }) => setZebSafetyCar(part),
);

export const safetyCarRows: readonly FormRow[] = [
  { kind: 'note', textKey: 'control.ovf.zebSc.note' },
  car.check('mirror', 'control.ovf.zebSc.mirror', { tipKey: 'control.ovf.zebSc.mirror.title' }),
  car.stepper('bannerSec', 'control.ovf.zebSc.bannerSec', {
    unit: 's',
    tipKey: 'control.ovf.zebSc.bannerSec.title',
  }),
  car.stepper('greenHoldSec', 'control.ovf.zebSc.greenSec', {
    unit: 's',
    tipKey: 'control.ovf.zebSc.greenSec.title',
  }),
];
