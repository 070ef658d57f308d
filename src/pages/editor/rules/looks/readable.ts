// Another ground needs other letters: colours for new looks, and texts that stay readable while a rule holds.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { ElementState, GraphicElement } from '#common/document/format/elements.ts';
import { colourOf, fillOf } from '#common/document/format/paints.ts';
import type { ColourValue, Frame } from '#common/document/format/style.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import type { ThemeColourKey } from '#common/domain/themes/colours.ts';
import { patched } from '#common/lib/patched.ts';
import { colourToHex, contrastRatio, minContrastFor, TEXT_CONTRAST } from '../../../core/theme/colour.ts';
import { applyConditionalStyles } from '../../../overlays/custom/conditionalStyles.ts';
import { type LookColours, measureColour } from '../../checks/measureColour.ts';
import { type HardText, textContrastFindings } from '../../checks/textContrast.ts';
import { changeElements, changeHeld, type Selection } from '../../doc/elements.ts';
import { isText } from '../../doc/place/textRoles.ts';
import { walkElements } from '../../doc/walk.ts';
import { pageRuler } from '../../graphic/textRuler.ts';
import { sameCondition } from '../showWhen/recognise.ts';
import { freshRuleId, isFull } from './ruleList.ts';
import { type RuleLook, removeRuleLook, setLookColour } from './ruleLooks.ts';

type Elements = readonly GraphicElement[];

/** The most striking first. */
const striking: readonly ThemeColourKey[] = ['accent', 'accent2', 'live', 'text', 'textDim'];
const candidates: readonly ThemeColourKey[] = [...striking, 'panel', 'strip'];

/** For a new look: one that nothing around it has. `siblings`: what stands beside the element. */
export function pickLookColour(
  look: RuleLook,
  element: GraphicElement,
  siblings: Elements,
  colours: LookColours,
): ColourValue {
  const near = siblings.filter((other) => other.id !== element.id && overlap(other.frame, element.frame));
  const texts = [...near.filter(({ style = {} }) => !fillOf(style)), element].filter(isText);
  if (look === 'fill') {
    const readable = readableFillToken(element, texts, colours);
    if (readable) return { token: readable };
  }
  const used =
    look === 'fill'
      ? texts.map(({ style = {} }) => colourOf(style, 'text'))
      : [...near, element].map(({ style = {} }) => {
          const fill = fillOf(style);
          return fill?.kind === 'solid' ? fill.color : undefined;
        });
  const isFree = (key: ThemeColourKey) => !used.some((one) => one && 'token' in one && one.token === key);
  return { token: candidates.find(isFree) ?? 'accent' };
}

/** The first on which all the texts can be read, or else that on which they can be read best. */
function readableFillToken(
  element: GraphicElement,
  texts: Elements,
  colours: LookColours,
): ThemeColourKey | undefined {
  const ruler = pageRuler();
  const measured = texts.filter(isText).flatMap((text) => {
    const { style = {} } = text;
    const ink = measureColour(colourOf(style, 'text') ?? { token: 'text' }, colours);
    const min = minContrastFor(ruler.styleOf(text));
    return ink && ink.a === 1 ? [{ ink: colourToHex(ink.rgb), min }] : [];
  });
  if (measured.length === 0) return undefined;
  const now = fillOf(element.style ?? {});
  const own = now?.kind === 'solid' && 'token' in now.color ? now.color.token : undefined;
  const judged = striking
    .filter((key) => key !== own && colours[key])
    .map((key) => ({
      key,
      worst: Math.min(...measured.map(({ ink, min }) => (contrastRatio(ink, colours[key] ?? '') ?? 0) / min)),
    }));
  const best = judged.toSorted((a, b) => b.worst - a.worst)[0];
  return (judged.find(({ worst }) => worst >= 1) ?? best)?.key;
}

function overlap(a: Frame, b: Frame): boolean {
  return a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h;
}

