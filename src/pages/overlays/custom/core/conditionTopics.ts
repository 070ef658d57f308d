/*
 * Gathers the topics behind all bindings of a visibility condition, each topic once, and returns
 * the same array for the same condition object.
 */
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { bindingTopics } from '#common/domain/data/bindingTopics.ts';
import type { Topic } from '#common/domain/live/payloads.ts';

/**
 * Keyed by identity: a condition changed in place would keep its old topics.
 */
const known = new WeakMap<VisibilityCondition, readonly Topic[]>();
const none: readonly Topic[] = [];

/** The topics with which the condition can change. */
export function conditionTopics(condition: VisibilityCondition | null | undefined): readonly Topic[] {
  if (!condition) return none;
  const topics = known.get(condition) ?? [
    ...new Set(condition.all.flatMap(({ binding }) => bindingTopics(binding))),
  ];
  known.set(condition, topics);
  return topics;
}
