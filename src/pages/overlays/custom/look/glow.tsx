// A glow in the colours of a gradient: what the element is shaped like, blurred and filled with it.
import type { GradientFill, Point, Size } from '#common/document/format/style.ts';
import type { ColourCss } from './colourCss.ts';
import { gradientAngle, gradientPeriodMs, stopAt, stopsInOrder } from './gradients.ts';

interface Props {
  /**
   * Has to be unique in the page: the ids of the gradient and the rectangle are made from it, and
   * the element's style points to the filter by it.
   */
  id: string;
  size: Size;
  /** Where that lies in the node that glows. */
  at: Point;
  blur: number;
  gradient: GradientFill;
  colour: ColourCss;
  /**
   * When false the gradient stands still, even if it has an `animate`.
   */
  moves: boolean;
}

/** How far beyond the element the colours reach at most: half of a large one is never seen in its glow. */
const MOST_MARGIN_PX = 400;

/**
 * Paints a rectangle larger than the element with the gradient, keeps of it only what lies within
 * the element's blurred outline, and puts the element itself on top. The SVG takes no room, as it
 * only holds definitions that are found by id.
 */
export function GradientGlowFilter({ id, size, at, blur, gradient, colour, moves }: Props) {
  const w = Math.max(1, size.w);
  const h = Math.max(1, size.h);
  const soft = Math.max(0, blur);
  // A blur of 10 gives 24 pixels of room for a deviation of 5, so the soft edge has faded out
  // before the filter's region ends.
  const pad = Math.ceil(soft * 2 + 4);
  // For a box of 200 by 100 and a blur of 10 the margins are 124 and 74, and the painted area is
  // 448 by 248.
  const dx = Math.ceil(pad + Math.min(w / 2, MOST_MARGIN_PX));
  const dy = Math.ceil(pad + Math.min(h / 2, MOST_MARGIN_PX));
  const paint = { width: w + 2 * dx, height: h + 2 * dy };
  // The rectangle starts at 0 0, so the element's corner lies at `dx` `dy` within it. The gradient
  // is moved by the same amounts, and the filter takes them off again to meet the element.
  const centre = { x: w / 2 + dx, y: h / 2 + dy };
  const motion = moves ? glowMotion(gradient, centre, paint.width) : null;
  const colours = (
    <>
      {stopsInOrder(gradient.stops).map(({ at, color }, index) => (
        <stop key={index} offset={stopAt(at)} style={{ stopColor: colour(color) }} />
      ))}
      {motion && (
        <animateTransform
          attributeName="gradientTransform"
          type={motion.type}
          values={motion.values}
          dur={motion.dur}
          repeatCount="indefinite"
        />
      )}
    </>
  );
  // Measured on the element and not on the larger painted area, so that the colours run as they
  // would in a CSS gradient on the box.
  const line = gradientLine(gradientAngle(gradient), w, h);
  return (
    <svg
      width={0}
      height={0}
      style={{ position: 'absolute', overflow: 'hidden', pointerEvents: 'none' }}
      aria-hidden
      data-gradient-glow=""
    >
      <defs>
        {gradient.kind === 'radial' ? (
          <radialGradient
            id={`${id}-g`}
            gradientUnits="userSpaceOnUse"
            cx={centre.x}
            cy={centre.y}
            r={Math.hypot(w / 2, h / 2)}
          >
            {colours}
          </radialGradient>
        ) : (
          <linearGradient
            id={`${id}-g`}
            gradientUnits="userSpaceOnUse"
            x1={line.x1 + dx}
            y1={line.y1 + dy}
            x2={line.x2 + dx}
            y2={line.y2 + dy}
          >
            {colours}
          </linearGradient>
        )}
        <rect id={`${id}-r`} {...paint} fill={`url(#${id}-g)`} />
        <filter
          id={id}
          filterUnits="userSpaceOnUse"
          x={at.x - dx}
          y={at.y - dy}
          {...paint}
          colorInterpolationFilters="sRGB"
        >
          <feImage href={`#${id}-r`} x={at.x - dx} y={at.y - dy} {...paint} result="paint" />
          <feGaussianBlur in="SourceAlpha" stdDeviation={soft / 2} result="shape" />
          <feComposite in="paint" in2="shape" operator="in" result="glow" />
          <feMerge>
            <feMergeNode in="glow" />
            <feMergeNode in="SourceGraphic" />
          </feMerge>
        </filter>
      </defs>
    </svg>
  );
}

/** Where a CSS gradient of this angle begins and ends on a box. */
export function gradientLine(angle: number, w: number, h: number) {
  const radians = (angle * Math.PI) / 180;
  const across = Math.sin(radians);
  // CSS angles start upwards and turn clockwise while y grows downwards, hence the minus.
  const down = -Math.cos(radians);
  // Half the length at which the end colours just meet the corners. A box of 100 by 100 at 45
  // degrees gives 70.71, so the line runs from 0 100 to 100 0.
  const half = (Math.abs(w * across) + Math.abs(h * down)) / 2;
  return {
    x1: hundredth(w / 2 - across * half),
    y1: hundredth(h / 2 - down * half),
    x2: hundredth(w / 2 + across * half),
    y2: hundredth(h / 2 + down * half),
  };
}

/**
 * Has to choose the same motions as `gradientMotionStyle`, so that a glow and a fill with the same
 * gradient move alike.
 */
export function glowMotion(
  { animate, kind }: Pick<GradientFill, 'animate' | 'kind'>,
  centre: { x: number; y: number },
  width: number,
): { type: 'rotate' | 'translate'; values: string; dur: string } | null {
  if (animate?.kind !== 'rotate' && animate?.kind !== 'shift') return null;
  const periodMs = gradientPeriodMs(animate);
  if (animate.kind === 'rotate' && kind === 'linear') {
    // SVG turns about the origin unless it is given a point, which would swing the colours away
    // from the element.
    const about = `${centre.x} ${centre.y}`;
    return { type: 'rotate', values: `0 ${about};360 ${about}`, dur: `${periodMs}ms` };
  }
  // Radial gradients that should rotate come here too, as turning a circle about its centre shows
  // nothing. A width of 448 moves the colours by 112 pixels to either side.
  const way = hundredth(width / 4);
  // The values go there and back in one round, so it lasts two periods; the CSS motion alternates
  // and counts each way as one.
  return { type: 'translate', values: `${-way} 0;${way} 0;${-way} 0`, dur: `${periodMs * 2}ms` };
}

/** Adding 0 turns -0 into 0. */
function hundredth(value: number): number {
  // Sines and cosines leave tiny remainders, such as 6e-17 for the cosine of 90 degrees, and
  // rounding removes them.
  return Math.round(value * 100) / 100 + 0;
}
