// The table that the sponsor card of the Kelp league reads.
import type { CustomDataCollection } from '../../document/data/types.ts';
import type { Translate } from '../../lib/translateType.ts';
import type { InFour } from '../types.ts';

/**
 * The table of texts and the lookups through `t` both build their keys from this, so the two can't
 * drift apart.
 */
const prefix = 'control.builder.kelp.df';

/**
 * Each entry goes English, German, Spanish, Portuguese. The numbers in `line1` to `line3` and
 * `sample1` to `sample3` are counted from `points` when they are looked up. As the type takes any
 * string for a key, the compiler doesn't notice a missing one.
 */
export const drivingFactorsTexts: Readonly<Record<string, InFour>> = {
  [`${prefix}.collection`]: [
    'Driving factors',
    'Fahrfaktoren',
    'Factores de pilotaje',
    'Fatores de pilotagem',
  ],
  [`${prefix}.line1`]: ['Talking point 1', 'Stichpunkt 1', 'Tema 1', 'Tópico 1'],
  [`${prefix}.line2`]: ['Talking point 2', 'Stichpunkt 2', 'Tema 2', 'Tópico 2'],
  [`${prefix}.line3`]: ['Talking point 3', 'Stichpunkt 3', 'Tema 3', 'Tópico 3'],
  [`${prefix}.sponsor`]: ['Sponsor logo', 'Sponsorenlogo', 'Logo del patrocinador', 'Logo do patrocinador'],
  [`${prefix}.sample1`]: [
    'Brake late into turn 1',
    'Spät bremsen vor Kurve 1',
    'Frenar tarde en la curva 1',
    'Frear tarde na curva 1',
  ],
  [`${prefix}.sample2`]: [
    'Save the tyres early on',
    'Reifen anfangs schonen',
    'Cuidar los neumáticos al principio',
    'Poupar os pneus no início',
  ],
  [`${prefix}.sample3`]: [
    'One stop or two?',
    'Ein Stopp oder zwei?',
    '¿Una parada o dos?',
    'Uma parada ou duas?',
  ],
};

export const drivingFactorsId = 'cd-kelp-driving-factors';
/**
 * The order decides the numbers: index 0 gets the name `line1`, the words of `sample1` and the
 * card's first row. A fourth id would need `line4` and `sample4`, and room on the card: its row
 * would start at y 760, below the sponsor's divider at 744.
 */
const points = ['cd-kelp-df-1', 'cd-kelp-df-2', 'cd-kelp-df-3'] as const;
export const drivingFactorsFields = { points, sponsor: 'cd-kelp-df-sponsor' } as const;

/** Without rows: an operator's own are never written over. */
export function drivingFactorsCollections(t: Translate): CustomDataCollection[] {
  return [
    {
      id: drivingFactorsId,
      name: t(`${prefix}.collection`),
      scope: 'broadcast',
      fields: [
        ...points.map((id, index) => ({ id, name: t(`${prefix}.line${index + 1}`), type: 'text' as const })),
        { id: drivingFactorsFields.sponsor, name: t(`${prefix}.sponsor`), type: 'image' },
      ],
      rows: {},
    },
  ];
}

/** The same with words to show, for pictures of the card. */
export function drivingFactorsPreview(t: Translate): CustomDataCollection[] {
  // Pairs of field id and text, such as `cd-kelp-df-1` with `sample1`. The sponsor gets none, so
  // its divider stays away in the preview.
  const samples = points.map((id, index) => [id, t(`${prefix}.sample${index + 1}`)]);
  return drivingFactorsCollections(t).map((collection) => ({
    ...collection,
    rows: { broadcast: Object.fromEntries(samples) },
  }));
}
