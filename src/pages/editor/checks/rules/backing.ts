// Texts that stand on the race picture itself, whose colours nobody knows beforehand.
import { canvasOffAir } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { colourToHex, contrastRatio } from '../../../core/theme/colour.ts';
import { hostPanelFor } from '../../doc/place/textHosts.ts';
import type { AnyText } from '../../doc/place/textRoles.ts';
import { colourOf } from '../../style/colourValue.ts';
import { moveTextsIntoPanels } from '../fixes/moveIntoPanels.ts';
import { type LookColours, measureColour } from '../measureColour.ts';
import { textsOnRace } from '../onRace.ts';
import { counted } from './places.ts';
import type { PreflightRule, Subject } from './types.ts';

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
      const panelFix = {
        kind: 'panelBehind' as const,
        radius: panelRadius(subject.doc),
        backs: Object.fromEntries(ids.map((id) => [id, 'panel' as const])),
      };
      const isMovable = moveTextsIntoPanels(subject.doc, ids, subject.context.texts) !== subject.doc;
      return [
        {
          text: counted('outsidePanels', ids.length),
          onAir: { key: `${air}outsidePanels` },
          items: ids.map((id) => ({ id })),
          ...(isMovable ? { fix: { kind: 'moveIntoPanel', ids }, otherFix: panelFix } : { fix: panelFix }),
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
    find({ doc, context: { colours } }: Subject) {
      const listed = new Set(besidePanels(doc).map(({ id }) => id));
      const texts = textsOnRace(doc).filter(({ element }) => !listed.has(element.id));
      if (texts.length === 0) return [];
      const shadows = Object.fromEntries(
        texts.map(({ element }) => [element.id, shadowFor(element, colours)]),
      );
      const backs = Object.fromEntries(
        Object.entries(shadows).map(([id, shadow]) => [
          id,
          shadow === DARK ? ('panel' as const) : ('text' as const),
        ]),
      );
      return [
        {
          text: counted('textOnRace', texts.length),
          onAir: { key: `${air}textOnRace` },
          items: texts.map(({ element, listId }) => ({
            id: element.id,
            ...(listId !== undefined && { listId }),
          })),
          fix: { kind: 'panelBehind', backs, radius: panelRadius(doc) },
          otherFix: { kind: 'shadowText', shadows },
        },
      ];
    },
  },
];

const DARK = '#000000';
const LIGHT = '#ffffff';
/** Of a new panel in a graphic that has none. */
const USUAL_RADIUS = 6;

/** That of the panels that are there. */
function panelRadius({ elements }: Pick<GraphicDoc, 'elements'>): number {
  const panel = elements.find(
    ({ type, off, style }) => type === 'panel' && !off && style?.radius !== undefined,
  );
  return panel?.style?.radius ?? USUAL_RADIUS;
}

/** Whichever stands out from the letters. */
function shadowFor({ style = {} }: AnyText, colours: LookColours): string {
  const letters = measureColour(colourOf(style, 'text') ?? { token: 'text' }, colours);
  if (!letters) return DARK;
  const ink = colourToHex(letters.rgb);
  return (contrastRatio(ink, DARK) ?? 21) >= (contrastRatio(ink, LIGHT) ?? 0) ? DARK : LIGHT;
}

/** Free texts of a graphic that has a panel for them. */
const besidePanels = oncePer((doc: GraphicDoc): readonly AnyText[] => {
  const texts = textsOnRace(doc).filter(({ isNested }) => !isNested);
  return texts.length > 0 && hostPanelFor(doc, undefined, null) ? texts.map(({ element }) => element) : [];
});
