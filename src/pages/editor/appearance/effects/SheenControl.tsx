/*
 * Shows a switch for the sheen of an element and, while there is one, its colour and a list of
 * rows. The present sheen is read from the style and goes back through patch: switching on puts in
 * a usual sheen, switching off puts in undefined. Each row hands over a small change with just its
 * own field, and patched lays that over the present sheen before it is written. Elements whose
 * type is not in the list at the top get no control at all.
 */
import { sheenDefaults } from '#common/document/format/defaults.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { styleLimits } from '#common/document/format/limits.ts';
import type { SheenSpec } from '#common/document/format/style.ts';
import { type Patch, patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { RecordRows } from '../../../forms/kit/RecordRows.tsx';
import type { RecordRow } from '../../../forms/kit/rows.ts';
import type { StyleEdit } from '../../style/styleEdit.ts';
import { EffectColour } from './EffectColour.tsx';
import { EffectToggle } from './EffectToggle.tsx';
import '../appearanceTexts.ts';

/** Over these a light can run. */
const shining: readonly GraphicElement['type'][] = [
  'text',
  'dataText',
  'panel',
  'stack',
  'image',
  'icon',
  'vector',
];
const canShine = (type: GraphicElement['type']): boolean => shining.includes(type);

/**
 * Angle and width are left out on purpose: the rows then show them from sheenDefaults.
 */
const usualSheen: SheenSpec = { color: { raw: '#ffffff', alpha: 0.35 }, periodMs: sheenDefaults.periodMs };

/**
 * What the rows read. hasLetters is about the element and serves the show test below; a Change
 * takes a patch of SheenSpec, so it is no part of what gets written.
 */
interface Edited extends SheenSpec {
  readonly hasLetters: boolean;
}
type Change = (change: Patch<SheenSpec>, mark?: string) => void;

const seconds = (
  key: 'periodMs' | 'delayMs',
  labelKey: string,
  [min, max]: readonly [number, number],
): RecordRow<Edited, Change> => ({
  kind: 'slider',
  labelKey,
  min: min / 1000,
  max: max / 1000,
  step: 0.5,
  unit: 's',
  // The style holds milliseconds and the slider shows seconds: 2500 is shown as 2.5, and a missing
  // value as 0.
  get: (sheen) => (sheen[key] ?? 0) / 1000,
  set: (sec, change) => {
    // Rounding gives whole milliseconds again, so 1.5 becomes 1500. A delay of 0 is passed on as
    // undefined, which get reads as 0 too; a period is always passed on as a number.
    const ms = Math.round(sec * 1000);
    change({ [key]: ms === 0 && key === 'delayMs' ? undefined : ms }, key);
  },
});

const amount = (
  key: 'angle' | 'width',
  labelKey: string,
  unit: string,
  [min, max]: readonly [number, number],
): RecordRow<Edited, Change> => ({
  kind: 'stepper',
  labelKey,
  min,
  max,
  unit,
  // Reading and writing must use the same default. A value equal to it is passed on as undefined,
  // and this fallback then shows the same number again.
  get: (sheen) => sheen[key] ?? sheenDefaults[key],
  set: (value, change) => change({ [key]: value === sheenDefaults[key] ? undefined : value }, key),
});

const rows: readonly RecordRow<Edited, Change>[] = [
  {
    kind: 'check',
    labelKey: 'control.builder.visual.sheen.letters',
    tipKey: 'control.builder.visual.sheen.lettersHelp',
    show: ({ hasLetters }) => hasLetters,
    get: ({ lettersOnly }) => lettersOnly === true,
    // Off is passed on as undefined and not as false; get compares with true, so a missing field
    // reads as off.
    set: (on, change) => change({ lettersOnly: on || undefined }),
  },
  amount('angle', 'control.builder.visual.sheen.angle', '°', styleLimits.sheenAngle),
  amount('width', 'control.builder.visual.sheen.width', '%', styleLimits.sheenWidth),
  seconds('periodMs', 'control.builder.visual.sheen.every', styleLimits.sheenMs),
  seconds('delayMs', 'control.builder.visual.sheen.delay', styleLimits.sheenDelayMs),
];

interface Props {
  edit: StyleEdit;
  type: GraphicElement['type'];
}

/** A light that runs over the element again and again. */
export function SheenControl({ edit: { style, patch, tryOut }, type }: Props) {
  const t = useTranslate();
  const { sheen } = style;
  if (!canShine(type)) return null;
  return (
    <>
      <EffectToggle
        labelKey="control.builder.visual.sheen"
        tipKey="control.builder.visual.sheen.help"
        on={sheen !== undefined}
        onChange={(on) => patch({ sheen: on ? usualSheen : undefined })}
      />
      {sheen && (
        <>
          <EffectColour
            label={t('control.builder.visual.sheen.colour')}
            value={sheen.color}
            onChange={(color) => patch({ sheen: { ...sheen, color } }, 'sheenColour')}
            onTry={tryOut && ((color) => tryOut(color && { sheen: { ...sheen, color } }))}
          />
          <RecordRows
            rows={rows}
            record={{ ...sheen, hasLetters: type === 'text' || type === 'dataText' }}
            to={(change, mark) => patch({ sheen: patched(sheen, change) }, mark && `sheen.${mark}`)}
          />
        </>
      )}
    </>
  );
}
