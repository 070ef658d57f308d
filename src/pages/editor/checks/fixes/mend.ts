// Repairs as findings bring them.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { withElements } from '../../doc/elements.ts';
import { mapElementsDeep } from '../../doc/mapElements.ts';
import { type AnyText, isText } from '../../doc/place/textRoles.ts';
import type { Mend } from '../findings.ts';

/**
 * Prefix of the text keys: `fixBy('fitNames', …)` gets the hint `control.te.check.fix.fitNames`.
 * The hint also tells the repairs of one finding apart when a key is pressed, so they need
 * different names.
 */
const check = 'control.te.check.';

/** `what`: names the text that says what it does. */
export const fixBy = (what: string, apply: Mend['apply']): Mend => ({
  labelKey: `${check}fix`,
  hintKey: `${check}fix.${what}`,
  apply,
});

/**
 * The label follows the spread, or the general one from `fixBy` would win.
 */
export const moveBy = (what: string, apply: Mend['apply']): Mend => ({
  ...fixBy(what, apply),
  labelKey: `${check}moveIt`,
});

/** Ways that have a name of their own. */
export const otherwiseBy = (
  what: 'moveIntoPanel' | 'panelBehind' | 'shadowText',
  apply: Mend['apply'],
): Mend => ({
  ...fixBy(what, apply),
  labelKey: `${check}altFix.${what}`,
});

type Change<E> = (element: E) => GraphicElement;

/** Wherever they stand. */
export function changeById(
  doc: GraphicDoc,
  ids: Iterable<string>,
  change: Change<GraphicElement>,
): GraphicDoc {
  // An iterable may be good for one pass only, so it is read into a set before the walk asks about
  // each element.
  const wanted = new Set(ids);
  return withElements(
    doc,
    mapElementsDeep(doc.elements, (element) => (wanted.has(element.id) ? change(element) : element)),
  );
}

/**
 * Ids of other elements are ignored, so `change` can count on getting a text.
 */
export const changeTexts = (doc: GraphicDoc, ids: Iterable<string>, change: Change<AnyText>): GraphicDoc =>
  changeById(doc, ids, (element) => (isText(element) ? change(element) : element));
