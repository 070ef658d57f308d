/*
 * Builds the steppers that place and size what is drawn in the asphalt style, grouped under
 * headings for cars, box, number, gap and plate. Every stepper goes through one builder bound to
 * asphaltTune within the grid section. The car rows form a list of their own, because another
 * style's form uses them without the rest.
 */
import { grid } from '#common/domain/scene/grid.ts';
import { isReplaced } from '../kit/isReplaced.ts';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';

/**
 * The part is wrapped in asphaltTune again, since setGrid takes the shape of the whole grid
 * section.
 */
const tune = sectionRows(
  grid.fields.asphaltTune,
  (config) => config.grid.asphaltTune,
  (part, { setGrid }) => setGrid({ asphaltTune: part }),
);
/**
 * Shared by many rows. The car rows spread it into a new object to add their step, which leaves
 * this one unchanged.
 */
const px = { unit: 'px' };
const degrees = { unit: '°' };
/**
 * Labels repeat across groups: 'angle' names boxRotate, numRotate and gapRotate alike, so the
 * heading above a row tells which one is meant.
 */
const word = (name: string) => `control.ovf.grid.tune.${name}`;
const head = (name: string): FormRow => ({ kind: 'head', textKey: word(name) });

/**
 * Each row carries its own unused mark, so the mark goes along wherever the list is spread.
 */
export const carTuneRows: readonly FormRow[] = [
  tune.stepper('carW', word('carSize'), { ...px, step: 10, unused: isReplaced }),
  tune.stepper('carX', word('carX'), { ...px, step: 5, unused: isReplaced }),
  tune.stepper('carY', word('carSeat'), { ...px, step: 4, unused: isReplaced }),
];

/** Where everything stands that is painted on the road. */
export const asphaltTuneRows: readonly FormRow[] = [
  head('cars'),
  ...carTuneRows,
  tune.stepper('carSkew', word('carSkew'), degrees),
  tune.stepper('poleTop', word('poleTop'), { unit: '%' }),
  tune.stepper('twoTop', word('twoTop'), { unit: '%' }),
  head('box'),
  tune.stepper('boxRotate', word('angle'), degrees),
  tune.stepper('boxSkew', word('slant'), degrees),
  tune.stepper('boxW', word('width'), px),
  tune.stepper('boxH', word('height'), px),
  tune.stepper('boxX', word('right'), px),
  tune.stepper('boxY', word('down'), px),
  head('number'),
  tune.stepper('numSize', word('size'), px),
  tune.stepper('numRotate', word('angle'), degrees),
  tune.stepper('numX', word('right'), px),
  tune.stepper('numY', word('down'), px),
  head('gap'),
  tune.stepper('gapSize', word('size'), px),
  tune.stepper('gapRotate', word('angle'), degrees),
  tune.stepper('gapX', word('right'), px),
  tune.stepper('gapY', word('down'), px),
  head('plate'),
  tune.stepper('plateScale', word('size'), { as: 'percent', step: 5 }),
  tune.stepper('plateX', word('right'), px),
  tune.stepper('plateY', word('down'), px),
];
