import { useMemo } from 'react';
import { contourRings } from './contourRings.ts';
import { NORVANE_RED } from './teamColour.ts';

interface Props {
  cx: number;
  cy: number;
  /** How many rings. */
  n: number;
  step: number;
  seed: number;
  sx?: number;
  stroke?: string;
  /** Width of the lines. */
  w?: number;
  opacity?: number;
}

/** Lines of equal height, as part of a drawing. */
export function NvTopoRings(props: Props) {
  const { cx, cy, n, step, seed, sx, stroke = NORVANE_RED, w = 1.6, opacity = 1 } = props;
  const path = useMemo(() => contourRings(cx, cy, n, step, seed, sx).join(''), [cx, cy, n, step, seed, sx]);
  return <path d={path} fill="none" stroke={stroke} strokeWidth={w} opacity={opacity} />;
}
