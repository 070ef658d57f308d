/**
 * Computes wobbly closed rings around a centre as SVG paths. Each ring is sampled at evenly spaced
 * angles, its radius bent by `wobble`, and the points are joined by `smoothPath`. The same
 * arguments give the same paths, since `seed` only shifts the waves.
 */
const POINTS = 96;

/** Closed SVG paths like the lines of equal height on a map, from the inside out. `sx` stretches them sideways. */
export function contourRings(
  cx: number,
  cy: number,
  count: number,
  step: number,
  seed: number,
  sx = 1.3,
): string[] {
  return Array.from({ length: count }, (_, ring) => {
    const points = Array.from({ length: POINTS }, (_, k): Point => {
      const angle = (2 * Math.PI * k) / POINTS;
      // With a step of 10 the mean radii are 12, 22, 32.
      const radius = step * (ring + 1.2) * wobble(angle, ring, seed);
      return [cx + Math.cos(angle) * radius * sx, cy + Math.sin(angle) * radius];
    });
    return smoothPath(points);
  });
}

type Point = readonly [x: number, y: number];

/**
 * Stays between 0.715 and 1.285. The factors of `angle` must be whole numbers, or a ring wouldn't
 * meet itself after a full turn.
 */
function wobble(angle: number, ring: number, seed: number): number {
  return (
    1 +
    0.16 * Math.sin(3 * angle + seed + 0.32 * ring) +
    0.08 * Math.sin(5 * angle - 1.7 * seed + 0.21 * ring) +
    0.045 * Math.sin(8 * angle + 0.5 * ring + seed)
  );
}

/** Curves through the middles between the points. */
function smoothPath(points: readonly Point[]): string {
  const curves = points.map((point, i) => {
    const next = points[(i + 1) % points.length] ?? point;
    return { point, middle: [(point[0] + next[0]) / 2, (point[1] + next[1]) / 2] as const };
  });
  const [first, ...others] = curves;
  if (!first) return '';
  // The path starts at the first middle, so the first curve is drawn last and ends exactly there.
  const drawn = [...others, first].map(({ point, middle }) => `Q${written(point)} ${written(middle)}`);
  return `M${written(first.middle)}${drawn.join('')}Z`;
}

function written([x, y]: Point): string {
  return `${x.toFixed(1)} ${y.toFixed(1)}`;
}
