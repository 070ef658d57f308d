/*
 * Draws the controls for one look of a rule and turns each edit into a whole new rule for the
 * caller. LookLine picks the controls by the kind of look: a colour control, something small that
 * fits into the line, or extra lines below it. Nothing is stored here, as values are read from
 * rule.style and come back through props after a change. Colours can also be tried through onTry
 * before they are committed.
 */
import type { ReactNode } from 'react';
import type { ElementState } from '#common/document/format/elements.ts';
import { styleLimits } from '#common/document/format/limits.ts';
import { fillOf } from '#common/document/format/paints.ts';
import { blendModes, type ColourValue, type StyleSpec } from '#common/document/format/style.ts';
import type { Patch } from '#common/lib/patched.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { ColourControl } from '../../style/ColourControl.tsx';
import { fillPatch } from '../../style/colourValue.ts';
import {
  adjustPresetIds,
  adjustPresetOf,
  adjustPresets,
  blurLimits,
  type ColourLook,
  gradientWith,
  isColourLook,
  lookColour,
  lookDefaults,
  patchRule,
  type RuleLook,
  setLookColour,
  setRuleBlur,
} from './ruleLooks.ts';

interface Props {
  look: RuleLook;
  rule: ElementState;
  onChange: (rule: ElementState) => boolean;
  /**
   * A rule is shown without being stored; null ends that.
   */
  onTry: (rule: ElementState | null) => void;
  onRemove: () => void;
}

/** One look of a rule, with all that it has to set. */
export function LookLine(props: Props) {
  const { look, rule, onRemove } = props;
  const t = useTranslate();
  const label = t(`control.studio.rules.look.${look}`);
  return (
    <>
      <Line label={label} size="s">
        <span className="rul-look">
          {isColourLook(look) ? <Colour {...props} look={look} /> : <Own {...props} />}
        </span>
        <Button
          kind="quiet"
          size="s"
          icon="x"
          label={t('control.studio.rules.removeLook', { look: label })}
          onClick={onRemove}
        />
      </Line>
      {(look === 'glow' || look === 'shadow') && (
        <Amount
          label={t('control.studio.rules.blur')}
          value={(look === 'glow' ? rule.style?.glow?.blur : rule.style?.boxShadow?.[0]?.blur) ?? 0}
          range={[0, blurLimits[look]]}
          unit="px"
          onCommit={(blur) => props.onChange(setRuleBlur(rule, look, blur))}
        />
      )}
      {look === 'gradient' && <Gradient {...props} />}
      {look === 'tilt' && <Tilt {...props} />}
    </>
  );
}

/**
 * Trying and committing build the rule in the same way, so what is shown is what gets stored. A
 * null from onTry skips the building and is passed on, which ends the trial.
 */
function Colour({ look, rule, onChange, onTry }: Props & { look: ColourLook }) {
  return (
    <ColourControl
      value={lookColour(rule, look)}
      onChange={(colour) => onChange(setLookColour(rule, look, colour))}
      onTry={(colour) => onTry(colour && setLookColour(rule, look, colour))}
    />
  );
}

