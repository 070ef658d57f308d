// Texts that stand on the race picture itself, whose colours nobody knows beforehand.
import { canvasOffAir } from '#common/document/format/canvas.ts';
import { elementDefaults } from '#common/document/format/defaults.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { patched } from '#common/lib/patched.ts';
import { hostPanelFor } from '../../doc/place/textHosts.ts';
import type { AnyText } from '../../doc/place/textRoles.ts';
import type { Mend } from '../findings.ts';
import { backingIn } from '../fixes/backing.ts';
import { changeById, changeTexts, fixBy, otherwiseBy } from '../fixes/mend.ts';
import { moveTextsIntoPanels } from '../fixes/moveIntoPanels.ts';
import { placePanelsBehind } from '../fixes/panelsBehind.ts';
import { withShadow } from '../fixes/textShadow.ts';
import { lettersIn } from '../letters.ts';
import { hasBacking, lettersOnRace, textsOnRace } from '../onRace.ts';
import { counted } from './places.ts';
import type { PreflightRule, Subject } from './types.ts';

/**
 * Finds texts and charts that stand on the race picture with nothing behind them, and offers to
 * put a ground there. besidePanels divides the texts between the first two rules: when
 * hostPanelFor finds a panel, the free texts go to the first, and the second reports those that
 * are left. A check gathers ids from the document it is given, while a mend gets the document as
 * it stands when the mend is applied, along with those ids.
 */
const air = 'control.te.check.air.';

export const backingRules: readonly PreflightRule[] = [
  {
    id: 'outside-panels',
    check: 'panels',
    category: 'layout',
    severity: 'advisory',
    find(subject) {
      const ids = besidePanels(subject.doc).map(({ id }) => id);
      if (ids.length === 0) return [];
      const { texts } = subject.context;
      return [
        {
          text: counted('outsidePanels', ids.length),
          onAir: { key: `${air}outsidePanels` },
          items: ids.map((id) => ({ id })),
          mends: [
            otherwiseBy('moveIntoPanel', (doc) => moveTextsIntoPanels(doc, ids, texts)),
            otherwiseBy('panelBehind', panelsBehind(subject, ids)),
          ],
        },
      ];
    },
  },
  {
    id: 'text-on-race',
    check: 'textContrast',
    category: 'layout',
    severity: 'advisory',
    applies: ({ doc }) => !canvasOffAir(doc),
    find(subject) {
      const { doc, context } = subject;
      // Texts that the rule above names are left out, so that one text does not get two findings
      // with different advice. When no panel can take them, this set is empty and they are
      // reported here.
      const listed = new Set(besidePanels(doc).map(({ id }) => id));
      const texts = lettersOnRace(doc, lettersIn(context.texts)).filter(
        ({ element }) => !listed.has(element.id),
      );
      if (texts.length === 0) return [];
      const ids = texts.map(({ element }) => element.id);
      // Takes the colours of the look once and then answers for one text at a time; the shadow
      // mend uses the shadow part of that answer.
      const backingOf = backingIn(context.colours);
      return [
        {
          text: counted('textOnRace', texts.length),
          onAir: { key: `${air}textOnRace` },
          items: texts.map(({ element, listId }) => ({
            id: element.id,
            ...(listId !== undefined && { listId }),
          })),
          mends: [
            fixBy('panelBehind', panelsBehind(subject, ids)),
            otherwiseBy('shadowText', (now) =>
              changeTexts(now, ids, (text) => withShadow(text, backingOf(text).shadow)),
            ),
          ],
        },
      ];
    },
  },
  {
    id: 'chart-on-race',
    check: 'textContrast',
    category: 'layout',
    severity: 'advisory',
    applies: ({ doc }) => !canvasOffAir(doc),
    find({ doc }) {
      // A chart that shows nothing but its grid is passed over: the defaults are overlaid with its
      // own axes and the grid is then forced off, so another axis setting must still be on.
      const ids = chartsOnRace(doc).map(({ id }) => id);
      if (ids.length === 0) return [];
      // The chart gets a ground of its own instead of a new panel behind it. Its other style
      // values are spread in first and stay as they are.
      const withGround = (chart: GraphicElement) =>
        patched(chart, { style: { ...chart.style, background: 'panel', radius: panelRadius(doc) } });
      return [
        {
          text: counted('chartOnRace', ids.length),
          onAir: { key: `${air}textOnRace` },
          items: ids.map((id) => ({ id })),
          mends: [fixBy('panelBehind', (now) => changeById(now, ids, withGround))],
        },
      ];
    },
  },
];

/** Their numbers are written in the colours of the look. */
const chartsOnRace = (doc: GraphicDoc) =>
  doc.elements.filter(
    (element) =>
      element.type === 'chart' &&
      !element.off &&
      Object.values({ ...elementDefaults.chart.axes, ...element.axes, grid: false }).some(Boolean) &&
      !hasBacking(doc, element),
  );

/**
 * Takes the subject and ids during the check and returns the function that runs later. Colours,
 * letters and radius come from the document that was checked, the elements from the one handed in.
 */
const panelsBehind =
  ({ doc, context }: Subject, ids: readonly string[]): Mend['apply'] =>
  (now) =>
    placePanelsBehind(now, ids, {
      backingOf: backingIn(context.colours),
      radius: panelRadius(doc),
      texts: context.texts,
    });

/** Of a new panel in a graphic that has none. */
const USUAL_RADIUS = 6;

/** That of the panels that are there. */
function panelRadius({ elements }: Pick<GraphicDoc, 'elements'>): number {
  // The first panel in the list that is on and sets a radius decides. With panels of no radius, 0
  // and 12, in this order, the answer is 0.
  const panel = elements.find(
    ({ type, off, style }) => type === 'panel' && !off && style?.radius !== undefined,
  );
  // A radius of 0 must survive here, as it means square corners; the usual one stands in just for
  // a missing value.
  return panel?.style?.radius ?? USUAL_RADIUS;
}

/** Free texts of a graphic that has a panel for them. */
const besidePanels = oncePer((doc: GraphicDoc): readonly AnyText[] => {
  // Texts nested in another element are not free to move into a panel, so they are left to
  // text-on-race.
  const texts = textsOnRace(doc).filter(({ isNested }) => !isNested);
  return texts.length > 0 && hostPanelFor(doc, undefined, null) ? texts.map(({ element }) => element) : [];
});
