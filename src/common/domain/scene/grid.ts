import {
  bool,
  counter,
  decimal,
  type Field,
  field,
  filledText,
  idOrNull,
  int,
  oneOf,
  orNull,
  record,
  required,
  section,
  text,
  type ValueOf,
} from './section.ts';
import { sessionNumber } from './sourcePick.ts';

/** How many of the first places start in reverse order; 0 = none, "auto" = as the results tell. */
export type GridInvert = 'auto' | 'all' | number;

function invert(): Field<GridInvert> {
  const places = int(0, 0, 60);
  return field<GridInvert>('auto', (value) =>
    value === 'auto' || value === 'all' ? value : places.parse(value),
  );
}

function tune(fallback: number) {
  return decimal(fallback, -9999, 9999);
}

/** Fine adjustment of the painted boxes: degrees, per cent and pixels. */
const asphaltTune = section({
  boxRotate: tune(60),
  boxSkew: tune(-40),
  boxW: tune(110),
  boxH: tune(220),
  boxX: tune(30),
  boxY: tune(15),
  carW: tune(1060),
  carX: tune(-145),
  carY: tune(-36),
  carSkew: tune(0),
  poleTop: tune(40),
  twoTop: tune(50),
  numSize: tune(66),
  numRotate: tune(-90),
  numX: tune(48),
  numY: tune(-40),
  gapRotate: tune(-90),
  gapSize: tune(44),
  gapX: tune(176),
  gapY: tune(0),
  plateX: tune(0),
  plateY: tune(0),
  plateScale: tune(1),
});
export type AsphaltTune = ValueOf<typeof asphaltTune>;

const lanes = section({
  rowsPerPage: int(5, 1, 10),
  pageSec: int(8, 2, 60),
  panelWidth: int(1200, 800, 1800),
  headshots: bool(false),
  partnerId: idOrNull(),
  title: text(32),
  showMfr: bool(true),
});

/** The finished session that gives the grid, kept while that same session follows. */
const gridSourcePick = record({
  subSessionId: required(counter()),
  whileSessionNum: required(sessionNumber()),
  sessionNum: required(sessionNumber()),
});
export type GridSourcePick = ValueOf<typeof gridSourcePick>;

export const grid = section({
  active: bool(false),
  style: oneOf(['cards', 'asphalt', 'featured', 'intro', 'lanes'], 'intro'),
  transition: oneOf(['slide', 'fade', 'cut']),
  holdSec: int(4, 1, 60),
  columns: int(2, 1, 4),
  density: oneOf(['standard', 'compact']),
  animation: oneOf(['stagger', 'none']),
  groupByClass: bool(true),
  showTitle: bool(true),
  showTrack: bool(true),
  showTeam: bool(true),
  showClass: bool(true),
  asphaltScale: decimal(1, 0.6, 1.4),
  /** Which place stands in the box. */
  asphaltPosition: oneOf(['class', 'overall']),
  asphaltShowChip: bool(true),
  asphaltShowLap: bool(true),
  asphaltShowGap: bool(true),
  /** A font id, or "mono". */
  asphaltGapFont: { ...filledText(80), fallback: 'saira' },
  asphaltBgOpacity: decimal(1, 0, 1),
  asphaltTune,
  featuredRowSec: int(4, 1, 60),
  featuredShowDistance: bool(true),
  featuredShowPurse: bool(true),
  // No more than the picture holds.
  featuredScale: decimal(1, 0.5, 1.1),
  purse: text(80),
  ferroBookends: bool(true),
  lanes,
  invert: section({ heat: invert(), feature: invert() }),
  sourcePick: orNull(gridSourcePick),
});
export type Grid = ValueOf<typeof grid>;
