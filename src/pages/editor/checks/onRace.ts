// What stands on the race picture itself, with nothing behind it.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { type AnyText, isText } from '../doc/place/textRoles.ts';
import { backs, hasOwnGround } from './ground.ts';

interface OnRace {
  readonly element: AnyText;
  readonly listId?: string;
  /** In a row or a stack. */
  readonly isNested: boolean;
}

/** Texts whose letters bring nothing either that makes them stand out. */
export const textsOnRace = oncePer((doc: GraphicDoc) => textsIn(doc.elements, false, { isNested: false }));

type Place = Omit<OnRace, 'element'> & { readonly isLaidOut?: boolean };

function textsIn(elements: readonly GraphicElement[], isBacked: boolean, place: Place): OnRace[] {
  const { isLaidOut, ...where } = place;
  return elements.flatMap((element, index) => {
    if (element.off) return [];
    // A stack lays its layers side by side.
    const below = isLaidOut ? [] : elements.slice(0, index);
    const hasGround = isBacked || hasOwnGround(element) || below.some((other) => backs(other, element.frame));
    if (isText(element)) {
      const isBlank = element.type === 'text' && element.text.trim() === '';
      return hasGround || isBlank || isLegible(element.style) ? [] : [{ element, ...where }];
    }
    if (element.type === 'stack')
      return textsIn(element.children, hasGround, { ...where, isNested: true, isLaidOut: true });
    const inList = { listId: element.id, isNested: true };
    if (element.type === 'ticker') return textsIn(element.row, hasGround, inList);
    if (element.type !== 'repeater') return [];
    return [element.row, element.groupHeader ?? []].flatMap((part) => textsIn(part, hasGround, inList));
  });
}

/** Letters that bring what makes them stand out. */
export function isLegible({ textShadow, textStroke, glow, filters }: StyleSpec = {}): boolean {
  return !!textShadow || (textStroke?.width ?? 0) > 0 || (glow?.blur ?? 0) > 0 || !!filters?.dropShadow;
}

/** Whether a picture has something behind it. */
export function hasBacking({ elements }: Pick<GraphicDoc, 'elements'>, element: GraphicElement): boolean {
  const below = elements.slice(0, elements.indexOf(element));
  return hasOwnGround(element) || below.some((other) => backs(other, element.frame));
}
