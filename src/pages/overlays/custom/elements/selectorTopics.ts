import { type CarSelector, topicsOfSelector } from '#common/domain/data/selectors.ts';
import type { Topic } from '#common/domain/live/payloads.ts';

/** The topics with which the chosen car can change; without any an element wouldn't even see the car of its row. */
export function selectorTopics(selector: CarSelector): readonly Topic[] {
  return selector.type === 'row' ? rowTopics : topicsOfSelector(selector);
}

const rowTopics: readonly Topic[] = ['session'];
