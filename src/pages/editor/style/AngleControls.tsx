/*
 * Draws the controls for turning, slanting, tilting and mirroring an element from a table of rows,
 * plus mirror boxes, a pivot and a key that straightens. Each control reads the style and writes
 * back through `patch`. A value equal to its default is written as undefined, so the style holds
 * only what differs from the usual.
 */
import { styleDefaults } from '#common/document/format/defaults.ts';
import { styleLimits } from '#common/document/format/limits.ts';
import { type StyleSpec, transformOrigins } from '#common/document/format/style.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { RecordRows } from '../../forms/kit/RecordRows.tsx';
import type { RecordRow } from '../../forms/kit/rows.ts';
import { NinePoints } from './NinePoints.tsx';
import type { StyleEdit } from './styleEdit.ts';
import './styleTexts.ts';
import './style.css';

/**
 * A row reads from a style and writes through the `patch` of the edit.
 */
type Row = RecordRow<StyleSpec, StyleEdit['patch']>;

/**
 * Builds the stepper row for one angle, whose limits come as a pair of least and most.
 */
const degrees = (
  key: 'rotate' | 'skewX' | 'skewY' | 'tiltX' | 'tiltY',
  labelKey: string,
  [min, max]: readonly [number, number],
): Row => ({
  kind: 'stepper',
  labelKey,
  min,
  max,
  unit: '°',
  // An angle that isn't set shows as 0.
  get: (style) => style[key] ?? 0,
  // 0 turns into undefined: going from 15 back to 0 clears the field, and `get` shows 0 again.
  set: (value, patch) => patch({ [key]: value || undefined }, key),
});

const flipKeys = {
  flipX: 'control.builder.visual.flipX',
  flipY: 'control.builder.visual.flipY',
} as const;

/**
 * Decides whether the depth slider shows, since perspective changes nothing on an element that
 * lies flat. A tilt of 0 counts like a missing one.
 */
const isTilted = ({ tiltX, tiltY }: StyleSpec) => !!(tiltX || tiltY);

const rows: readonly Row[] = [
  degrees('rotate', 'control.builder.style.rotate', styleLimits.rotate),
  degrees('skewX', 'control.builder.visual.slantX', styleLimits.skew),
  degrees('skewY', 'control.builder.visual.slantY', styleLimits.skew),
  degrees('tiltX', 'control.builder.visual.tiltX', styleLimits.tilt),
  degrees('tiltY', 'control.builder.visual.tiltY', styleLimits.tilt),
  {
    kind: 'slider',
    labelKey: 'control.builder.visual.depth',
    tipKey: 'control.builder.visual.depthHelp',
    step: 50,
    unit: 'px',
    min: styleLimits.perspective[0],
    max: styleLimits.perspective[1],
    show: isTilted,
    // The default steps in only for undefined, so a stored depth is shown as it is.
    get: ({ perspective = styleDefaults.perspective }) => perspective,
    // Sliding back to the default clears the field.
    set: (px, patch) =>
      patch({ perspective: px === styleDefaults.perspective ? undefined : px }, 'perspective'),
  },
];

/** How an element is turned, slanted, tilted and mirrored, and about which of its points. */
export function AngleControls({ edit: { style, patch } }: { edit: StyleEdit }) {
  const t = useTranslate();
  const { rotate, skewX, skewY } = style;
  // Only the five angles count, and the key below clears just these. A mirrored element with no
  // angle is straight, so the key is disabled; depth, mirroring and pivot outlast a straightening.
  const isStraight = !(rotate || skewX || skewY || isTilted(style));
  return (
    <div className="sty-part">
      <div>
        <RecordRows rows={rows} record={style} to={patch} />
        <Line label={t('control.builder.visual.mirror')} size="s">
          {(['flipX', 'flipY'] as const).map((flip) => (
            <Check
              tries
              key={flip}
              checked={style[flip] === true}
              onChange={(on) => patch({ [flip]: on || undefined })}
            >
              {t(flipKeys[flip])}
            </Check>
          ))}
        </Line>
        <Line label={t('control.builder.visual.pivot')} size="s">
          <NinePoints
            value={style.transformOrigin ?? styleDefaults.transformOrigin}
            points={transformOrigins}
            onChange={(origin) =>
              patch({ transformOrigin: origin === styleDefaults.transformOrigin ? undefined : origin })
            }
          />
        </Line>
      </div>
      <Button
        size="s"
        disabled={isStraight}
        onClick={() =>
          patch({
            rotate: undefined,
            skewX: undefined,
            skewY: undefined,
            tiltX: undefined,
            tiltY: undefined,
          })
        }
      >
        {t('control.builder.visual.straighten')}
      </Button>
    </div>
  );
}
