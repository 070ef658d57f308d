import type { GraphicDoc } from '#common/document/format/document.ts';
import type { ElementState } from '#common/document/format/elements.ts';
import type { ColourValue } from '#common/document/format/style.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import type { LookColours } from '../../checks/measureColour.ts';
import { activeElement, elementsIn, patchElements, type Selection } from '../../doc/elements.ts';
import { keepReadable, pickLookColour } from './readable.ts';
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

/** Puts a changed rule in its place. On another ground, the texts on it stay readable. */
export function changeRule(
  doc: GraphicDoc,
  selection: Selection,
  index: number,
  rule: ElementState,
  colours: LookColours,
): { readonly doc: GraphicDoc; readonly texts: number } {
  const { states = [] } = activeElement(doc, selection) ?? {};
  const next = patchElements({ states: states.with(index, rule) })(doc, selection);
  const { fill } = rule.style ?? {};
  return fill && fill !== states[index]?.style?.fill
    ? keepReadable(next, selection.listId, rule.when, colours)
    : { doc: next, texts: 0 };
}
