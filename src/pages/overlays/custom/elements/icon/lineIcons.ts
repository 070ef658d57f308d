/*
 * Holds the line icons as SVG path data and hands them out by name. `lineIcon` is the way in: it
 * takes any string and answers undefined for one that isn't in the table. The paths are drawn for
 * the box in `ICON_BOX`, so a change of that box would shift or scale them all.
 */
import type { IconElement } from '#common/document/format/elements.ts';

/**
 * Only the icons that a design gives as a plain string; the weather icon, which is an object,
 * drops out.
 */
type IconName = Extract<IconElement['icon'], string>;

export interface LineIcon {
  /** Strokes, on a grid of 24 by 24. */
  line: string;
  /** Filled. */
  solid?: string;
}

/**
 * The same outline as the high cloud, 3.5 units lower: its base is at 18 instead of 14.5.
 */
const cloud = 'M7 18h10a4 4 0 0 0 .7-7.9A6 6 0 0 0 6.2 9.6 4.25 4.25 0 0 0 7 18z';
/** Leaves room for what falls out of it. */
const highCloud = 'M7 14.5h10a4 4 0 0 0 .7-7.9A6 6 0 0 0 6.2 6.1 4.25 4.25 0 0 0 7 14.5z';

/**
 * The type asks for a drawing for each icon name, so a new name in the document format won't
 * compile until it has one here. The moon is added to those names for the night sky.
 */
const drawings: Readonly<Record<IconName | 'moon', LineIcon>> = {
  sun: {
    line: 'M8 12a4 4 0 1 0 8 0a4 4 0 1 0-8 0M12 2.5v2M12 19.5v2M2.5 12h2M19.5 12h2M5.3 5.3l1.4 1.4M17.3 17.3l1.4 1.4M5.3 18.7l1.4-1.4M17.3 6.7l1.4-1.4',
  },
  /** In the sun's place at night. */
  moon: { line: 'M20 14.2A8.3 8.3 0 1 1 9.8 4a6.5 6.5 0 0 0 10.2 10.2z' },
  'partly-cloudy': {
    line: 'M8.5 20h8.3a3.3 3.3 0 0 0 .5-6.6 5 5 0 0 0-9.5-.4A3.55 3.55 0 0 0 8.5 20zM5 12.6A4.2 4.2 0 1 1 12.6 9M8.8 2.5v1.5M2.3 9h1.5M4.2 4.4l1.1 1.1M13.4 4.4l-1.1 1.1',
  },
  cloud: { line: cloud },
  rain: { line: `${highCloud}M8.5 18l-1 3M12.5 18l-1 3M16.5 18l-1 3` },
  'heavy-rain': {
    line: `${highCloud}M6.5 17.5l-1.5 4.5M10.3 17.5l-1.5 4.5M14.1 17.5l-1.5 4.5M17.9 17.5l-1.5 4.5`,
  },
  fog: { line: `${highCloud}M4 18h13M8 21.5h12` },
  'wet-track': {
    line: 'M12 3c2.5 3 4 5 4 7a4 4 0 0 1-8 0c0-2 1.5-4 4-7zM3 18c1.5-1.3 3-1.3 4.5 0s3 1.3 4.5 0 3-1.3 4.5 0 3 1.3 4.5 0M5 21.5h14',
  },
  thermometer: { line: 'M10 14V5a2 2 0 0 1 4 0v9a4.2 4.2 0 1 1-4 0zM12 9v8.5' },
  wind: {
    line: 'M3 8.5h10.5a2.5 2.5 0 1 0-2.5-2.5M3 12.5h15a2.7 2.7 0 1 1-2.7 2.7M3 16.5h7a2 2 0 1 1-2 2',
  },
  'chequered-flag': {
    line: 'M4 22V3M4 4h16v11H4',
    solid: 'M4 4h4v3.7H4zM12 4h4v3.7h-4zM8 7.7h4v3.6H8zM16 7.7h4v3.6h-4zM4 11.3h4V15H4zM12 11.3h4V15h-4z',
  },
  'warning-flag': { line: 'M5 22V3M5 4h15l-4 5.5 4 5.5H5M10.5 7v3M10.5 12.5v.1' },
  tyre: {
    line: 'M2.5 12a9.5 9.5 0 1 0 19 0a9.5 9.5 0 1 0-19 0M7 12a5 5 0 1 0 10 0a5 5 0 1 0-10 0M11 12a1 1 0 1 0 2 0a1 1 0 1 0-2 0',
  },
  'pit-sign': { line: 'M4 3h16v13H4zM12 16v6M10 13V6h2.5a2.2 2.2 0 0 1 0 4.4H10' },
  stopwatch: {
    line: 'M4 13.5a8 8 0 1 0 16 0a8 8 0 1 0-16 0M12 13.5V9M9.5 2.5h5M12 2.5v3M18 7.5l1.5-1.5',
  },
  trophy: {
    line: 'M7 4h10v6a5 5 0 0 1-10 0zM7 5.5H3.5c0 3.5 1.5 5 3.5 5M17 5.5h3.5c0 3.5-1.5 5-3.5 5M12 15v5M8 20.5h8',
  },
  'arrow-up': { line: 'M12 20V4M5.5 10.5L12 4l6.5 6.5' },
  'arrow-down': { line: 'M12 4v16M5.5 13.5L12 20l6.5-6.5' },
};

export const ICON_BOX = '0 0 24 24';

/** Undefined for a name that isn't in the set. */
export function lineIcon(name: string): LineIcon | undefined {
  // Looks at own keys only, so a name such as "constructor" doesn't find something inherited. The
  // check also justifies the cast.
  return Object.hasOwn(drawings, name) ? drawings[name as keyof typeof drawings] : undefined;
}
