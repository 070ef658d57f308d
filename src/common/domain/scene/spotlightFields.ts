import { filledText, isCustIdKey, list, map, optional, record, required } from './section.ts';

export const MAX_SPOTLIGHT_FACTS = 8;

const fact = record({ label: filledText(24), value: required(filledText(60)) });

/** The operator's own facts about a driver, by member id. */
export const spotlightFields = optional(
  map(list(fact, { max: MAX_SPOTLIGHT_FACTS, filled: true }), { keys: isCustIdKey }),
);
