import type { MotionSpec } from '#common/document/format/motion.ts';

const usualSides: { readonly [K in MotionSpec['kind']]?: NonNullable<MotionSpec['from']> } = {
  slide: 'left',
  wipe: 'left',
  flip: 'top',
};

/** The side that it comes from, also when it names none; undefined for what comes from no side. */
export function sideOf({ kind, from }: Pick<MotionSpec, 'kind' | 'from'>): MotionSpec['from'] {
  return usualSides[kind] && (from ?? usualSides[kind]);
}

/** Whether both move alike, at whatever pace. */
export function movesAlike(a: MotionSpec, b: Pick<MotionSpec, 'kind' | 'from'>): boolean {
  return a.kind === b.kind && sideOf(a) === sideOf(b);
}
