// Surfaces that many graphics share: spread one into a look and change what differs there.
import { faded, type Look, linear, mixed, texture } from './look.ts';

/** Rules and edges: the whole colour would draw the eye from what they part. */
export const hairline = faded('line', 0.2);

/** Dark metal in the theme's panel colour, for headers and the chips of places. */
export const graphite: Look = {
  fill: linear(
    180,
    mixed('panel', 0.796, '#ffffff'),
    mixed('panel', 0.902, '#ffffff'),
    mixed('panel', 0.966, '#ffffff'),
  ),
  radius: 4,
  insets: [[0, 1, 0, 'rgba(255,255,255,0.14)']],
  materialId: 'graphite',
};

/** Metal in the accent colour; what stands on it has the colour "panel". */
export const accentChip: Look = {
  fill: linear(135, 'rgba(255,255,255,0.35)', [0.35, 'accent'], [1, mixed('accent', 0.82, '#000000')]),
  radius: 6,
  insets: [[0, 1, 0, 'rgba(255,255,255,0.4)']],
  materialId: 'metallic-accent',
};

/** Blurs the picture behind it, which costs the machine of the broadcast: one or two in a graphic. */
export const glass: Look = {
  fill: faded(mixed('panel', 0.975, '#ffffff'), 0.88),
  backdropBlur: 12,
  shadows: [[0, 8, 24, 'rgba(0,0,0,0.35)', -6]],
  border: hairline,
  borderWidth: 1,
  radius: 14,
  materialId: 'glass-frosted',
};

export const carbon: Look = {
  fill: texture('carbonFibre'),
  insets: [[0, 1, 2, 'rgba(255,255,255,0.06)']],
  radius: 8,
  materialId: 'carbon-fibre',
};

/** The cards of the broadcast look. */
export const broadcastCard: Look = {
  fill: linear(180, 'panel', mixed('panel', 0.97, '#ffffff')),
  radius: 6,
  shadows: [[0, 16, 40, 'rgba(0,0,0,0.55)']],
};
