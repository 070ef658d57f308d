// The cells that the rows of nearly every tower have. `minPx`: how small a long text may get.
import { car } from '../kit/data.ts';
import { type Box, dash, panel, shrink, value } from '../kit/elements.ts';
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

export const code = (id: string, box: Box, look: Look) =>
  value(id, box, car('row', 'driverName'), look, { format: 'abbrev3' });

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

export const teamBar = (id: string, box: Box, look: Look = {}) =>
  panel(id, box, { fill: bound(car('row', 'teamColor')), ...look });
