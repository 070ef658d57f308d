/*
 * Offers a choice of shapes, and a slider for the corners when the shape is rounded. It holds no
 * state: the current entry is derived from `shape` and `picture`, and each choice is reported to
 * the caller. Picking the picture entry calls `picture.choose` instead of `onChange`, as the
 * caller has to find out which picture is meant.
 */
import type { MaskShape } from '#common/document/format/elements.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { EffectSlider } from '../../style/EffectSlider.tsx';
import '../appearanceTexts.ts';

/** Of the shorter side, percent. */
const usualRadius = 15;
/**
 * Also the order of the entries in the select.
 */
const shapes = ['none', 'circle', 'ellipse', 'rounded'] as const;
type ShapeName = (typeof shapes)[number];

/**
 * Choosing `rounded` starts with a radius of 15; `none` becomes undefined, which is how the
 * absence of a shape is passed on.
 */
const shapeNamed = (name: ShapeName): MaskShape | undefined => {
  if (name === 'none') return undefined;
  return name === 'rounded' ? { kind: name, radiusPct: usualRadius } : { kind: name };
};

interface Props {
  label: string;
  shape: MaskShape | undefined;
  /** Changes with the same mark are one step. */
  onChange: (shape: MaskShape | undefined, mark?: string) => void;
  /** A picture can give the shape, too. */
  picture?: { readonly isChosen: boolean; readonly choose: () => void };
}

/** The shape in which something is cut out. */
export function ShapeChoice({ label, shape, onChange, picture }: Props) {
  const t = useTranslate();
  // Undefined when the shape has a kind that the list doesn't offer; the select then shows
  // `custom`.
  const known: ShapeName | undefined = shape ? shapes.find((name) => name === shape.kind) : 'none';
  const now = picture?.isChosen ? 'picture' : (known ?? 'custom');
  // `custom` is listed only while it is the current value, and disabled, so such a shape can be
  // shown and replaced but not chosen.
  const names = [...shapes, ...(picture ? ['picture' as const] : []), ...(now === 'custom' ? [now] : [])];
  return (
    <>
      <Line label={label} size="s">
        <Select
          value={now}
          options={names.map((value) => ({
            value,
            label: t(`control.studio.media.shape.${value}`),
            disabled: value === 'custom',
          }))}
          onChange={(name) => {
            // The name is looked up in `shapes` to narrow its type; anything not found there would
            // count as `none`.
            if (name === 'picture') picture?.choose();
            else onChange(shapeNamed(shapes.find((one) => one === name) ?? 'none'));
          }}
        />
      </Line>
      {shape?.kind === 'rounded' && (
        <EffectSlider
          label={t('control.studio.media.cornerRadius')}
          value={shape.radiusPct}
          min={0}
          max={50}
          step={1}
          unit="%"
          onCommit={(radiusPct) => onChange({ kind: 'rounded', radiusPct }, 'radiusPct')}
        />
      )}
    </>
  );
}
