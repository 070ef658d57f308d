// The cells that the rows of nearly every tower have. `minPx`: how small a long text may get.
import { car, when } from '../kit/data.ts';
import { type Box, dash, element, panel, shrink, value } from '../kit/elements.ts';
import { bound, type Look } from '../kit/look.ts';

/** Keeps thin figures readable on any ground. */
export const outlined: Look = { textStroke: [0.5, 'rgba(0,0,0,0.6)'] };

export const place = (id: string, box: Box, look: Look, minPx = 12) =>
  value(
    id,
    box,
    car('row', 'position'),
    { align: 'center', numerals: 'tabular', ...look },
    { format: 'integer', ...shrink(minPx) },
  );

/** The operator may choose whole names here. */
export const code = (id: string, box: Box, look: Look) =>
  value(id, box, car('row', 'driverName'), look, { format: 'abbrev3', ...shrink(12) });

export const surname = (id: string, box: Box, look: Look, minPx = 12) =>
  value(
    id,
    box,
    car('row', 'driverName'),
    { uppercase: true, ...look },
    { format: 'lastName', ...shrink(minPx) },
  );

export const gap = (id: string, box: Box, look: Look, minPx = 12) =>
  value(
    id,
    box,
    car('row', 'gapToLeaderSec'),
    { align: 'right', numerals: 'tabular', ...look },
    { format: 'raceGap', ...dash, ...shrink(minPx) },
  );

/** The logo of the team; a car whose team has none shows its number there. */
export const teamMark = (id: string, box: Box) => [
  element('image', id, box, { binding: car('row', 'teamLogo'), fit: 'contain' }),
  value(
    `${id}-number`,
    box,
    car('row', 'carNumber'),
    { ink: 'textDim', font: [16, 700], align: 'center' },
    { prefix: '#', ...shrink(12), visible: when(car('row', 'teamLogo'), 'isEmpty') },
  ),
];

export const teamBar = (id: string, box: Box, look: Look = {}) =>
  panel(id, box, { fill: bound(car('row', 'teamColor')), ...look });
