// Stings: the wipes that cover the picture at a flag, before a replay and on the way back to live.

export const STING_KINDS = ['replay', 'live', 'caution', 'green', 'checkered'] as const;
export type StingKind = (typeof STING_KINDS)[number];

/** The flags that have a screen wipe, with the colour of its band. */
export const FLAG_MOMENTS = { caution: '#ffcc00', green: '#14d34a', checkered: '#ffffff' } as const;
export type FlagMoment = keyof typeof FLAG_MOMENTS;

/** How long each full-screen style runs, when it covers the picture, and how early the cut below it starts. */
export const TAKEOVER_STYLES = {
  timecode: { durationMs: 950, coverMs: 240, defaultLeadMs: 475 },
  circuit: { durationMs: 1150, coverMs: 220, defaultLeadMs: 575 },
  datawipe: { durationMs: 960, coverMs: 210, defaultLeadMs: 480 },
  kinetic: { durationMs: 1000, coverMs: 220, defaultLeadMs: 500 },
  crt: { durationMs: 1150, coverMs: 260, defaultLeadMs: 575 },
  tunnel: { durationMs: 900, coverMs: 190, defaultLeadMs: 450 },
  holo: { durationMs: 1100, coverMs: 260, defaultLeadMs: 550 },
  lightrip: { durationMs: 820, coverMs: 180, defaultLeadMs: 410 },
  ledwall: { durationMs: 1050, coverMs: 260, defaultLeadMs: 525 },
  lettermask: { durationMs: 940, coverMs: 210, defaultLeadMs: 470 },
} as const;
export type TakeoverStyle = keyof typeof TAKEOVER_STYLES;

/** "builtin:<kind>", "takeover:<preset id>", "design:<design id>", or the id of a media item. */
export type StingId = string;

const takeoverPrefix = 'takeover:';
const designPrefix = 'design:';

export function builtInStingId(kind: StingKind): StingId {
  return `builtin:${kind}`;
}

export function takeoverStingId(presetId: string): StingId {
  return `${takeoverPrefix}${presetId}`;
}

export function designStingId(designId: string): StingId {
  return `${designPrefix}${designId}`;
}

/** The design in such an id, or null. */
export function designOfSting(id: StingId): string | null {
  return id.startsWith(designPrefix) ? id.slice(designPrefix.length) : null;
}

/** The preset in such an id, or null. */
export function presetOfSting(id: StingId): string | null {
  return id.startsWith(takeoverPrefix) ? id.slice(takeoverPrefix.length) : null;
}

export function isTakeoverStyle(style: string): style is TakeoverStyle {
  return Object.hasOwn(TAKEOVER_STYLES, style);
}

export function isFlagMoment(moment: string): moment is FlagMoment {
  return Object.hasOwn(FLAG_MOMENTS, moment);
}
