/*
 * Draws a band of light as an oversized gradient background that a repeating CSS animation moves.
 * The component decides whether there is anything to show and resolves the colour, then
 * `sheenStyle` turns the numbers into CSS. The layer either fills the box, within an optional
 * clip, or holds a copy of the text and takes the letter styles.
 */
import { type CSSProperties, type ReactNode, useContext } from 'react';
import { sheenDefaults } from '#common/document/format/defaults.ts';
import { styleLimits } from '#common/document/format/limits.ts';
import type { SheenSpec } from '#common/document/format/style.ts';
import { conditionHolds } from '#common/document/visibility.ts';
import { clamp } from '#common/lib/clamp.ts';
import { MotionSwitchContext } from '../contexts.ts';
import { conditionTopics } from '../core/conditionTopics.ts';
import { useLiveValue } from '../core/useLiveValue.ts';
import { overText } from './letters.ts';
import { useColours } from './useColours.ts';

interface Props {
  sheen: SheenSpec;
  /** What it is held within, where that isn't the whole box. */
  clip?: CSSProperties | undefined;
  /** Text that it runs over; drawn as the element draws it. */
  letters?: ReactNode;
}

/** A light that runs over the element again and again, while its condition holds. */
export function Sheen({ sheen, clip, letters }: Props) {
  const moves = useContext(MotionSwitchContext);
  const { when } = sheen;
  const holds = useLiveValue(conditionTopics(when), (context) => conditionHolds(when, context));
  const colour = useColours(sheen.color ? [sheen.color] : []);
  // This return has to stay below the hooks, which React needs in the same order on every render.
  if (!moves || !holds || !sheen.color) return null;
  const style = sheenStyle(sheen, colour(sheen.color));
  return letters === undefined ? (
    <span className="qor-sheen" data-sheen="" style={{ ...style, ...clip }} aria-hidden />
  ) : (
    <span className="qor-sheen" data-sheen="letters" style={{ ...style, ...overText }} aria-hidden>
      {letters}
    </span>
  );
}

export function sheenStyle(sheen: Omit<SheenSpec, 'color' | 'when'>, colour: string): CSSProperties {
  const angle = Number.isFinite(sheen.angle) ? sheen.angle : sheenDefaults.angle;
  // The background is three times the size of the box, so a third of the width makes the band, and
  // a sixth each half. A width of 30, if within the limits, gives 5: stops at 45%, 50% and 55%,
  // which is 10% of the gradient and 30% of the box.
  const half = percent(clamp(sheen.width ?? sheenDefaults.width, ...styleLimits.sheenWidth) / 6);
  const periodMs = limited(sheen.periodMs, styleLimits.sheenMs);
  const delayMs = limited(sheen.delayMs, styleLimits.sheenDelayMs);
  const band = `transparent ${percent(50 - half)}%, ${colour} 50%, transparent ${percent(50 + half)}%`;
  return {
    position: 'absolute',
    inset: 0,
    borderRadius: 'inherit',
    pointerEvents: 'none',
    overflow: 'hidden',
    backgroundImage: `linear-gradient(${angle}deg, ${band})`,
    backgroundSize: '300% 300%',
    backgroundRepeat: 'no-repeat',
    backgroundPosition: '100% 100%',
    animation: `qor-sheen-sweep ${periodMs}ms linear ${delayMs}ms infinite`,
  };
}

/**
 * A missing or non-finite value falls to the lower end of the range.
 */
function limited(value: number | undefined, range: readonly [number, number]): number {
  return Number.isFinite(value) ? clamp(value as number, ...range) : range[0];
}

/**
 * Two decimals are enough here: 35 / 6 becomes 5.83.
 */
function percent(value: number): number {
  return Math.round(value * 100) / 100;
}
