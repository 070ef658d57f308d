import { type CarSelector, topicsOfSelector } from '#common/domain/data/selectors.ts';
import type { Topic } from '#common/domain/live/payloads.ts';

/** The topics with which the chosen car can change. A row brings its car along, but only a live element sees it change. */
export function selectorTopics(selector: CarSelector): readonly Topic[] {
  return selector.type === 'row' ? rowTopics : topicsOfSelector(selector);
}

const rowTopics: readonly Topic[] = ['session'];
