import { filledText, isCustIdKey, list, map, optional, record, required, type ValueOf } from './section.ts';

export const MAX_SPOTLIGHT_FACTS = 8;

const fact = record({ label: filledText(24), value: required(filledText(60)) });
export type SpotlightFact = ValueOf<typeof fact>;

/** The operator's own facts about a driver, by member id. */
export const spotlightFields = optional(
  map(list(fact, { max: MAX_SPOTLIGHT_FACTS, filled: true }), { keys: isCustIdKey }),
);
