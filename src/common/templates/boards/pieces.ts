// What the screens and boards here have in common.

import { panel } from '../kit/elements.ts';
import { type Look, mixed, radial } from '../kit/look.ts';

export const medals = { gold: '#f0c000', silver: '#c8ced6', bronze: '#cd7f32' } as const;

/** The dark disc under the number of a place. */
export const medalPlate = (radius: number): Look => ({ fill: '#0c1016', radius });

/** Fills the picture in the panel colour, darker towards the corners. `centre`: how much of the colour is left there. */
export const vignette = (id: string, centre: number) =>
  panel(id, [0, 0, 1920, 1080], {
    fill: radial(
      [0, mixed('panel', centre, '#ffffff')],
      [0.5, 'panel'],
      [0.75, mixed('panel', 0.92, '#000000')],
      [1, mixed('panel', 0.75, '#000000')],
    ),
  });