/** Gives texts that could hardly be read while the condition holds a colour for that time. `listId`: of whose row. */
export function keepReadable(
  doc: GraphicDoc,
  listId: string | undefined,
  condition: VisibilityCondition,
  colours: LookColours,
): { readonly doc: GraphicDoc; readonly texts: number } {
  const isSame = (when: VisibilityCondition) => sameCondition(when, condition);
  const hardBefore = new Set(
    textContrastFindings(
      whileHolding(doc, () => false),
      colours,
    ).map(({ element }) => element.id),
  );
  const place: Selection = { ids: [], ...(listId !== undefined && { listId }) };
  const hard = textContrastFindings(whileHolding(doc, isSame), colours).flatMap((found) => {
    const { element, fix, token } = found;
    const ink = inkOn(found, colours);
    const colour = ink ? { token: ink } : token ? { token } : fix && { raw: fix };
    const isNew = !hardBefore.has(element.id);
    return colour && isNew ? [{ id: element.id, colour }] : [];
  });
  const fixes = new Map(hard.map(({ id, colour }) => [id, colour]));
  let texts = 0;
  const next = changeElements(doc, { ...place, ids: [...fixes.keys()] }, (element) => {
    const colour = fixes.get(element.id);
    const states = colour && withTextColour(element.states ?? [], condition, colour);
    if (!states) return element;
    texts++;
    return { ...element, states };
  });
  return { doc: next, texts };
}

/** The look's letters. Where those can't be read, one of its grounds may write better than a shade that only just can be. */
const inks: readonly ThemeColourKey[] = ['text', 'panel', 'strip'];

/** For plain texts: others would lose what their colour says. */
function inkOn({ element, min, contrastOf }: HardText, colours: LookColours): ThemeColourKey | undefined {
  const own = colourOf(element.style ?? {}, 'text') ?? { token: 'text' };
  if (!('token' in own) || (own.token !== 'text' && own.token !== 'textDim')) return undefined;
  const judged = inks.map((key) => ({ key, contrast: contrastOf(colours[key] ?? '') }));
  const letters = judged.find(({ key, contrast }) => key === 'text' && contrast >= min);
  const [best] = judged.toSorted((a, b) => b.contrast - a.contrast);
  return letters?.key ?? (best && best.contrast >= TEXT_CONTRAST ? best.key : undefined);
}

/**
 * Takes back the colours that texts have for that time only because of what lies behind them then: for when that ground
 * changes or goes.
 */
export function withoutKeptColours(
  doc: GraphicDoc,
  listId: string | undefined,
  condition: VisibilityCondition,
  colours: LookColours,
): GraphicDoc {
  const isSame = (when: VisibilityCondition) => sameCondition(when, condition);
  const plain = (element: GraphicElement): GraphicElement => {
    const states = element.states?.flatMap((state) => {
      if (state.variant || !isSame(state.when)) return [state];
      const rest = removeRuleLook(state, 'textColour');
      return rest.style || rest.hide ? [rest] : [];
    });
    return patched(element, { states: states?.length ? states : undefined });
  };
  const texts = walkElements(doc).filter((found) => found.listId === listId && isText(found.element));
  const place: Selection = {
    ids: texts.map(({ element }) => element.id),
    ...(listId !== undefined && { listId }),
  };
  const bare = changeElements(doc, place, plain);
  const needed = textContrastFindings(whileHolding(bare, isSame), colours).map(({ element }) => element.id);
  return changeElements(doc, { ...place, ids: place.ids.filter((id) => needed.includes(id)) }, plain);
}

/** Null when it can't have another rule. */
export function withTextColour(
  states: readonly ElementState[],
  when: VisibilityCondition,
  colour: ColourValue,
): readonly ElementState[] | null {
  const at = states.findIndex((state) => !state.variant && sameCondition(state.when, when));
  const known = states[at];
  if (known) return states.with(at, setLookColour(known, 'textColour', colour));
  return isFull(states)
    ? null
    : [...states, setLookColour({ id: freshRuleId(states), when }, 'textColour', colour)];
}

/** As it looks while all rules with such a condition hold. */
export function whileHolding(doc: GraphicDoc, isSame: (when: VisibilityCondition) => boolean): GraphicDoc {
  const shown = (element: GraphicElement): GraphicElement => {
    const held = changeHeld(element, shown);
    const { style } = applyConditionalStyles(held.style ?? {}, held.states, isSame);
    return { ...held, style };
  };
  return { ...doc, elements: doc.elements.map(shown) };
}
