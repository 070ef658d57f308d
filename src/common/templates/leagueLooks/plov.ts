// The look of the Plov league: gold on black, with leaning plates.
import { derive } from '../kit/derive.ts';
import { type Look, linear } from '../kit/look.ts';
import type { LibraryTemplate } from '../types.ts';
import { leagueTemplate } from './leagueTemplate.ts';
import { tamsarFlagBanner, tamsarLeaderboard, tamsarLowerThird, tamsarStatusStrip } from './tamsar.ts';

/** A gold plate that leans forward; `lean` in percent of its width. */
export const goldPlate = (lean: number): Look => ({
  fill: '#e6c33f',
  clip: [
    [lean, 0],
    [100, 0],
    [100 - lean, 100],
    [0, 100],
  ],
});

/** Pale at its ends. */
export const goldRule: Look = { fill: linear(90, '#fff6d8', '#c6a606', '#fff6d8') };

// biome-ignore format: one corner after the other
const notched: Look['clip'] = [[0, 0], [100, 0], [100, 100], [54, 100], [50, 81.6], [46, 100], [0, 100]];

/**
 * The header runs from 122 to 160, with the title on its middle at 141, and the rows from 162 to
 * 575, 5 short of the body's end. The notch cuts 18.4 % of 38, about 7, into the header's lower
 * edge. Boxes inside the rows count from the row: the plate spans 34 to 66, and the name starts 6
 * after it. "#e6c33f" and "rgb(230,195,63)" are the same gold, so cap and header change together.
 */
const leaderboard = leagueTemplate(
  'Plov',
  'Leaderboard',
  derive(tamsarLeaderboard.doc.elements, ['talb-', 'pllb-'], {
    body: { box: [40, 120, 340, 460], look: { fill: 'rgba(6,7,10,0.9)', border: '#322c18' } },
    cap: { look: { fill: '#e6c33f' } },
    head: { box: [40, 122, 340, 38], look: { fill: 'rgb(230,195,63)', clip: notched } },
    title: { box: [40, 131, 340, 20], look: { ink: '#1a1404' } },
    rows: { box: [40, 162, 340, 413] },
    card: { look: { fill: 'rgba(10,12,17,0.9)' } },
    plate: { box: [34, 2, 32, 18], look: goldPlate(11), without: ['radius'] },
    num: { box: [34, 3, 32, 16], look: { ink: '#2a2206', italic: true } },
    name: { box: [72, 2, 174, 18] },
    gap: { look: { ink: '#e3dcc6' } },
  }),
);

/**
 * Only looks change, so every box stays where the Tamsar design has it. The tint behind the place
 * is the cap's gold, "#c6a606", at an alpha of 0.18.
 */
const lowerThird = leagueTemplate(
  'Plov',
  'LowerThird',
  derive(tamsarLowerThird.doc.elements, ['talt-', 'pllt-'], {
    cap: { look: { fill: '#c6a606' } },
    plate: { look: goldPlate(9) },
    num: { look: { ink: '#2a2206', italic: true } },
    team: { look: { ink: '#e8c84a' } },
    poscell: { look: { fill: 'rgba(198,166,6,0.18)' } },
    poslabel: { look: { ink: '#e8c84a' } },
  }),
);

/**
 * The rule's three colours stand at 0, 0.5 and 1, which puts the strong gold in the middle.
 */
const statusStrip = leagueTemplate(
  'Plov',
  'StatusStrip',
  derive(tamsarStatusStrip.doc.elements, ['tass-', 'plss-'], {
    card: { look: { fill: linear(180, 'rgba(10,12,17,0.9)', 'rgba(6,7,10,0.9)') } },
    cap: { look: goldRule },
    flag: { look: { ink: '#e8c84a' } },
    sub: { look: { ink: '#8a8062' } },
    clock: { look: { ink: '#ffffff' } },
    track: { look: { ink: '#8a8062' } },
    air: { look: { ink: '#8a8062' } },
  }),
);

/**
 * The line under the flag is fixed text of the design and names the league, so it needs its own
 * words here.
 */
const flagBanner = leagueTemplate(
  'Plov',
  'FlagBanner',
  derive(tamsarFlagBanner.doc.elements, ['tafb-', 'plfb-'], {
    card: { look: { fill: 'rgba(7,9,13,0.84)' } },
    cap: { look: { fill: '#e6c33f' } },
    label: { look: { ink: '#c6a606' } },
    sub: { look: { ink: '#e7e1d0' }, fields: { text: 'PLOV SIM SPORTS' } },
  }),
);

/**
 * The battle and the corner bug are in plovCards.ts, which imports the plate and the rule from
 * here; importing it back would close a circle.
 */
export const plovLook: readonly LibraryTemplate[] = [leaderboard, lowerThird, statusStrip, flagBanner];
