// Whether the letters of a graphic can be read on what it draws behind them, also while a rule gives them another look.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { ColourValue } from '#common/document/format/style.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { patched } from '#common/lib/patched.ts';
import type { ElementRef } from '../../doc/elements.ts';
import { contains } from '../../doc/place/freeSpot.ts';
import { isText } from '../../doc/place/textRoles.ts';
import { walkElements } from '../../doc/walk.ts';
import { whileHolding, withTextColour } from '../../rules/looks/readable.ts';
import { sameCondition } from '../../rules/showWhen/recognise.ts';
import { colourPatch } from '../../style/colourValue.ts';
import { changeTexts, fixBy } from '../fixes/mend.ts';
import { isMeasurable } from '../ground.ts';
import { lettersIn } from '../letters.ts';
import { type HardText, partsOf, textContrastFindings } from '../textContrast.ts';
import { refOf } from './content.ts';
import { counted } from './places.ts';
import { seenVisits } from './texts.ts';
import type { PreflightRule, Subject } from './types.ts';

/**
 * Reports letters that are hard to read in three cases: measured against what lies behind them, on
 * grounds whose effects make measuring impossible, and while the condition of a state holds.
 * hardTexts does the measuring for the first and the third. The third runs it on the document as
 * it is and again for each different condition, and keeps the texts that fail just in the second
 * run.
 */
const air = 'control.te.check.air.';

export const contrastRules: readonly PreflightRule[] = [
  {
    id: 'text-contrast',
    check: 'textContrast',
    category: 'layout',
    severity: 'advisory',
    find(subject) {
      const hard = hardTexts(subject);
      if (hard.length === 0) return [];
      // A token of the look is preferred to a raw colour. A text with neither is still counted and
      // listed, but has no entry here, so the mend does not touch it.
      const colours = new Map(
        hard.flatMap(({ element, token, fix }): [string, ColourValue][] => {
          if (token) return [[element.id, { token }]];
          return fix ? [[element.id, { raw: fix }]] : [];
        }),
      );
      return [
        {
          text: counted('textContrast', hard.length),
          onAir: { key: `${air}textContrast` },
          items: refsOf(
            subject,
            hard.map(({ element }) => element.id),
          ),
          mends: [
            fixBy('textContrast', (doc) =>
              changeTexts(doc, colours.keys(), (text) =>
                patched(text, {
                  style: patched(text.style ?? {}, colourPatch('text', colours.get(text.id))),
                }),
              ),
            ),
          ],
        },
      ];
    },
  },
  {
    id: 'text-contrast-effects',
    check: 'textContrast',
    category: 'layout',
    severity: 'advisory',
    find(subject) {
      const { ids: known } = subject.context.templates;
      // Elements whose ids belong to the ready templates are left out; their effects came with the
      // design.
      const ids = unmeasurableTexts(subject.doc.elements).filter((id) => !known.has(id));
      if (ids.length === 0) return [];
      return [
        {
          text: counted('contrastEffects', ids.length),
          onAir: { key: `${air}contrastEffects` },
          items: refsOf(subject, ids),
        },
      ];
    },
  },
  {
    id: 'rule-contrast',
    check: 'textContrast',
    category: 'layout',
    severity: 'advisory',
    find(subject) {
      const hard = hardWhileRulesHold(subject);
      if (hard.length === 0) return [];
      // One text can fail under several conditions. It is counted and listed once, while the mend
      // goes through hard itself, as each condition needs its own colour.
      const ids = [...new Set(hard.map(({ element }) => element.id))];
      return [
        {
          text: counted('ruleContrast', ids.length),
          onAir: { key: `${air}ruleContrast` },
          items: refsOf(subject, ids),
          mends: [fixBy('ruleTextContrast', (doc) => hard.reduce(withColourWhile, doc))],
        },
      ];
    },
  },
];

/**
 * Measures the whole document and then keeps the texts that seenVisits returns. The order of the
 * findings is that of textContrastFindings.
 */
function hardTexts({ doc, context }: Subject): readonly HardText[] {
  const seen = new Set(seenVisits(doc).map(({ element }) => element.id));
  return textContrastFindings(doc, context.colours, lettersIn(context.texts)).filter(({ element }) =>
    seen.has(element.id),
  );
}

/**
 * Finds the list an element belongs to by its id and keeps the order of the ids given. An id the
 * walk does not meet still gets a reference, without a list.
 */
function refsOf({ doc }: Subject, ids: readonly string[]): readonly ElementRef[] {
  const refs = new Map(walkElements(doc).map((visit) => [visit.element.id, refOf(visit)]));
  return ids.map((id) => refs.get(id) ?? { id });
}

/**
 * Walks down the tree and returns the ids of texts whose own style, a container around them or a
 * sibling beneath them cannot be measured. Once isInside is true it stays so for everything
 * further down.
 */
function unmeasurableTexts(elements: readonly GraphicElement[], isInside = false): readonly string[] {
  return elements.flatMap((element, index) => {
    const { style = {}, frame, off } = element;
    // An element that is off drops out together with all it contains.
    if (off) return [];
    const isChanged = isInside || !isMeasurable(style);
    if (!isText(element)) return partsOf(element).flatMap((part) => unmeasurableTexts(part, isChanged));
    // Siblings earlier in the list are asked, and they must contain the whole frame. A text listed
    // after a blurred panel and inside it is returned; listed before it, or only partly over it,
    // the text is not.
    const isOnChanged = elements
      .slice(0, index)
      .some((other) => !other.off && !isMeasurable(other.style ?? {}) && contains(other.frame, frame));
    return isChanged || isOnChanged ? [element.id] : [];
  });
}

/** A colour that can be read for as long as the rule holds. */
function withColourWhile(doc: GraphicDoc, { element: { id }, when, fix }: HardWhile): GraphicDoc {
  // Without a colour that helps, the document passes on unchanged, so the reduce in the mend can
  // go on with the next entry.
  if (!fix) return doc;
  return changeTexts(doc, [id], (text) => {
    const states = withTextColour(text.states ?? [], when, { raw: fix });
    return states ? patched(text, { states }) : text;
  });
}

/**
 * A text together with one condition under which it fails. The same text occurs once for each such
 * condition, and the mend uses the condition to find the state to recolour.
 */
interface HardWhile extends HardText {
  readonly when: VisibilityCondition;
}

/** Those that can be read while no rule holds, and not while this one does. */
function hardWhileRulesHold(subject: Subject): readonly HardWhile[] {
  const { doc } = subject;
  // States that set a style and no variant are tried; the others have no part in this rule.
  const conditions = seenVisits(doc)
    .flatMap(({ element }) => element.states ?? [])
    .filter(({ style, variant }) => style && !variant)
    .map(({ when }) => when);
  // Keeps the first of equal conditions: A, B, A becomes A, B. Without this the same text would be
  // measured and mended twice for A.
  const different = conditions.filter(
    (when, index) => conditions.findIndex((other) => sameCondition(other, when)) === index,
  );
  if (different.length === 0) return [];
  // Texts that are already hard with no rule holding belong to text-contrast and are taken out
  // below.
  const before = new Set(hardTexts(subject).map(({ element }) => element.id));
  return different.flatMap((when) => {
    // States with this same condition are made to hold together, wherever they are in the
    // document. Conditions are tried one after another, not in combination.
    const held = whileHolding(doc, (other) => sameCondition(other, when));
    return hardTexts({ ...subject, doc: held })
      .filter(({ element }) => !before.has(element.id))
      .map((hard) => ({ ...hard, when }));
  });
}
