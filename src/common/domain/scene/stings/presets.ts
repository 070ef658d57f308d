import { TAKEOVER_STYLES, type TakeoverStyle } from '../../stings.ts';
import { address } from '../address.ts';
import { chosenColour } from '../chosenColour.ts';
import {
  bool,
  decimal,
  filledText,
  int,
  list,
  oneOf,
  optional,
  read,
  record,
  required,
  text,
  type ValueOf,
} from '../section.ts';
import { placements } from './placement.ts';

/** Whose logo a sting carries; "auto" = the style's own. */
export const STING_LOGOS = ['auto', 'qor', 'none', 'league'] as const;

export const takeoverPreset = record({
  id: required(filledText(64)),
  name: text(80),
  /** A style of a newer version stays stored; the preset counts as absent until then. */
  style: required(filledText(40)),
  accent: chosenColour(),
  ink: chosenColour(),
  /** The large word; absent = the moment's own. */
  label: optional(filledText(24)),
  hideLabel: optional(bool(false)),
  logo: optional(oneOf(STING_LOGOS)),
  /** The line below the word. */
  caption: optional(oneOf(['event', 'none', 'custom', 'incident'])),
  captionText: optional(text(80)),
  eventLabel: optional(filledText(80)),
  eventFromSession: optional(bool(false)),
  /** The wall of words of the "kinetic" style. */
  wallSource: optional(oneOf(['live', 'custom', 'generic'])),
  wallText: optional(text(2000)),
  /** Longer on screen than the style alone. */
  holdMs: optional(int(0, 0, 4000)),
  sound: optional(record({ src: required(address()), volume: decimal(1, 0, 1) })),
  sponsors: optional(placements),
  /** One logo of its own, as older versions stored it: its place or "none", and used only without `sponsors`. */
  sponsor: text(24, 'none'),
  sponsorLogo: optional(address()),
  sponsorHoldMs: optional(int(800, 200, 3000)),
});
export type TakeoverPreset = ValueOf<typeof takeoverPreset>;

const NAMES: Readonly<Record<TakeoverStyle, string>> = {
  timecode: 'Tape Seek',
  circuit: 'Circuit Draw',
  datawipe: 'Telemetry Build',
  kinetic: 'Type Wall',
  crt: 'CRT Power-On',
  tunnel: 'Speed Tunnel',
  holo: 'Hologram Cast',
  lightrip: 'Anamorphic Rip',
  ledwall: 'LED Wall',
  lettermask: 'Type Window',
};

/** One of each style at first. */
export const takeoverPresets = list(takeoverPreset, {
  by: (preset) => preset.id,
  fallback: (Object.keys(TAKEOVER_STYLES) as TakeoverStyle[]).map((style) =>
    read(takeoverPreset, { id: `tk-${style}`, name: NAMES[style], style }),
  ),
});
