/*
 * Defines what the position chart plots, for which cars and over which laps. Each field checks its
 * own value first; the function given last then sees the whole section and puts the two lap bounds
 * in order.
 */
import { normaliseCarNumber } from '../../race/carNumber.ts';
import {
  bool,
  decimal,
  field,
  int,
  list,
  oneOf,
  orNull,
  record,
  same,
  section,
  type ValueOf,
} from './section.ts';

/** Cars that fit on one chart. */
export const MAX_CHART_DRIVERS = 4;

/**
 * A value that isn't a text, or whose normalised form is empty, gives undefined instead of a car
 * number.
 */
const carNumber = field('', (value) =>
  typeof value === 'string' ? normaliseCarNumber(value) || undefined : undefined,
);
const lap = int(1, 1, 9999);

export const positionChart = section(
  {
    mode: oneOf(['official', 'single', 'compare']),
    metric: oneOf(['position', 'lapTime']),
    axis: oneOf(['overall', 'class']),
    drivers: list(carNumber, { by: same, max: MAX_CHART_DRIVERS }),
    fromLap: orNull(lap),
    toLap: orNull(lap),
    lapWindow: int(20, 5, 100),
    /** 0 = stays up. */
    holdSec: int(0, 0, 300),
    textScale: decimal(1, 0.8, 2, 2),
    showHeadline: bool(false),
    pitMarkers: bool(false),
    pitTiles: bool(false),
    showPitFaces: bool(true),
    showTeam: bool(true),
    showMfr: bool(true),
    /** What stands beside the chart of a single driver. */
    media: record({
      carRender: bool(false),
      cam: bool(false),
      photo: bool(false),
      layout: oneOf(['side', 'under']),
    }),
  },
  (chart) => {
    const { fromLap, toLap } = chart;
    // With fromLap 30 and toLap 12 the chart gets 12 to 30. Equal laps, or a null on either side,
    // stay untouched.
    const crossed = fromLap !== null && toLap !== null && fromLap > toLap;
    return crossed ? { ...chart, fromLap: toLap, toLap: fromLap } : chart;
  },
);
export type PositionChart = ValueOf<typeof positionChart>;
