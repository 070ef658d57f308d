/*
 * Edits a gradient: its kind, its angle, its colour stops and, through GradientMotion, its
 * movement. The gradient belongs to the caller; each control builds a changed copy and hands it
 * up, and the next render shows what came back. Continuous edits carry a mark so that they join
 * into one step, while adding or removing a stop and switching the kind carry none. Only the
 * colours of stops can be tried out before they are chosen.
 */
import type { CSSProperties } from 'react';
import { gradientDefaults } from '#common/document/format/defaults.ts';
import { styleLimits } from '#common/document/format/limits.ts';
import type { GradientFill } from '#common/document/format/style.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { gradientCss } from '../../overlays/custom/look/gradients.ts';
import { useBrandColours } from './brandColours.ts';
import { ColourControl } from './ColourControl.tsx';
import { colourCss } from './colourFace.ts';
import { GradientMotion } from './GradientMotion.tsx';
import './styleTexts.ts';
import './style.css';

interface Props {
  gradient: GradientFill;
  /** Changes with the same mark are one step. */
  onChange: (gradient: GradientFill, mark?: string) => void;
  /**
   * Shows a gradient without setting it; null ends that.
   */
  onTry?: (gradient: GradientFill | null) => void;
}

/**
 * Bounds for the number of stops. At the fewest the remove buttons are disabled, at the most the
 * add button is, and a line of text gives the limit.
 */
const [fewest, most] = styleLimits.gradientStops;

/** Colours that run into each other: which way, and where each of them stands. */
export function GradientEditor({ gradient, onChange, onTry }: Props) {
  const t = useTranslate();
  const brand = useBrandColours();
  // The usual angle is filled in for display alone; it isn't written into the gradient until an
  // angle is committed.
  const { kind, angle = gradientDefaults.angle, stops } = gradient;
  type Stop = (typeof stops)[number];
  // Replaces one stop in a copy and leaves the others as they are. The place in the list stays the
  // same even when the position changes, so the index goes on naming the same stop during an edit.
  const withStop = (index: number, change: Partial<Stop>): GradientFill => ({
    ...gradient,
    stops: stops.map((stop, at) => (at === index ? { ...stop, ...change } : stop)),
  });
  // Drawn as linear at 90 whatever the real kind and angle are, so that the strip shows the stops
  // along one straight line. A radial gradient would otherwise be hard to compare with the
  // percentages below.
  const strip = gradientCss({ ...gradient, kind: 'linear', angle: 90 }, (colour) => colourCss(colour, brand));
  return (
    <div className="sty-part">
      <div className="sty-bar">
        <Segments
          tries
          size="s"
          label={t('control.builder.style.gradientKind')}
          value={kind}
          choices={(['linear', 'radial'] as const).map((value) => ({
            value,
            label: t(`control.builder.style.gradient.${value}`),
          }))}
          onChange={(next) => onChange(withKind(gradient, next))}
        />
        {kind === 'linear' && (
          <NumberField
            plain
            size="s"
            className="sty-number"
            label={t('control.builder.style.angle')}
            value={angle}
            min={0}
            max={360}
            unit="°"
            onCommit={(next) => onChange({ ...gradient, angle: next }, 'angle')}
          />
        )}
      </div>
      <div className="sty-strip" style={{ '--strip': strip } as CSSProperties} />
      {stops.map((stop, index) => {
        // Stops have no id, so the index tells them apart, in the React key as well as in the
        // mark. Labels count from 1: the stop at index 0 has the mark stop0 and is called 1. Its
        // colour and its position share that mark. Positions are stored from 0 to 1 and shown as
        // whole percent, so 0.25 reads 25.
        const name = `${t('control.builder.style.stopColour')} ${index + 1}`;
        return (
          <div key={index} className="sty-bar">
            <ColourControl
              label={name}
              value={stop.color}
              onChange={(color) => onChange(withStop(index, { color }), `stop${index}`)}
              onTry={onTry && ((color) => onTry(color && withStop(index, { color })))}
            />
            <NumberField
              plain
              size="s"
              className="sty-number"
              label={`${t('control.builder.style.stopPos')} ${index + 1}`}
              value={Math.round(stop.at * 100)}
              min={0}
              max={100}
              unit="%"
              onCommit={(percent) => onChange(withStop(index, { at: percent / 100 }), `stop${index}`)}
            />
            <Button
              kind="quiet"
              size="s"
              icon="x"
              label={`${t('control.builder.style.removeStop')} ${index + 1}`}
              disabled={stops.length <= fewest}
              onClick={() => onChange({ ...gradient, stops: stops.filter((_, at) => at !== index) })}
            />
          </div>
        );
      })}
      <Button
        size="s"
        icon="plus"
        disabled={stops.length >= most}
        onClick={() => onChange({ ...gradient, stops: [...stops, { at: 1, color: { token: 'accent2' } }] })}
      >
        {t('control.builder.style.addStop')}
      </Button>
      {stops.length >= most && <p>{t('control.builder.style.stopCap', { max: most })}</p>}
      <GradientMotion gradient={gradient} onChange={onChange} />
    </div>
  );
}

/** A round one can't turn. */
function withKind({ animate, ...gradient }: GradientFill, kind: GradientFill['kind']): GradientFill {
  // Has no animate at this point, since the parameters take it out. It is put back if the new kind
  // is linear or the motion isn't rotate. A turning linear gradient made radial therefore loses
  // its motion, and going back to linear doesn't return it.
  const still = { ...gradient, kind };
  return animate && (kind === 'linear' || animate.kind !== 'rotate') ? { ...still, animate } : still;
}
