import type { GraphicDoc } from '#common/document/format/document.ts';
import type { ElementState } from '#common/document/format/elements.ts';
import type { ColourValue } from '#common/document/format/style.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import type { LookColours } from '../../checks/measureColour.ts';
import { activeElement, elementsIn, patchElements, type Selection } from '../../doc/elements.ts';
import { sameCondition } from '../showWhen/recognise.ts';
import { keepReadable, pickLookColour, withoutKeptColours } from './readable.ts';
import { freshRuleId, isFull } from './ruleList.ts';
import { addRuleLook, type RuleLook } from './ruleLooks.ts';

interface NewRule {
  readonly when: VisibilityCondition;
  readonly look: RuleLook;
  /** None: one that suits what stands around it. */
  readonly colour?: ColourValue;
}

/** Gives the selected element one more rule. `texts`: how many on it got a colour for that time, to stay readable. */
export function addRule(
  doc: GraphicDoc,
  selection: Selection,
  { when, look, colour }: NewRule,
  colours: LookColours,
): { readonly doc: GraphicDoc; readonly texts: number } {
  const element = activeElement(doc, selection);
  const { states = [], style } = element ?? {};
  if (!element || isFull(states)) return { doc, texts: 0 };
  const needsColour = look === 'fill' || look === 'textColour' || look === 'outline';
  const chosen =
    colour ??
    (needsColour ? pickLookColour(look, element, elementsIn(doc, selection.listId), colours) : undefined);
  const rule = addRuleLook({ id: freshRuleId(states), when }, look, style, chosen);
  const next = patchElements({ states: [...states, rule] })(doc, selection);
  return look === 'fill' ? keepReadable(next, selection.listId, when, colours) : { doc: next, texts: 0 };
}

/**
 * Puts a changed rule in its place; null takes it away. With its ground go the colours that texts had to get for it, and
 * they stay readable on the next one.
 */
export function changeRule(
  doc: GraphicDoc,
  selection: Selection,
  index: number,
  rule: ElementState | null,
  colours: LookColours,
): { readonly doc: GraphicDoc; readonly texts: number } {
  const { listId } = selection;
  const before = activeElement(doc, selection)?.states?.[index];
  const [was, now] = [before?.style?.fill, rule?.style?.fill];
  const hasOther = was !== now || !sameCondition(before?.when, rule?.when);
  const freed = before && was && hasOther ? withoutKeptColours(doc, listId, before.when, colours) : doc;
  const { states = [] } = activeElement(freed, selection) ?? {};
  const rules = rule ? states.with(index, rule) : states.toSpliced(index, 1);
  const changed = patchElements({ states: rules.length > 0 ? rules : undefined })(freed, selection);
  // Something else may have a ground for the time before.
  const times = [freed !== doc && before?.when, now && hasOther && rule?.when].filter((when) => !!when);
  return times.reduce(
    (kept, when) => {
      const next = keepReadable(kept.doc, listId, when, colours);
      return { doc: next.doc, texts: kept.texts + next.texts };
    },
    { doc: changed, texts: 0 },
  );
}
