// An operator's own graphic that lists every live value that graphics and desks also tell of each car, and the moment of
// the race that its page has reached.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { DataTextElement } from '#common/document/format/elements.ts';
import type { ValueFormat } from '#common/domain/data/formats.ts';

const ROW_PX = 16;
/**
 * Width of each column: the 18 figures make a row of 1260 px.
 */
const CELL_PX = 70;

/** Figure → field and format. */
const figures = {
  carNumber: ['carNumber', 'plain'],
  name: ['driverName', 'plain'],
  team: ['team', 'plain'],
  class: ['className', 'plain'],
  place: ['position', 'integer'],
  classPlace: ['classPosition', 'integer'],
  gap: ['gapToLeaderSec', 'raceGap'],
  interval: ['classIntervalSec', 'raceInterval'],
  best: ['bestLapTimeSec', 'lapTime'],
  last: ['lastLapTimeSec', 'lapTime'],
  lap: ['lap', 'integer'],
  stops: ['pitStopCount', 'integer'],
  lapsSincePit: ['lapsSincePit', 'integer'],
  tyre: ['tyreCompound', 'plain'],
  incidents: ['incidentCount', 'integer'],
  sector1: ['sector1TimeSec', 'lapTime'],
  sector2: ['sector2TimeSec', 'lapTime'],
  sector3: ['sector3TimeSec', 'lapTime'],
} as const satisfies Record<string, readonly [field: string, format: ValueFormat]>;

/**
 * Describes one row only; the repeater lays it out for as many cars as `cars` says, and the
 * selector of type "row" ties each cell to the car of its row.
 */
export function ownGraphic(cars: number): GraphicDoc {
  // The order of the entries in `figures` sets the columns: `last` has index 9 and so starts at x
  // 630. The key goes into the id of the element, so renaming a figure changes that id too.
  const row = Object.entries(figures).map(
    ([figure, [field, format]], index): DataTextElement => ({
      id: `figure-${figure}`,
      type: 'dataText',
      frame: { x: index * CELL_PX, y: 0, w: CELL_PX, h: ROW_PX },
      binding: { scope: 'car', selector: { type: 'row' }, field },
      format,
      fallback: { mode: 'dash' },
      ...(format === 'lapTime' && { decimals: 3 }),
    }),
  );
  // The size of the repeater alone. The graphic is one row higher, to make room for the moment
  // below the cars: with 24 cars the rows take 384 px, the moment starts there, and the whole is
  // 400 px high.
  const box = { w: row.length * CELL_PX, h: cars * ROW_PX };
  return {
    ...{ id: 'figures', slug: 'figures', name: 'Figures', anchor: { x: 0, y: 0 } },
    box: { ...box, h: box.h + ROW_PX },
    elements: [
      {
        ...{ id: 'moment', type: 'dataText', frame: { x: 0, y: box.h, w: CELL_PX, h: ROW_PX } },
        ...{ binding: { scope: 'session', field: 'sessionTime' }, format: 'integer' },
        fallback: { mode: 'dash' },
      },
      {
        ...{ id: 'cars', type: 'repeater', list: { type: 'standingsAll' } },
        ...{ frame: { x: 0, y: 0, ...box }, rowCount: cars, rowHeight: ROW_PX, row },
      },
    ],
  };
}
