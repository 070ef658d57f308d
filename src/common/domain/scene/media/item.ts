import { address } from '../address.ts';
import {
  bool,
  filledText,
  int,
  oneOf,
  optional,
  orNull,
  positiveId,
  record,
  required,
  text,
  type ValueOf,
  whenTrue,
} from '../section.ts';
import { frameWindows } from './windows.ts';

const MAX_LENGTH_MS = 3_600_000;
const time = optional(int(0, 0, MAX_LENGTH_MS));

/** An advert, or a sting video of the operator's own. */
export const mediaItem = record({
  id: required(filledText(64)),
  name: text(120),
  role: oneOf(['ad', 'sting']),
  /** A picture or video file, or a card drawn from the fields below. */
  kind: oneOf(['media', 'card']),
  /** 0 = a video plays to its end, a card stays until it is cleared. */
  holdMs: int(0, 0, MAX_LENGTH_MS),

  mediaUrl: optional(address()),
  fit: oneOf(['contain', 'cover', 'fill']),
  /** Only while it is alone on air. */
  loop: whenTrue(),

  template: oneOf([
    'logo',
    'logo-tagline',
    'sponsor-race-moment',
    'sponsor-winner',
    'split',
    'squeeze',
    'windows',
  ]),
  logo: optional(address()),
  tagline: optional(text(200)),
  slogan: optional(text(200)),
  url: optional(text(200)),
  clipUrl: optional(address()),
  photo: optional(record({ source: oneOf(['none', 'focus', 'custId']), custId: orNull(positiveId()) })),
  windows: optional(frameWindows),

  /** Stings: plays on the way into a replay, or back to live. */
  replayIn: optional(bool(false)),
  replayOut: optional(bool(false)),
  durationMs: time,
  /** The picture below changes this long before the end. */
  revealLeadMs: time,
  /** The sting hides the whole picture between these two. */
  coverStartMs: time,
  coverEndMs: time,
});
export type MediaItem = ValueOf<typeof mediaItem>;

/** By its ending, or an image data address; everything else plays as a video. */
export function isImageUrl(url: string): boolean {
  return /^data:image/i.test(url) || /\.(?:png|jpe?g|webp|avif|gif|svg)$/i.test(url);
}
