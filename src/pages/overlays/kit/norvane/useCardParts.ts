import equal from 'fast-deep-equal';
import { useCallback } from 'react';
import { norvaneCardPartOn } from '#common/domain/scene/norvane/cardPartOn.ts';
import type { NorvaneCard, NorvaneCardPart } from '#common/domain/scene/norvane/cards.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';

export type HasPart<C extends NorvaneCard> = (part: NorvaneCardPart<C>) => boolean;

/** Tells which parts of a card the operator has left on. The same function until he changes them. */
export function useCardParts<C extends NorvaneCard>(card: C): HasPart<C> {
  const cards = useSceneValue((config) => config.norvaneCards, equal);
  return useCallback((part) => norvaneCardPartOn(cards, card, part), [cards, card]);
}
