// What is wrong with how an overlay moved, as viewers would say it.
import type { Moment, Part, Recording, Spot } from './recordMotion.ts';

export interface Fault {
  readonly what: string;
  readonly part: string;
  readonly at: number;
  readonly detail: string;
}

/** So long nothing moves once an overlay has come to rest. */
const CALM_MS = 350;
/** Px that nobody sees. */
const UNSEEN_PX = 2;
/** A spring may swing so far over its end. */
const SWING_PX = 8;
const LEAP_PX = 24;
const SLOW_FRAME_MS = 70;

/** `offAt`: when the operator took it off again, ms; infinite while it stays. */
export function motionFaults({ parts, moments }: Recording, offAt: number): readonly Fault[] {
  const coming = moments.filter(({ at }) => at < offAt);
  const going = moments.filter(({ at }) => at >= offAt);
  const end = coming.at(-1);
  if (!end || end.spots.length === 0) return [];
  const rest = restOf(coming);
  const paths = pathsOf(coming);
  const faults = parts.flatMap((part): Fault[] => {
    const path = paths.get(part.id) ?? [];
    const last = path.at(-1);
    if (!last) return [];
    const tell = (what: string, at: number, detail = ''): Fault => ({
      what,
      part: part.text ? `"${part.text}"` : part.name,
      at: Math.round(at),
      detail,
    });
    return [
      ...flashes(path).map(({ at, spot }) => tell('flashes', at, `down to ${spot.opacity.toFixed(2)}`)),
      ...leaps(path, end.at).map(({ at, px }) => tell('leaps', at, `${px} px`)),
      ...(last.at === end.at ? swings(path).map(({ at, px }) => tell('turns back', at, `${px} px`)) : []),
      ...bare(part, path, paths).map(({ at }) => tell('has no ground yet', at)),
      ...afterRest(path, rest, end.at).map(({ at, detail }) =>
        tell('moves after it came to rest', at, detail),
      ),
      ...(last.at === end.at && isOutside(last.spot) ? [tell('stands outside of the picture', last.at)] : []),
    ];
  });
  return [...mostOf(faults), ...(going.length > 0 ? cutOff(going) : [])];
}

export interface Step {
  readonly at: number;
  readonly spot: Spot;
}

export function pathsOf(moments: readonly Moment[]): Map<number, Step[]> {
  const paths = new Map<number, Step[]>();
  for (const { at, spots } of moments) {
    for (const spot of spots) {
      const path = paths.get(spot.id);
      if (path) path.push({ at, spot });
      else paths.set(spot.id, [{ at, spot }]);
    }
  }
  return paths;
}

/** When it first stood still for a while. */
export function restOf(moments: readonly Moment[]): number {
  let since: Moment | undefined;
  for (const moment of moments) {
    if (moment.spots.length === 0) continue;
    // Not with the frame before: the end of a way is slow.
    if (!since || !isSame(since, moment)) since = moment;
    if (moment.at - since.at > CALM_MS) return since.at;
  }
  return Number.POSITIVE_INFINITY;
}

function isSame(a: Moment, b: Moment): boolean {
  return (
    a.spots.length === b.spots.length &&
    a.spots.every((spot, index) => {
      const other = b.spots[index];
      return other && wayOf(spot, other) < 0.5 && Math.abs(spot.opacity - other.opacity) < 0.01;
    })
  );
}

function wayOf(a: Spot, b: Spot): number {
  return Math.max(Math.abs(a.x + a.w / 2 - b.x - b.w / 2), Math.abs(a.y + a.h / 2 - b.y - b.h / 2));
}

/** Seen, then not, then seen again at the same place. A row is out of sight while another one passes it. */
export function flashes(path: readonly Step[]): Step[] {
  const [first, last] = [path[0], path.at(-1)];
  if (!first || !last || wayOf(first.spot, last.spot) > LEAP_PX) return [];
  let most = 0;
  let low: Step | undefined;
  for (const step of path) {
    const { opacity } = step.spot;
    if (low && opacity > low.spot.opacity + 0.3) return [low];
    if (opacity > most) most = opacity;
    else if (most > 0.4 && opacity < most - 0.3 && (!low || opacity < low.spot.opacity)) low = step;
  }
  return [];
}

/** Seen, it goes far in a single frame, and just there. */
export function leaps(path: readonly Step[], until: number, leastPx = LEAP_PX): { at: number; px: number }[] {
  const steps = path.map(({ spot }, index) => {
    const before = path[index - 1]?.spot;
    return before ? leapOf(before, spot) : 0;
  });
  return path.flatMap(({ at, spot }, index) => {
    const before = path[index - 1];
    if (!before || at > until || at - before.at > SLOW_FRAME_MS) return [];
    const px = Math.round(steps[index] ?? 0);
    // A wipe over the whole picture is as quick in all of its frames.
    const beside = Math.max(steps[index - 1] ?? 0, steps[index + 1] ?? 0);
    const isLeap = px > leastPx && px > 2 * beside;
    return isLeap && spot.text === before.spot.text && before.spot.opacity > 0.3 ? [{ at, px }] : [];
  });
}

