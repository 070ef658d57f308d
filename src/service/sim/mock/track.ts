// The shape of a made-up track, and how fast a car goes around it.

export type Point = readonly [x: number, y: number];

export interface Circuit {
  lengthM: number;
  /** Where the slices of the lap meet, in metres; the first point is the start line. */
  outline: readonly Point[];
  /** Share of the lap time gone at each of them, from 0 to 1. */
  times: readonly number[];
  /** Of each slice, per metre; above 0 to the right as it is drawn. */
  curvature: readonly number[];
}

export interface Grip {
  topMps: number;
  /** All three in m/s². */
  cornering: number;
  acceleration: number;
  braking: number;
}

export const SLICES = 400;
/** Points of the curve between two given ones, before it is cut into equal slices. */
const FINE_STEPS = 60;
/** Slices on each side that a bend is averaged over. */
const SMOOTHING = 4;

export function createCircuit(lengthM: number, points: readonly Point[], grip: Grip): Circuit {
  const outline = equalSlices(closedCurve(points), lengthM);
  const curvature = curvatureOf(outline, lengthM / SLICES);
  return { lengthM, outline, times: lapShares(curvature, lengthM / SLICES, grip), curvature };
}

/** Share of the lap time gone at a lap fraction; whole laps count on. */
export function phaseAt({ times }: Circuit, dist: number): number {
  const lap = Math.floor(dist);
  const slices = (dist - lap) * SLICES;
  const slice = Math.min(SLICES - 1, Math.floor(slices));
  const from = times[slice] ?? 0;
  return lap + from + ((times[slice + 1] ?? 1) - from) * (slices - slice);
}

/** Lap fraction at a share of the lap time: the exact reverse of `phaseAt`. */
export function distAt({ times }: Circuit, phase: number): number {
  const lap = Math.floor(phase);
  const share = phase - lap;
  let low = 0;
  let high = SLICES;
  while (high - low > 1) {
    const middle = (low + high) >> 1;
    if ((times[middle] ?? 1) <= share) low = middle;
    else high = middle;
  }
  const from = times[low] ?? 0;
  return lap + (low + (share - from) / ((times[high] ?? 1) - from)) / SLICES;
}

export function sliceAt(dist: number): number {
  return Math.min(SLICES - 1, Math.floor((dist - Math.floor(dist)) * SLICES));
}

/** Speed there of a car that takes this long for a lap. */
export function speedAt(circuit: Circuit, dist: number, lapSec: number): number {
  const slice = sliceAt(dist);
  const share = (circuit.times[slice + 1] ?? 1) - (circuit.times[slice] ?? 0);
  return circuit.lengthM / SLICES / (share * lapSec);
}

/** A smooth closed curve through all points. */
function closedCurve(points: readonly Point[]): Point[] {
  const at = (i: number): Point => points[(i + points.length) % points.length] ?? [0, 0];
  return points.flatMap((_, i) =>
    Array.from({ length: FINE_STEPS }, (_, step): Point => {
      const t = step / FINE_STEPS;
      const along = (axis: 0 | 1) =>
        smooth(at(i - 1)[axis], at(i)[axis], at(i + 1)[axis], at(i + 2)[axis], t);
      return [along(0), along(1)];
    }),
  );
}

function smooth(before: number, from: number, to: number, after: number, t: number): number {
  const bend = 2 * before - 5 * from + 4 * to - after;
  const twist = 3 * (from - to) + after - before;
  return from + 0.5 * t * (to - before + t * (bend + t * twist));
}

function equalSlices(curve: readonly Point[], lengthM: number): Point[] {
  const closed = [...curve, curve[0] ?? [0, 0]];
  const way = [0];
  for (let i = 1; i < closed.length; i++) way.push((way[i - 1] ?? 0) + between(closed[i - 1], closed[i]));
  const drawn = way.at(-1) ?? 1;
  const scale = lengthM / drawn;
  let leg = 0;
  return Array.from({ length: SLICES }, (_, slice): Point => {
    const wanted = (slice / SLICES) * drawn;
    while ((way[leg + 1] ?? Infinity) < wanted) leg++;
    const start = way[leg] ?? 0;
    const part = (wanted - start) / ((way[leg + 1] ?? drawn) - start);
    const [[x1, y1] = [0, 0], [x2, y2] = [0, 0]] = [closed[leg], closed[leg + 1]];
    return [(x1 + (x2 - x1) * part) * scale, (y1 + (y2 - y1) * part) * scale];
  });
}

function between([x1, y1]: Point = [0, 0], [x2, y2]: Point = [0, 0]): number {
  return Math.hypot(x2 - x1, y2 - y1);
}

function curvatureOf(outline: readonly Point[], sliceM: number): number[] {
  const heading = outline.map(([x, y], i) => {
    const [nextX, nextY] = outline[(i + 1) % SLICES] ?? [0, 0];
    return Math.atan2(nextY - y, nextX - x);
  });
  const turns = heading.map((angle, i) => {
    const turn = (heading[(i + 1) % SLICES] ?? 0) - angle;
    return Math.atan2(Math.sin(turn), Math.cos(turn)) / sliceM;
  });
  return turns.map((_, i) => {
    let sum = 0;
    for (let near = -SMOOTHING; near <= SMOOTHING; near++) sum += turns[(i + near + SLICES) % SLICES] ?? 0;
    return sum / (2 * SMOOTHING + 1);
  });
}

/** As fast as grip allows everywhere, then held back by how fast a car gains and loses speed. */
function lapShares(curvature: readonly number[], sliceM: number, grip: Grip): number[] {
  const speeds = curvature.map((bend) =>
    Math.min(grip.topMps, Math.sqrt(grip.cornering / Math.max(1e-6, Math.abs(bend)))),
  );
  const reach = (slice: number, from: number, change: number) => {
    const most = Math.sqrt((speeds[from] ?? 0) ** 2 + 2 * change * sliceM);
    speeds[slice] = Math.min(speeds[slice] ?? 0, most);
  };
  // Twice around, so that the first slices know of the last ones.
  for (let i = 1; i <= 2 * SLICES; i++) reach(i % SLICES, (i - 1) % SLICES, grip.acceleration);
  for (let i = 2 * SLICES; i > 0; i--) reach((i - 1) % SLICES, i % SLICES, grip.braking);

  const total = speeds.reduce((sum, speed) => sum + 1 / speed, 0);
  const shares = [0];
  for (const speed of speeds) shares.push((shares.at(-1) ?? 0) + 1 / speed / total);
  return shares.with(SLICES, 1);
}
