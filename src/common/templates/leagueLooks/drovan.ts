// The look of the Drovan series: navy and silver.

import { derive } from '../kit/derive.ts';
import { type Look, linear } from '../kit/look.ts';
import type { LibraryTemplate } from '../types.ts';
import { leagueTemplate } from './leagueTemplate.ts';
import {
  rastilBattle,
  rastilCornerBug,
  rastilFlagBanner,
  rastilLeaderboard,
  rastilLowerThird,
  rastilStatusStrip,
} from './rastil.ts';

/**
 * Ink for what stands on silver: the title, the places and the number of the lower third.
 */
const navy = '#000853';
/**
 * Ink for the main words on the dark cards.
 */
const silver = '#c3c9d3';
/**
 * Ink for the lesser words on the dark cards.
 */
const grey = '#8f97ac';

/**
 * Sets no radius: most callers add one, and the status strip keeps what its base has.
 */
const card = (...[x, y, blur]: readonly [x: number, y: number, blur: number]): Look => ({
  fill: linear(180, '#102254', '#061234'),
  shadows: [[x, y, blur, 'rgba(0,0,0,0.6)']],
});
/**
 * Stops without a place go by their index, so the outer two land at 0 and 2 / 2 = 1, around the
 * one set at 0.6.
 */
const band: Look = { fill: linear(90, '#dbe0e8', [0.6, '#b7bfca'], '#dbe0e8') };
/**
 * For bands on top of cards with a radius of 2: only the upper corners are round, as the lower
 * edge meets the card.
 */
const roundBand: Look = { ...band, radiusCorners: { tl: 2, tr: 2 } };
/** A silver plate that leans forward; `lean` in percent of its width. */
const plate = (lean: number): Look => ({
  fill: '#c9cfd8',
  clip: [
    [lean, 0],
    [100, 0],
    [100 - lean, 100],
    [0, 100],
  ],
});
/**
 * A plate's look sets neither field, so those of the Rastil element would stay under the leaning
 * shape unless they are taken out.
 */
const flat = { without: ['radius', 'boxShadow'] } as const;
/**
 * Null drops an element. All six graphics spread this, so the four ids belong to each Rastil
 * design used here.
 */
const noStars = { star1: null, star2: null, star3: null, star4: null };

/**
 * Keys are the ids of the Rastil design without their prefix, those inside the rows included;
 * "postab" ends up as "drovanlb-plate". The title keeps 10 free above and below: 20 high in a
 * header of 40. A lean of 19.2 puts the plate's corners at 19.2 and 100 above, 80.8 and 0 below.
 */
const leaderboard = leagueTemplate(
  'Drovan',
  'Leaderboard',
  derive(rastilLeaderboard.doc.elements, ['rastillb-', 'drovanlb-'], {
    body: {
      look: { fill: '#0c1c4a', radius: 2, border: '#26305e', shadows: [[0, 16, 44, 'rgba(0,0,0,0.6)']] },
    },
    cap: null,
    head: {
      box: [40, 120, 340, 40],
      look: {
        fill: linear(180, '#f4f6fa', [0.55, '#dbe0e8'], '#bcc4d0'),
        radiusCorners: { tl: 2, tr: 2 },
        border: navy,
        borderSides: { bottom: 2 },
        insets: [[0, 1, 0, 'rgba(255,255,255,0.7)']],
      },
    },
    title: { box: [40, 130, 340, 20], look: { ink: navy, letterSpacing: 1 } },
    card: { look: { fill: '#102254' } },
    postab: { as: 'plate', look: plate(19.2), ...flat },
    // Two figures have to keep clear of the plate's slopes.
    pos: { look: { ink: navy, font: [13, 800], letterSpacing: -0.3 } },
    num: { look: { ink: silver } },
    name: { look: { ink: '#ffffff' } },
    gap: { look: { ink: '#ffffff' } },
    ...noStars,
  }),
);

/**
 * The band ends at 860 + 3 = 863, where the plate begins, so moving one means moving the other.
 * The plate leans by 6.25 % of 96, which is 6. The label and the place have different widths but
 * share the middle 790.
 */
