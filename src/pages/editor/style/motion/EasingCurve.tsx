import type { Easing, EasingName } from '#common/document/format/motion.ts';

type Curve = Exclude<Easing, EasingName>;

/** The control points of each pace that has a name, and with what a curve of one's own begins. */
export const easingCurves: Readonly<Record<EasingName | 'curve', Curve>> = {
  linear: [0, 0, 1, 1],
  ease: [0.25, 0.1, 0.25, 1],
  'ease-in': [0.42, 0, 1, 1],
  'ease-out': [0, 0, 0.58, 1],
  'ease-in-out': [0.42, 0, 0.58, 1],
  overshoot: [0.34, 1.56, 0.64, 1],
  curve: [0.2, 0.8, 0.2, 1],
};

/** Time goes to the right, the way to the top; there is room above for what overshoots. */
export function EasingCurve({ easing }: { easing: Easing }) {
  const [x1, y1, x2, y2] = typeof easing === 'string' ? easingCurves[easing] : easing;
  const at = (x: number, y: number) => `${2 + 20 * x} ${16 - 12 * y}`;
  return (
    <svg className="sty-curve" width="24" height="24" viewBox="0 -4 24 24" aria-hidden="true">
      <path d="M2 4V16H22" />
      <path d={`M${at(0, 0)}C${at(x1, y1)} ${at(x2, y2)} ${at(1, 1)}`} />
    </svg>
  );
}
