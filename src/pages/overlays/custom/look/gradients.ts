// Colours that run into each other, standing and moving.
import type { CSSProperties } from 'react';
import { gradientDefaults } from '#common/document/format/defaults.ts';
import { styleLimits } from '#common/document/format/limits.ts';
import type { GradientFill } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { ColourCss } from './colourCss.ts';

/** A gradient needs two colours at least. */
export function isGradient<F extends { readonly kind: string }>(
  fill: F | undefined,
): fill is Extract<F, { readonly stops: unknown }> {
  if (fill?.kind !== 'linear' && fill?.kind !== 'radial') return false;
  const { stops } = fill as { stops?: unknown };
  return Array.isArray(stops) && stops.length > 1;
}

export function gradientAngle({ angle }: Pick<GradientFill, 'angle'>): number {
  return Number.isFinite(angle) ? (angle as number) : gradientDefaults.angle;
}

/** Where the colour stands: 0 to 1. */
export function stopAt(at: number): number {
  return Number.isFinite(at) ? clamp(at, 0, 1) : 0;
}

/** From the beginning to the end, whatever order they were added in: browsers would push a later one behind those before. */
export function stopsInOrder(stops: GradientFill['stops']): GradientFill['stops'] {
  return stops.toSorted((a, b) => stopAt(a.at) - stopAt(b.at));
}

export function gradientCss(
  gradient: Pick<GradientFill, 'kind' | 'angle' | 'stops'>,
  colour: ColourCss,
): string {
  return gradientImage(gradient, colour, `${gradientAngle(gradient)}deg`);
}

function gradientImage(
  { kind, stops }: Pick<GradientFill, 'kind' | 'stops'>,
  colour: ColourCss,
  angle: string,
) {
  const list = stopsInOrder(stops)
    .map(({ at, color }) => `${colour(color)} ${Math.round(stopAt(at) * 100)}%`)
    .join(', ');
  return kind === 'radial' ? `radial-gradient(circle, ${list})` : `linear-gradient(${angle}, ${list})`;
}

/** What makes the gradient move, in place of its standing form; none when it doesn't. */
export function gradientMotionStyle(gradient: GradientFill, colour: ColourCss): CSSProperties | undefined {
  const { animate, kind } = gradient;
  if (animate?.kind !== 'rotate' && animate?.kind !== 'shift') return undefined;
  const period = `${gradientPeriodMs(animate)}ms`;
  if (animate.kind === 'rotate' && kind === 'linear') {
    const angle = `calc(var(--qor-grad-turn, 0deg) + ${gradientAngle(gradient)}deg)`;
    return {
      backgroundImage: gradientImage(gradient, colour, angle),
      animation: `qor-grad-turn ${period} linear infinite`,
    };
  }
  return {
    backgroundImage: gradientCss(gradient, colour),
    backgroundSize: '200% 200%',
    animation: `qor-grad-shift ${period} ease-in-out infinite alternate`,
  };
}

export function gradientPeriodMs({ periodMs }: NonNullable<GradientFill['animate']>): number {
  const [least, most] = styleLimits.gradientMotionMs;
  return clamp(Number.isFinite(periodMs) ? periodMs : gradientDefaults.periodMs, least, most);
}
