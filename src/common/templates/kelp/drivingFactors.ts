// The sponsor card of the Kelp league.
import { customFieldKey } from '../../domain/data/customFields.ts';
import { anyOf, session, when } from '../kit/data.ts';
import { element, hide, move, panel, shrink, text, value, words } from '../kit/elements.ts';
import type { Look } from '../kit/look.ts';
import { hairline } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { drivingFactorsId as collectionId, drivingFactorsFields } from './collections.ts';

const fading = { enter: move('fade', 320), exit: move('fade', 200) };
/**
 * Used twice: as the step between the card's elements, and as the delay of the upper panel. That
 * panel is first in the list and would start one step ahead of the lower one, so waiting 55 ms
 * itself brings both in together. This holds only while the two stay first and second.
 */
const staggerMs = 55;
/**
 * Only the way in takes the delay; both panels leave at once. Without an argument the motion has
 * no `delayMs` at all.
 */
const sliding = (delayMs?: number) => ({
  enter: move('slide right', 420, 'ease-out', delayMs),
  exit: move('fade', 240),
});

/**
 * Bindings in the order of the fields, so that index and row number agree. The type and both ids
 * go into the key and have to match what the collection declares.
 */
const points = drivingFactorsFields.points.map((fieldId) =>
  session(customFieldKey({ type: 'text', collectionId, fieldId })),
);
const sponsor = session(
  customFieldKey({ type: 'image', collectionId, fieldId: drivingFactorsFields.sponsor }),
);
/**
 * A field that was emptied and one that was never filled both count as no sponsor. The lower panel
 * shares this condition with the divider, so a sponsor without any points still has a surface
 * behind it.
 */
const hasSponsor = when(sponsor, 'neq', '');

/**
 * Look of both panels, each of which adds its own `clip`. They meet exactly, 128 + 388 = 516,
 * because at this opacity an overlap would show as a denser band. The clips are in percent of the
 * box: 3.21 of 560 wide and 4.64 of 388 high both cut 18 px off the corner.
 */
const body: Look = { background: 'panel', opacity: 0.96 };
const heading: Look = { fontId: 'kanit', italic: true };
const rule: Look = { fill: hairline };

// biome-ignore format: one element a line
const pointRows = points.flatMap((point, index) => {
  const number = index + 1;
  // Rows start at 526, 604 and 682 and keep their places, so a lone second point stands at 604
  // with a gap above it. The text box begins 6 higher and is 12 taller than the chip, which gives
  // both the same middle.
  const y = 526 + 78 * index;
  // For the chip and the divider below it, which have no value of their own to hide by. The
  // divider goes by the point above it, whether or not another follows.
  const visible = when(point, 'neq', '');
  return [
    text(`kelpdf-chip-${number}`, [1356, y, 44, 44], `${number}`, { ...heading, background: 'accent', ink: 'panel', font: [26, 900], align: 'center', clip: [[18.18, 0], [100, 0], [100, 81.82], [81.82, 100], [0, 100], [0, 18.18]] }, { name: `Point ${number} number`, visible, ...fading }),
    value(`kelpdf-line-${number}`, [1416, y - 6, 444, 56], point, { ink: 'text', font: [30, 700] }, { name: `Talking point ${number}`, ...hide, ...shrink(18), ...fading }),
    // The sponsor's own line follows the last one.
    ...(number < points.length ? [panel(`kelpdf-rule-${number}`, [1356, y + 60, 504, 1], rule, { name: 'Divider', visible, ...fading })] : []),
  ];
});

// biome-ignore format: one element a line
const sponsorCard = template('kelpSponsorDrivingFactors', {
  textName: 'kelpDrivingFactors',
  name: ['Driving factors', 'Fahrfaktoren', 'Factores de pilotaje', 'Fatores de pilotagem'],
  about: ['Up to three talking points and a sponsor beside the track, from a table that you fill', 'Bis zu drei Stichpunkte und ein Sponsor neben der Strecke, aus einer Tabelle, die Sie füllen', 'Hasta tres temas y un patrocinador junto al circuito, de una tabla que rellena usted', 'Até três tópicos e um patrocinador ao lado da pista, de uma tabela que você preenche'],
  category: 'kelpLook',
  purpose: 'sponsors',
  customData: 'kelpDrivingFactors',
  staggerMs,
  elements: [
    // Both halves come at once.
    panel('kelpdf-body', [1328, 128, 560, 388], { ...body, clip: [[3.21, 0], [100, 0], [100, 100], [0, 100], [0, 4.64]] }, { name: 'Panel', ...sliding(staggerMs) }),
    panel('kelpdf-body-points', [1328, 516, 560, 332], { ...body, clip: [[0, 0], [100, 0], [100, 94.58], [96.79, 100], [0, 100]] }, { name: 'Panel (talking points)', visible: anyOf(...points.map((point) => when(point, 'neq', '')), hasSponsor), ...sliding() }),
    panel('kelpdf-slash', [1346, 128, 150, 6], { background: 'accent' }, { name: 'Accent slash', ...fading }),
    text('kelpdf-title', [1356, 158, 504, 60], words('DRIVING FACTORS', 'FAHRFAKTOREN', 'FACTORES DE PILOTAJE', 'FATORES DE PILOTAGEM'), { ...heading, ink: 'text', font: [46, 900], uppercase: true, letterSpacing: 0.5 }, { name: 'Title', ...shrink(26), ...fading }),
    panel('kelpdf-title-rule', [1356, 228, 504, 1], rule, { name: 'Title divider', ...fading }),
    element('trackMap', 'kelpdf-map', [1356, 246, 504, 250], { name: 'Track outline', showCars: false, thickness: 1.5, ...fading, enter: move('fade', 520, undefined, 120) }, { ink: 'text', opacity: 0.92 }),
    ...pointRows,
    panel('kelpdf-sponsor-rule', [1356, 744, 504, 1], rule, { name: 'Sponsor divider', visible: hasSponsor, ...fading }),
    element('image', 'kelpdf-sponsor', [1356, 758, 504, 56], { name: 'Sponsor logo', binding: sponsor, fit: 'contain', ...fading }),
  ],
});

/**
 * The test takes the card from index 0, so it has to stay first if others join.
 */
export const kelpLook: readonly LibraryTemplate[] = [sponsorCard];
