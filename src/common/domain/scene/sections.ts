import { movers } from './movers.ts';
import type { RecordOf } from './section.ts';

/** Every key of the scene configuration, in alphabetical order. `optional(…)` = absent until set. */
export const sceneSections = {
  movers,
};

/** All the operator's choices: what is on, where it stands, how it looks, what runs by itself. Never changed in place. */
export type SceneConfig = RecordOf<typeof sceneSections>;
