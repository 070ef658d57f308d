// What stands on the race picture itself, with nothing behind it.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { type AnyText, isText } from '../doc/place/textRoles.ts';
import { backedShare, COVERED, FEW, hasOutline, hasOwnGround } from './ground.ts';
import { inFrames, type Letters } from './letters.ts';

interface OnRace {
  readonly element: AnyText;
  readonly listId?: string;
  /** In a row or a stack. */
  readonly isNested: boolean;
}

/** Texts whose letters bring nothing either that makes them stand out. */
export const textsOnRace = oncePer((doc: GraphicDoc) =>
  textsIn(doc.elements, false, { letters: inFrames, backed: COVERED, isNested: false }),
);

/** The same for the letters themselves: a long text may run out of its frame, and of the panel below it. */
export const lettersOnRace = (doc: GraphicDoc, letters: Letters): readonly OnRace[] =>
  textsIn(doc.elements, false, { letters, backed: 1 - FEW, isNested: false });

interface Place extends Omit<OnRace, 'element'> {
  readonly letters: Letters;
  /** Of the place of a text: so much has to lie on something. */
  readonly backed: number;
  readonly isLaidOut?: boolean;
}

function textsIn(elements: readonly GraphicElement[], isBacked: boolean, place: Place): OnRace[] {
  const { isLaidOut, letters, backed, ...where } = place;
  return elements.flatMap((element, index) => {
    if (element.off) return [];
    // A stack lays its layers side by side.
    const below = isLaidOut ? [] : elements.slice(0, index);
    const [rect, least] = isText(element) ? [letters.rectOf(element), backed] : [element.frame, COVERED];
    const hasGround = isBacked || hasOwnGround(element) || backedShare(below, rect) >= least;
    if (isText(element)) {
      const isBlank = element.type === 'text' && element.text.trim() === '';
      return hasGround || isBlank || isLegible(element.style) ? [] : [{ element, ...where }];
    }
    if (element.type === 'stack')
      return textsIn(element.children, hasGround, {
        ...where,
        letters,
        backed,
        isNested: true,
        isLaidOut: true,
      });
    const inList = { letters, backed, listId: element.id, isNested: true };
    if (element.type === 'ticker') return textsIn(element.row, hasGround, inList);
    if (element.type !== 'repeater') return [];
    return [element.row, element.groupHeader ?? []].flatMap((part) => textsIn(part, hasGround, inList));
  });
}

/** Letters that bring what makes them stand out. */
export function isLegible(style: StyleSpec = {}): boolean {
  const { textShadow, glow, filters } = style;
  return !!textShadow || hasOutline(style) || (glow?.blur ?? 0) > 0 || !!filters?.dropShadow;
}

/** Whether a picture has something behind it. */
export function hasBacking({ elements }: Pick<GraphicDoc, 'elements'>, element: GraphicElement): boolean {
  const below = elements.slice(0, elements.indexOf(element));
  return hasOwnGround(element) || backedShare(below, element.frame) >= COVERED;
}
