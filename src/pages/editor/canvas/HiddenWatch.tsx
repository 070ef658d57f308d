import equal from 'fast-deep-equal';
import { useEffect } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { conditionHolds } from '#common/document/visibility.ts';
import { conditionTopics } from '../../overlays/custom/core/conditionTopics.ts';
import { useLiveValue } from '../../overlays/custom/core/useLiveValue.ts';
import { createStore, type Store } from '../state/store.ts';

/** Elements whose condition doesn't hold at this moment, by id. */
export const hiddenNow: Store<readonly string[]> = createStore<readonly string[]>([]);

/** Stands inside of the graphic, as only there is known which popups show. */
export function HiddenWatch({ elements }: { elements: readonly GraphicElement[] }) {
  const waiting = elements.filter(({ visible, off }) => !off && (visible?.all.length ?? 0) > 0);
  const topics = [...new Set(waiting.flatMap(({ visible }) => conditionTopics(visible)))];
  const hidden = useLiveValue(
    topics,
    (context) => waiting.filter(({ visible }) => !conditionHolds(visible, context)).map(({ id }) => id),
    equal,
  );
  useEffect(() => {
    hiddenNow.set(hidden);
    return () => hiddenNow.set([]);
  }, [hidden]);
  return null;
}