const lowerThird = leagueTemplate(
  'Drovan',
  'LowerThird',
  derive(rastilLowerThird.doc.elements, ['rastillt-', 'drovanlt-'], {
    card: { look: { ...card(0, 14, 38), radius: 2 }, without: ['clipPath'] },
    cap: { as: 'band', box: [120, 860, 720, 3], look: roundBand },
    plate: { box: [123, 863, 96, 99], look: plate(6.25), ...flat },
    num: { look: { ink: navy }, without: ['textShadow'] },
    name: { look: { letterSpacing: 0.5 } },
    team: { look: { ink: silver } },
    poscell: { look: { fill: 'rgba(195,201,211,0.14)' }, without: ['clipPath'] },
    poslabel: { box: [730, 888, 120, 16], look: { ink: silver } },
    pos: { box: [740, 906, 100, 34] },
    ...noStars,
  }),
);

/**
 * The card gets no radius here, hence the band with square corners. Track and air stand in one
 * column, 58 to 80 and 82 to 104, and end 16 before the band does at 1210.
 */
const statusStrip = leagueTemplate(
  'Drovan',
  'StatusStrip',
  derive(rastilStatusStrip.doc.elements, ['rastilss-', 'drovanss-'], {
    card: { look: card(0, 14, 38) },
    cap: { as: 'band', box: [710, 48, 500, 3], look: band },
    flag: { look: { ink: silver } },
    sub: { look: { ink: grey } },
    clock: { look: { ink: '#d7dbe4' }, without: ['textShadow'] },
    track: { box: [1078, 58, 116, 22], look: { ink: grey } },
    air: { box: [1078, 82, 116, 22], look: { ink: grey } },
    ...noStars,
  }),
);

/**
 * The text of "sub" is part of the element, where the league's name from leagueTemplate doesn't
 * reach, so it has to be replaced here. The flag begins at 61, 2 below the band.
 */
const flagBanner = leagueTemplate(
  'Drovan',
  'FlagBanner',
  derive(rastilFlagBanner.doc.elements, ['rastilfb-', 'drovanfb-'], {
    card: { look: { ...card(0, 18, 44), radius: 2 } },
    cap: { as: 'band', box: [760, 56, 400, 3], look: roundBand },
    flag: { box: [760, 61, 400, 6] },
    label: { look: { ink: silver } },
    sub: { look: { ink: grey }, fields: { text: 'DROVAN GT1 TEMPEST' } },
    ...noStars,
  }),
);

/**
 * The band keeps the id "cap" here, as no new name is given. It ends at 891, where the header
 * starts.
 */
const battle = leagueTemplate(
  'Drovan',
  'Battle',
  derive(rastilBattle.doc.elements, ['rastilbt-', 'drovanbt-'], {
    card: { look: { ...card(0, 14, 38), radius: 2 } },
    cap: { box: [48, 888, 380, 3], look: roundBand },
    head: { box: [48, 891, 380, 29], look: { fill: '#061234', border: 'rgba(195,201,211,0.3)' } },
    tag: { look: { ink: silver } },
    for: { box: [144, 897.5, 160, 15], look: { ink: grey } },
    'l-cls': { look: { ink: grey } },
    gaptint: { look: { fill: 'rgba(195,201,211,0.14)' } },
    gapval: { look: { ink: '#d7dbe4' } },
    'c-cls': { look: { ink: grey } },
    ...noStars,
  }),
);

/**
 * The plate leans by 8.3 % of 72, about 6 as in the lower third. The place sits 3 inside it above
 * and below: 47 to 75 within 44 to 78. The fallback is a word of the league too, so it changes
 * with the look.
 */
const cornerBug = leagueTemplate(
  'Drovan',
  'CornerBug',
  derive(rastilCornerBug.doc.elements, ['rastilcb-', 'drovancb-'], {
    card: { look: { ...card(0, 8, 22), radius: 2 } },
    rule: { as: 'band', box: [1680, 36, 230, 3], look: roundBand },
    mark: { look: { ink: silver }, fields: { fallback: { mode: 'text', text: 'DROVAN' } } },
    plate: { box: [1822, 44, 72, 34], look: plate(8.3), ...flat },
    pos: { box: [1822, 47, 72, 28], look: { ink: navy } },
    ...noStars,
  }),
);

export const drovanLook: readonly LibraryTemplate[] = [
  leaderboard,
  lowerThird,
  statusStrip,
  flagBanner,
  battle,
  cornerBug,
];
