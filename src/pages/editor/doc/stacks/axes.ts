// The two ways in which a stack lays out what it holds.
import type { StackElement } from '#common/document/format/elements.ts';
import type { Frame } from '#common/document/format/style.ts';

export interface Axis {
  readonly at: 'x' | 'y';
  readonly size: 'w' | 'h';
  /** Which fields of a stack follow its content along this axis. */
  readonly hugs: 'sizeW' | 'sizeH';
  readonly least: 'minW' | 'minH';
  /** Sides of a padding. */
  readonly from: 'l' | 't';
  readonly to: 'r' | 'b';
}

const across: Axis = { at: 'x', size: 'w', hugs: 'sizeW', least: 'minW', from: 'l', to: 'r' };
const down: Axis = { at: 'y', size: 'h', hugs: 'sizeH', least: 'minH', from: 't', to: 'b' };

/** The one along which its layers follow each other, and the other one. */
export const axesOf = (direction: StackElement['direction']): readonly [main: Axis, cross: Axis] =>
  direction === 'column' ? [down, across] : [across, down];

export const startOf = (frame: Frame, { at }: Axis): number => frame[at];
export const endOf = (frame: Frame, { at, size }: Axis): number => frame[at] + frame[size];
export const middleOf = (frame: Frame, { at, size }: Axis): number => frame[at] + frame[size] / 2;

/** What lies between the edge of a stack and its layers. */
export function paddingAt({ padding = 0 }: StackElement, side: 't' | 'r' | 'b' | 'l'): number {
  return typeof padding === 'object' ? padding[side] : padding;
}
