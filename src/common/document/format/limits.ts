// How much a custom graphic may hold. Its editors stop where the service would refuse to store it.
// Sizes in pixels, times in milliseconds, lengths in characters; pairs are the smallest and the largest value.

export const docLimits = {
  /** JSON. */
  characters: 3 * 1024 * 1024,
  /** At any depth, each row of a list counted once. */
  elements: 120,
  /** With each row of a list, and lists in the rows of lists multiply: four full lists, which already cost frames. */
  drawnElements: 2000,
  /** That a whole overlay, a map, or a glow over the whole picture counts for. */
  overlayElements: 100,
  bindings: 160,
  assets: 12,
  /** All pictures together, in bytes. */
  assetBytes: 1024 * 1024,
  triggers: 16,
  staggerMs: 2000,
  /** Lists in rows of lists; real designs nest twice. */
  depth: 12,
  /** Far enough outside the picture for anything that moves in; more would only cost the GPU. */
  frame: 10_000,
  elementName: 80,
  /** That the element itself holds; a picture full of small print has about as much. */
  text: 4000,
  /** That count for one more element: each may move by itself. */
  lettersOfElement: 20,
  textVersion: 500,
  maxLines: 12,
  /** Of a number; renderers bring more down to it. */
  decimals: 6,
  /** What texts shrink to at most; smaller ones can't be read on any stream. */
  smallestFontPx: 6,
  /** Videos play in OBS beside the race: one a graphic. */
  clips: 1,
  cameraFrames: 4,
} as const;

/** What costs frames on the machine of the broadcast: too much is refused, `warn` and more only mentioned. */
export const costLimits = {
  animated: { max: 72, warn: 24 },
  backdropBlur: { max: 4, warn: 2 },
  filterBlur: { max: 8, warn: 4 },
  /** Until the last element begins to come in. */
  introMs: 8000,
} as const;

export const motionLimits = {
  durationMs: [0, 10_000],
  delayMs: [0, 10_000],
  emphasisMs: [100, 10_000],
  /** Faster blinking is a danger to people with photosensitive epilepsy. */
  blinkMs: [500, 10_000],
  emphasisStrength: [0.25, 3],
  visibleHoldMs: [0, 10_000],
  textStaggerMs: [0, 2000],
  /** Letters, words or lines that move one by one; the rest moves with the last. */
  textUnits: 64,
} as const;

export const keyframeLimits = {
  /** Of one track. */
  keys: 8,
  /** Of the whole graphic. */
  allKeys: 120,
  timeMs: 10_000,
  /** The shortest loop of an opacity, for the same reason as `blinkMs`. */
  opacityLoopMs: 500,
  /** Both ways from 0. */
  x: 2000,
  y: 2000,
  rotate: 360,
  tiltX: 75,
  tiltY: 75,
  skewX: 75,
  skewY: 75,
  scale: 4,
} as const;

export const stateLimits = { states: 8, transitionMs: [0, 10_000] } as const;

export const styleLimits = {
  textStroke: [0, 20],
  shadowOffset: [-200, 200],
  shadowBlur: [0, 200],
  shadows: 6,
  backdropBlur: [0, 40],
  rotate: [-180, 180],
  skew: [-75, 75],
  tilt: [-75, 75],
  perspective: [100, 5000],
  clipPoints: [3, 12],
  cornerRadius: [0, 1920],
  borderSide: [0, 200],
  lineHeight: [0, 400],
  gradientStops: [2, 12],
  gradientMotionMs: [1000, 30_000],
  glowBlur: [0, 64],
  /** Offsets both ways, and the blur. */
  dropShadow: 100,
  sheenMs: [1500, 30_000],
  sheenDelayMs: [0, 10_000],
  /** Percent. */
  sheenWidth: [5, 80],
  sheenAngle: [-360, 360],
  textImageScale: [0.01, 10],
} as const;

export const conditionLimits = { values: 32, text: 200 } as const;

export const triggerLimits = {
  holdMs: [0, 120_000],
  settleMs: [0, 2000],
  /** That fire it, or never do. */
  values: 8,
  snapshots: 8,
  everySec: [10, 3600],
  cars: [1, 8],
} as const;

export const stackLimits = { depth: 3, children: 12, descendants: 24, gap: 400, padding: 400 } as const;

export const listLimits = {
  /** Rows on air at once. */
  rows: 40,
  /** Of a list of the cars that fired a trigger. */
  triggeredRows: 4,
  /** Elements in a row, those in stacks included. */
  rowElements: 12,
  columns: 12,
  sweepMs: [2000, 30_000],
  rowStepMs: [0, 2000],
} as const;

export const tickerLimits = {
  itemWidth: [40, 1920],
  gap: [0, 400],
  pxPerSec: [10, 400],
  items: [1, 40],
  pageHoldMs: [2000, 20_000],
} as const;

export const popoutLimits = {
  width: [60, 600],
  holdSec: [1, 60],
  cardW: [40, 960],
  cardH: [20, 540],
  cardGap: [0, 200],
  cardElements: 12,
  /** Cards that a trigger shows at once. */
  triggeredCards: 8,
} as const;

/** Times the usual width of the line. */
export const trackMapThickness = [0.25, 4] as const;

export const vectorLimits = {
  viewBox: 4096,
  paths: 64,
  /** All path data of a graphic, in characters. */
  data: 256 * 1024,
  strokeWidth: [0, 200],
  dashes: 8,
  dash: [0, 1000],
} as const;

export const chartLimits = {
  cars: 40,
  chosenCars: 20,
  carNumber: 8,
  rivals: 5,
  laps: [2, 500],
  /** Laps times cars. */
  points: 20_000,
  lineWidth: [1, 8],
} as const;

/** Of driver photos and camera frames. */
export const ringWidth = [0, 40] as const;

export const controlLimits = {
  controls: 20,
  targets: 12,
  options: 12,
  fields: 8,
  label: 60,
  text: 200,
} as const;

export const componentLimits = {
  groups: 24,
  groupName: 80,
  members: [2, 60],
  label: 80,
  properties: 20,
  /** Elements that one property changes. */
  targets: 12,
  variants: 12,
  overrides: 24,
  text: 500,
  imageSource: 200,
  /** Kept of one component. */
  revisions: 100,
  /** That one export may carry. */
  exported: 200,
} as const;

export const sequenceLimits = {
  steps: 24,
  targets: 24,
  offsetMs: 60_000,
  holdMs: [0, 600_000],
  loopGapMs: [0, 600_000],
  totalMs: 3_600_000,
} as const;
