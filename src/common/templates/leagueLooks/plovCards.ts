// More of the Plov look: battle and corner.
import { derive } from '../kit/derive.ts';
import { panel } from '../kit/elements.ts';
import type { LibraryTemplate } from '../types.ts';
import { leagueTemplate } from './leagueTemplate.ts';
import { goldPlate, goldRule } from './plov.ts';
import { tamsarBattle, tamsarCornerBug } from './tamsarBoards.ts';

/**
 * Ids begin with "pvbt-" here, not with "pl" as in plov.ts. Keys with a hyphen, such as 'l-cls',
 * need quotes; only the prefix is cut from an id.
 */
const battle = leagueTemplate(
  'Plov',
  'Battle',
  derive(tamsarBattle.doc.elements, ['tmbt-', 'pvbt-'], {
    cap: { look: { fill: '#c6a606' } },
    head: { look: { border: 'rgba(198,166,6,0.35)' } },
    tag: { look: { ink: '#e8c84a' } },
    for: { look: { ink: '#8a8062' } },
    'l-cls': { look: { ink: '#8a8062' } },
    gaptint: { look: { fill: 'rgba(198,166,6,0.14)' } },
    gapval: { look: { ink: '#e8c84a' } },
    'c-cls': { look: { ink: '#8a8062' } },
  }),
);

/**
 * The bell has no counterpart in the Tamsar design, so it is added after derive and carries its
 * full id. Coming last, it lies over the rest. It starts at 1884, 6 after the plate ends at 1804 +
 * 74 = 1878, and stops 12 before the card's edge at 1910. Its clip narrows from 72 % of the width
 * below to 36 % above.
 */
const cornerBug = leagueTemplate('Plov', 'CornerBug', [
  ...derive(tamsarCornerBug.doc.elements, ['tmcb-', 'pvcb-'], {
    card: { box: [1670, 36, 240, 50] },
    rule: { box: [1670, 36, 240, 2], look: goldRule },
    mark: {
      box: [1688, 45, 110, 32],
      look: { ink: '#e8c84a' },
      fields: { fallback: { mode: 'text', text: 'PLOV' } },
    },
    plate: { box: [1804, 44, 74, 34], look: goldPlate(10), without: ['radius', 'boxShadow'] },
    pos: {
      box: [1804, 47, 74, 28],
      look: { ink: '#1d1602', textShadow: [0, 1, 0, 'rgba(255,255,255,0.5)'] },
    },
  }),
  panel('pvcb-bell', [1884, 53, 14, 15], {
    fill: '#e6c33f',
    clip: [
      [32, 0],
      [68, 0],
      [86, 100],
      [14, 100],
    ],
    border: '#6e5a06',
    borderSides: { top: 2 },
  }),
]);

/**
 * Kept apart from plovLook, so whoever needs the whole look has to join both lists.
 */
export const plovCards: readonly LibraryTemplate[] = [battle, cornerBug];
