/*
 * Assembles the settings of the timing tower from fields declared here and from sections of their
 * own, such as the dock, the rotation and the state wipes. Two fields need more than the
 * ready-made kinds: `word` tidies the header labels, and `risingLaps` wraps a list field to put
 * its result in order. `risingLaps` is a hoisted function, so the section can call it above its
 * definition; `word` is a constant and has to stand before the section.
 */
import { address } from '../address.ts';
import {
  bool,
  decimal,
  field,
  idOrNull,
  int,
  list,
  map,
  oneOf,
  orNull,
  same,
  section,
  text,
  type ValueOf,
} from '../section.ts';
import { dock } from './dock.ts';
import { numberArt } from './numberArt.ts';
import { raceRecapShow } from './raceRecapShow.ts';
import { resultsPane } from './resultsPane.ts';
import { rotation } from './rotation.ts';
import { stateWipes, stateWipeVideos } from './stateWipes.ts';
import { PYLON_WORDS } from './words.ts';

/** Rows that a pane can have. */
export const PANE_SIZES = [2, 3, 5, 8, 10, 12, 15, 20] as const;

export const ROW_DATA_MODES = [
  'auto',
  'gap',
  'interval',
  'lastLap',
  'bestLap',
  'team',
  'carImage',
  'manufacturer',
  'fuel',
  'pitRoad',
  'positionsGained',
] as const;
export type RowDataMode = (typeof ROW_DATA_MODES)[number];

/**
 * Trims before the cut, so that leading spaces don't use up the 24 characters, and trims the end
 * again because the cut can fall right after a space: if the 24th character is a lone space, 23
 * remain. A blank text stays valid as ''; a value that isn't a string gives undefined.
 */
const word = field('', (value) =>
  typeof value === 'string' ? value.trim().slice(0, 24).trimEnd() : undefined,
);

/** The pylon family of the timing tower. */
export const ovalPylon = section({
  towerStyle: oneOf(['classic', 'broadcast']),
  topSlot: oneOf(['sponsor', 'series']),
  seriesText: text(80),
  eventTitle: text(80),
  sponsorLogo: section({
    /** A PNG data address. */
    url: orNull(address()),
    heightPx: int(60, 0, 160),
    scalePct: int(100, 50, 150),
    bay: oneOf(['auto', 'dark', 'light']),
    partnerId: idOrNull(),
  }),
  headerLogo: section({ heightPx: int(60, 0, 160) }),
  headerFormat: section({
    lapLine: oneOf(['default', 'pipe']),
    stageLine: oneOf(['lapInStage', 'toGo', 'lapInStagePipe']),
  }),
  headerStates: section({ restart: bool(false), restartLaps: int(1, 1, 5) }),
  /** Blank = the built-in word. */
  labels: map(word, { keys: PYLON_WORDS }),
  /** Its label tells the lap, which the tower's line below it does too for most of the race. */
  progressBar: section({ enabled: bool(false), showLabel: bool(false), heightPx: int(14, 6, 40) }),
  panes: section({ top: oneOf(PANE_SIZES, 10), page: oneOf(PANE_SIZES, 10) }),
  rowDataMode: oneOf(ROW_DATA_MODES),
  lappedFormat: oneOf(['minus', 'laps']),
  rowChevrons: oneOf(['off', 'lap']),
  fastestLapBadge: bool(false),
  cautionCounterAutoShow: bool(false),
  finishMargins: bool(true),
  outCells: bool(true),
  pitCells: bool(true),
  fuelBar: section({
    enabled: bool(false),
    mode: oneOf(['popout', 'pinned']),
    display: oneOf(['bar', 'icon']),
    widthPx: int(64, 32, 120),
    showPct: bool(false),
  }),
  pitRoadMode: section({ enabled: bool(false), holdSec: int(20, 0, 120) }),
  resultsPane,
  dock,
  raceRecapShow,
  lapsLedAuto: section({ onCaution: bool(false), everyMin: int(0, 0, 60), holdSec: int(10, 1, 60) }),
  stageMode: oneOf(['off', 'auto', 'manual'], 'auto'),
  stageLaps: risingLaps(),
  stateWipes,
  stateWipeVideos,
  takeoverStyle: oneOf(['strobe', 'redWipe', 'plain']),
  cautionTakeover: bool(true),
  /** A factor on the speed of the flag animation, not a time. */
  flagAnimationSec: decimal(1, 0.1, 3),
  /** 0 = the built-in hold. */
  flagHoldSec: decimal(0, 0, 30),
  numberArt,
  carNumberScalePct: int(100, 50, 150),
  carImageScalePct: int(100, 50, 150),
  /** Overlay key → per cent; absent = 100. */
  overlayGlow: map(int(100, 0, 150)),
  /** Overlays whose glow follows the flag. */
  raceStateGlow: map(bool(false)),
  reducedMotion: bool(false),
  rotation,
});
export type OvalPylon = ValueOf<typeof ovalPylon>;

function risingLaps() {
  const laps = list(int(1, 1, 9999), { by: same, max: 20 });
  // Sorts after the list's own parse, so it sees only the laps that came through, and `?.` hands
  // an undefined result on. [100, 20, 60] becomes [20, 60, 100]; without the comparator, numbers
  // sort as text and 100 would come first.
  return { ...laps, parse: (value: unknown) => laps.parse(value)?.toSorted((a, b) => a - b) };
}
