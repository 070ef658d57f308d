import type { Easing } from '#common/document/format/motion.ts';

/** Past the mark, and back to it. */
const OVERSHOOT = 'cubic-bezier(0.34, 1.56, 0.64, 1)';

export function easingCss(easing: Easing): string {
  if (typeof easing !== 'string') return `cubic-bezier(${easing.join(', ')})`;
  return easing === 'overshoot' ? OVERSHOOT : easing;
}
