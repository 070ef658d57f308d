/*
 * Lists the form rows for when the laps-led graphic comes up and how long it holds, bound to
 * config.ovalPylon.lapsLedAuto. The hold time and the note take turns, since both ask
 * comesByItself.
 */
import { ovalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { OverlayGlowRows } from '../kit/OverlayGlowRows.tsx';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import './raceCardTexts.ts';

const auto = sectionRows(
  ovalPylon.fields.lapsLedAuto,
  (config) => config.ovalPylon.lapsLedAuto,
  (part, { setOvalPylon }) => setOvalPylon({ lapsLedAuto: part }),
);
/**
 * Zero minutes means no interval. With onCaution off and everyMin 0 the note shows; everyMin 5
 * brings the hold time back in its place.
 */
const comesByItself = ({ ovalPylon: { lapsLedAuto } }: SceneConfig) =>
  lapsLedAuto.onCaution || lapsLedAuto.everyMin > 0;

/** When the driver with the most laps in the lead is shown. */
export const lapsLedRows: readonly FormRow[] = [
  auto.check('onCaution', 'control.ovf.lapsLed.onCaution'),
  auto.stepper('everyMin', 'control.ovf.lapsLed.everyMin', {
    unit: 'min',
    tipKey: 'control.ovf.lapsLed.everyMin.title',
  }),
  auto.stepper('holdSec', 'control.ovf.lapsLed.hold', { unit: 's', show: comesByItself }),
  { kind: 'note', textKey: 'control.ovf.lapsLed.always', show: (config) => !comesByItself(config) },
  { kind: 'own', Content: OverlayGlowRows },
];
