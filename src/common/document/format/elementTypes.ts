const basic = [
  'text',
  'dataText',
  'panel',
  'image',
  'progress',
  'flag',
  'repeater',
  'carRender',
  'tyre',
  'sectors',
  'icon',
  'trackMap',
] as const;

/** Each draws the built-in overlay of the same role inside its frame. */
export const engineElementTypes = [
  'leaderboard',
  'statusStrip',
  'flagBanner',
  'horizontalLeaderboard',
  'relative',
  'fastestLap',
  'fastestSector',
  'penalty',
  'pitPopup',
  'radio',
  'greenLight',
  'driverCard',
  'battle',
  'telemetry',
  'cautionCounter',
  'lapsLed',
  'sectorInfo',
  'podium',
  'results',
  'grid',
  'raceRecap',
  'battleCard',
  'carRenderScene',
  'seriesLogo',
] as const;
export type EngineElementType = (typeof engineElementTypes)[number];

const layoutAndMedia = [
  'stack',
  'vector',
  'driverPhoto',
  'chart',
  'cameraFrame',
  'nationFlag',
  'ticker',
  'builtinScene',
] as const;

export type ElementType = (typeof basic)[number] | EngineElementType | (typeof layoutAndMedia)[number];

/** Every type of element, in the order of the editors' lists. */
export const elementTypes: ReadonlySet<string> = new Set<ElementType>([
  ...basic,
  ...engineElementTypes,
  ...layoutAndMedia,
]);

/** Whatever lays out its own content or plays a stream needs a frame that stays where it is. */
export const stackChildTypes: ReadonlySet<string> = new Set<ElementType>([
  'text',
  'dataText',
  'panel',
  'image',
  'progress',
  'flag',
  'carRender',
  'tyre',
  'sectors',
  'icon',
  'stack',
  'vector',
  'driverPhoto',
  'nationFlag',
]);

/** Groups are moved and scaled, copied, and saved as components; this one brings a whole overlay of its own. */
export const isGroupableType = (type: unknown): boolean => type !== 'builtinScene';
