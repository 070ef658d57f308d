// Changes of the keyframes of one layer. What they leave is in order: times rise, and each track has two keys at least.
import type { GraphicElement } from '#common/document/format/elements.ts';
import { keyframeLimits } from '#common/document/format/limits.ts';
import { type KeyframeProp, type KeyframeTrack, keyframeRest } from '#common/document/format/motion.ts';
import { singleColour } from '#common/document/format/paints.ts';
import type { Inset } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { patched } from '#common/lib/patched.ts';
import { drawnAsInk, endsAtRest } from '../../../overlays/custom/look/keyframeTrack.ts';

type Tracks = readonly KeyframeTrack[];
export type KeyValue = KeyframeTrack['keys'][number]['v'];

const props = Object.keys(keyframeRest) as KeyframeProp[];
const FIRST_LENGTH_MS = 600;
/** Two keys nearer than that can't be told apart by hand, ms. */
const LEAST_GAP_MS = 10;

/** Where a new track begins, on its way to rest. */
const beginnings: Readonly<Record<KeyframeProp, KeyValue>> = {
  x: -80,
  y: 40,
  scale: 0.8,
  rotate: -10,
  opacity: 0,
  color: { token: 'accent' },
  clip: { t: 0, r: 99, b: 0, l: 0 },
  tiltX: 45,
  tiltY: 45,
  skewX: 15,
  skewY: 10,
};

export function freeProps(tracks: Tracks): KeyframeProp[] {
  return props.filter((prop) => !tracks.some((track) => track.prop === prop));
}

export function newTrack(
  prop: KeyframeProp,
  { type, style = {} }: Pick<GraphicElement, 'type' | 'style'>,
): KeyframeTrack {
  const own = singleColour(style, drawnAsInk.has(type) ? 'colorStyle' : 'fill');
  // A colour has no rest: it stays as it ends, in that of the layer.
  const rest = prop === 'color' ? (own ?? ({ token: 'text' } as const)) : keyframeRest[prop];
  return {
    prop,
    keys: [
      { t: 0, v: beginnings[prop] },
      { t: FIRST_LENGTH_MS, v: rest, ease: 'ease-out' },
    ],
  };
}

export function replaceTrack(tracks: Tracks, track: KeyframeTrack): Tracks {
  return tracks.map((one) => (one.prop === track.prop ? track : one));
}

export function setLoop(track: KeyframeTrack, isOn: boolean): KeyframeTrack {
  return patched(track, { repeat: isOn ? 'loop' : undefined });
}

export function changeKey(
  track: KeyframeTrack,
  index: number,
  change: Partial<Omit<KeyframeTrack['keys'][number], 't'>>,
): KeyframeTrack {
  const key = track.keys[index];
  return key ? patched(track, { keys: track.keys.with(index, { ...key, ...change }) }) : track;
}

/** Up to its neighbours, never past them. The very same track when the key stays where it is. */
export function setKeyTime(track: KeyframeTrack, index: number, ms: number): KeyframeTrack {
  const { keys } = track;
  const key = keys[index];
  const before = keys[index - 1];
  const after = keys[index + 1];
  const earliest = before ? before.t + LEAST_GAP_MS : 0;
  const latest = after ? after.t - LEAST_GAP_MS : keyframeLimits.timeMs;
  if (!key || latest < earliest) return track;
  return patched(track, { keys: keys.with(index, { ...key, t: clamp(Math.round(ms), earliest, latest) }) });
}

export const canRemoveKey = ({ keys }: KeyframeTrack) => keys.length > 2;

export function removeKey(track: KeyframeTrack, index: number): KeyframeTrack {
  return canRemoveKey(track) ? { ...track, keys: track.keys.toSpliced(index, 1) } : track;
}

export const canAddKey = ({ keys }: KeyframeTrack) => keys.length < keyframeLimits.keys;

/** In the middle of the longest way between two keys, where the layer passes anyway. */
export function addKey(track: KeyframeTrack): KeyframeTrack {
  const { keys } = track;
  const ways = keys.slice(1).map(({ t }, index) => t - (keys[index]?.t ?? 0));
  const longest = Math.max(...ways);
  const index = ways.indexOf(longest);
  const [from, to] = [keys[index], keys[index + 1]];
  if (!canAddKey(track) || !from || !to || longest < 2 * LEAST_GAP_MS) return track;
  const isNumber = typeof from.v === 'number' && typeof to.v === 'number';
  const v = isNumber ? Math.round(((Number(from.v) + Number(to.v)) / 2) * 100) / 100 : from.v;
  return { ...track, keys: keys.toSpliced(index + 1, 0, { t: Math.round(from.t + longest / 2), v }) };
}

/** Something must be left between two sides. */
export function setInsetSide(inset: Inset, side: keyof Inset, percent: number): Inset {
  const opposite = { t: 'b', b: 't', l: 'r', r: 'l' } as const;
  return { ...inset, [side]: clamp(percent, 0, 99 - inset[opposite[side]]) };
}

/** The layer stays changed once its keys have been played. */
export function endsAway(tracks: Tracks): boolean {
  return tracks.some(({ prop, keys, repeat }) => repeat !== 'loop' && !endsAtRest(prop, keys.at(-1)?.v));
}