/** What fits into the line of the look itself. */
function Own({ look, rule, onChange }: Props): ReactNode {
  const t = useTranslate();
  // A rule may have no style yet; the empty object lets each case below fall back to its own
  // default.
  const style: StyleSpec = rule.style ?? {};
  // Each case hands over just the style fields it owns, and patchRule makes the next rule out of
  // them.
  const patch = (change: Patch<StyleSpec>) => onChange(patchRule(rule, change));
  switch (look) {
    // Opacity is stored as a fraction and edited in percent: 0.35 shows as 35, and committing 35
    // stores 0.35. The rounding is needed because a product such as 0.29 * 100 lands just below
    // 29.
    case 'dim':
      return (
        <NumberField
          label={t('control.studio.rules.dimLevel')}
          value={Math.round((style.opacity ?? lookDefaults.dim) * 100)}
          min={5}
          max={100}
          step={5}
          unit="%"
          onCommit={(percent) => patch({ opacity: percent / 100 })}
        />
      );
    case 'angle':
      return (
        <NumberField
          label={t('control.studio.rules.angleDeg')}
          value={style.rotate ?? 0}
          min={styleLimits.rotate[0]}
          max={styleLimits.rotate[1]}
          unit="°"
          onCommit={(rotate) => patch({ rotate })}
        />
      );
    // The two sides are separate flags, so both can be ticked at once. Unticking commits false,
    // and a missing flag shows as unticked too.
    case 'mirror':
      return (['flipX', 'flipY'] as const).map((side) => (
        <Check key={side} checked={style[side] === true} onChange={(isOn) => patch({ [side]: isOn })}>
          {t(`control.studio.rules.side.${side}`)}
        </Check>
      ));
    // A rule without a blend mode shows as normal. Choosing normal commits that word rather than
    // undefined.
    case 'blend':
      return (
        <Select
          value={style.blendMode ?? 'normal'}
          options={blendModes.map((mode) => ({
            value: mode,
            label: t(`control.builder.visual.blend.${mode}`),
          }))}
          onChange={(blendMode) => patch({ blendMode })}
        />
      );
    // Filters that match none of the presets show as custom. That entry is listed only in this
    // case and choosing it commits nothing, because it has no filters of its own to apply. Once a
    // preset is chosen, the entry is gone from the menu.
    case 'colourAdjust': {
      const preset = adjustPresetOf(style);
      return (
        <Select
          value={preset ?? 'custom'}
          options={[...(preset ? [] : (['custom'] as const)), ...adjustPresetIds].map((id) => ({
            value: id,
            label: t(`control.studio.rules.adjust.${id}`),
          }))}
          onChange={(id) => id !== 'custom' && patch({ filters: adjustPresets[id] })}
        />
      );
    }
    // A look without a case here leaves the line with its label and remove button; LookLine may
    // still add lines below.
    default:
      return null;
  }
}

/**
 * Edits the two ends and, for a linear fill, the angle. Whether the angle is offered depends on
 * the fill stored in the rule, not on the gradient that gradientWith returns.
 */
function Gradient({ rule, onChange, onTry }: Props) {
  const t = useTranslate();
  const style = rule.style ?? {};
  // The empty change just reads the gradient. The same helper builds the next one when it gets an
  // end or an angle, so reading and writing start from the same values.
  const gradient = gradientWith(style, {});
  // Builds the next rule with one end recoloured; committing and trying both use it.
  const withEnd = (end: 'from' | 'to', colour: ColourValue) =>
    patchRule(rule, fillPatch(gradientWith(style, { [end]: colour })));
  // The ends are the first and the last stop. With three stops the middle one has no control here,
  // and an empty list gives undefined for both.
  const ends = { from: gradient.stops[0]?.color, to: gradient.stops.at(-1)?.color };
  return (
    <>
      {(['from', 'to'] as const).map((end) => (
        <Line
          key={end}
          label={t(end === 'from' ? 'control.studio.rules.gradientFrom' : 'control.studio.rules.gradientTo')}
          size="s"
        >
          <ColourControl
            value={ends[end]}
            onChange={(colour) => onChange(withEnd(end, colour))}
            onTry={(colour) => onTry(colour && withEnd(end, colour))}
          />
        </Line>
      ))}
      {fillOf(style)?.kind === 'linear' && (
        <Amount
          label={t('control.studio.rules.gradientAngle')}
          value={gradient.angle ?? 0}
          range={[0, 359]}
          unit="°"
          onCommit={(angle) => onChange(patchRule(rule, fillPatch(gradientWith(style, { angle }))))}
        />
      )}
    </>
  );
}

/**
 * Each axis commits its own style field through the computed key, so changing one hands over
 * nothing for the other. A missing angle shows as 0.
 */
function Tilt({ rule, onChange }: Props) {
  const t = useTranslate();
  return (['tiltX', 'tiltY'] as const).map((axis) => (
    <Amount
      key={axis}
      label={t(`control.studio.rules.axis.${axis}`)}
      value={rule.style?.[axis] ?? 0}
      range={styleLimits.tilt}
      unit="°"
      onCommit={(angle) => onChange(patchRule(rule, { [axis]: angle }))}
    />
  ));
}

interface AmountProps {
  label: string;
  value: number;
  /**
   * Smallest and largest value, in this order; they become min and max of the number field.
   */
  range: readonly [number, number];
  unit: string;
  /**
   * The result tells whether the change was accepted.
   */
  onCommit: (value: number) => boolean;
}

function Amount({ label, value, range: [min, max], unit, onCommit }: AmountProps) {
  return (
    <Line label={label} size="s">
      <NumberField value={value} min={min} max={max} unit={unit} onCommit={onCommit} />
    </Line>
  );
}
