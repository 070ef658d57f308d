// What the scene configuration is, and how it is at first. Pages on air only read it: their build takes the value below
// in place of the tables that it comes from, so this file exports no other value.
import { type PatchOf, type RecordOf, section } from './section.ts';
import { sceneSections } from './sections.ts';

/**
 * All the operator's choices: what is on, where it stands, how it looks, what runs by itself. Never changed in place:
 * readers tell a change by identity.
 */
export type SceneConfig = RecordOf<typeof sceneSections>;
export type ScenePatch = NonNullable<PatchOf<typeof everything>>;

const everything = section(sceneSections);

export const defaultSceneConfig: SceneConfig = deepFreeze(everything.fallback);

function deepFreeze<T>(value: T): T {
  if (typeof value === 'object' && value !== null && !Object.isFrozen(value)) {
    Object.freeze(value);
    for (const item of Object.values(value)) deepFreeze(item);
  }
  return value;
}