/** What only grows at one side stays where it is. */
function leapOf(a: Spot, b: Spot): number {
  const along = (from: number, to: number) => Math.min(Math.abs(from), Math.abs(to));
  return Math.max(along(a.x - b.x, a.x + a.w - b.x - b.w), along(a.y - b.y, a.y + a.h - b.y - b.h));
}

function swings(path: readonly Step[]): { at: number; px: number }[] {
  const [first, last] = [path[0], path.at(-1)];
  if (!first || !last) return [];
  const beyond = (axis: (spot: Spot) => number) =>
    path.map(({ at, spot }) => {
      const [a, b, now] = [axis(first.spot), axis(last.spot), axis(spot)];
      return {
        at,
        px: spot.opacity > 0.3 ? Math.round(Math.max(Math.min(a, b) - now, now - Math.max(a, b))) : 0,
      };
    });
  const most = [...beyond(({ x, w }) => x + w / 2), ...beyond(({ y, h }) => y + h / 2)].toSorted(
    (a, b) => b.px - a.px,
  )[0];
  return most && most.px > SWING_PX ? [most] : [];
}

/** A text that is read before what it stands on in the end. */
function bare(part: Part, path: readonly Step[], paths: ReadonlyMap<number, Step[]>): Step[] {
  const last = path.at(-1);
  if (!part.text || part.ground === null || !last) return [];
  const grounds = new Map((paths.get(part.ground) ?? []).map(({ at, spot }) => [at, spot]));
  const stands = (step: Step) => {
    const ground = grounds.get(step.at);
    return ground !== undefined && holds(ground, step.spot) && ground.opacity > step.spot.opacity - 0.3;
  };
  if (!stands(last)) return [];
  const first = path.find((step) => step.spot.opacity > 0.35 && !stands(step));
  return first ? [first] : [];
}

function holds(ground: Spot, { x, y, w, h }: Spot): boolean {
  const [cx, cy] = [x + w / 2, y + h / 2];
  return cx >= ground.x && cx <= ground.x + ground.w && cy >= ground.y && cy <= ground.y + ground.h;
}

function afterRest(path: readonly Step[], rest: number, end: number): { at: number; detail: string }[] {
  const stood = path.find(({ at }) => at >= rest);
  if (!stood) return [];
  if (stood.at > rest + 100 && path.at(-1)?.at === end) return [{ at: stood.at, detail: 'comes only now' }];
  const moved = path.find(({ at, spot }) => at > rest && wayOf(spot, stood.spot) > UNSEEN_PX);
  const grown = path.find(({ at, spot }) => at > rest && Math.abs(spot.size - stood.spot.size) > 0.5);
  return [
    ...(moved ? [{ at: moved.at, detail: `${Math.round(wayOf(moved.spot, stood.spot))} px` }] : []),
    ...(grown ? [{ at: grown.at, detail: `letters ${stood.spot.size} → ${grown.spot.size} px` }] : []),
  ];
}

function isOutside({ x, y, w, h, text }: Spot): boolean {
  return text !== '' && (x < -1 || y < -1 || x + w > 1921 || y + h > 1081);
}

/** On its way out it should be seen to go. */
function cutOff(moments: readonly Moment[]): Fault[] {
  const gone = moments.findIndex(({ spots }) => spots.length === 0);
  if (gone < 0) return [{ what: 'never goes', part: '', at: moments.at(-1)?.at ?? 0, detail: '' }];
  const before = moments[gone - 1];
  const areaOf = ({ w, h }: Spot) => w * h;
  const whole = Math.max(1, ...moments.flatMap(({ spots }) => spots.map(areaOf)));
  // A wipe leaves less and less of it.
  const most = Math.max(
    0,
    ...(before?.spots.map((spot) => spot.opacity * Math.min(1, (2 * areaOf(spot)) / whole)) ?? []),
  );
  const at = Math.round(moments[gone]?.at ?? 0);
  return most > 0.6 ? [{ what: 'is cut off', part: '', at, detail: `at ${most.toFixed(2)}` }] : [];
}

/** Whatever moves as one is told once. */
function mostOf(faults: readonly Fault[]): Fault[] {
  const first = new Map<string, Fault & { count: number }>();
  for (const fault of faults) {
    const known = first.get(fault.what);
    first.set(fault.what, { ...(known ?? fault), count: (known?.count ?? 0) + 1 });
  }
  return [...first.values()].map(({ count, ...fault }) =>
    count > 1 ? { ...fault, part: `${fault.part} and ${count - 1} more` } : fault,
  );
}
