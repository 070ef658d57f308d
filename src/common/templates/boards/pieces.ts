// What the screens and boards here have in common.

import { type CarRef, car } from '../kit/data.ts';
import { type Box, panel } from '../kit/elements.ts';
import { bound, type Look, mixed, radial } from '../kit/look.ts';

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

type Edge = 'top' | 'left';

/** A strip in the colour of a car's team along the upper or left edge of a card, within the card's round corners. */
export function teamStrip(id: string, which: CarRef, edge: Edge, box: Box, cardRadius: number) {
  return panel(id, box, { fill: bound(car(which, 'teamColor')), clip: withinCorners(edge, box, cardRadius) });
}

/** The shape of a strip along an edge of a card with round corners. */
export function withinCorners(edge: Edge, [, , width, height]: Box, cardRadius: number) {
  const [long, thick] = edge === 'top' ? [width, height] : [height, width];
  const corner = [1, 0.6, 0.3, 0.1, 0].map((depth) => {
    const inset = cardRadius - Math.sqrt(cardRadius ** 2 - Math.max(0, cardRadius - depth * thick) ** 2);
    return [(inset / long) * 100, depth * 100] as const;
  });
  const shape = [...corner, ...corner.toReversed().map(([along, depth]) => [100 - along, depth] as const)];
  return edge === 'top' ? shape : shape.map(([along, depth]) => [depth, along] as const);
}
