import type { Topic } from '../live/payloads.ts';
import type { DataBinding } from './binding.ts';
import { findDataPoint } from './find.ts';
import { topicsOfSelector } from './selectors.ts';

/** The topics with which the value can change. List rows bring their own values along. */
export function bindingTopics({ scope, field, selector }: DataBinding): Topic[] {
  if (scope === 'item' || scope === 'listRow') return ['session'];
  const point = findDataPoint(scope, field);
  const topics: Topic[] = [point?.topic ?? 'session'];
  // Values that the page works out itself come with the session; a championship row needs only its driver.
  const isReadHere = scope === 'session' ? !point?.derived : scope !== 'championship';
  if (isReadHere) topics.push(...(point?.extraTopics ?? []));
  if (selector && (scope === 'car' || point?.rowField)) topics.push(...topicsOfSelector(selector));
  return [...new Set(topics)];
}
