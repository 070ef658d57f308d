// How the scene configuration takes changes and older or damaged records. Pages on air do without it.
import { isRecord } from '../../lib/isRecord.ts';
import { keepSame } from '../../lib/keepSame.ts';
import { foldOlderSettings } from './olderSettings.ts';
import { defaultSceneConfig, type SceneConfig, type ScenePatch } from './sceneConfig.ts';
import { type Field, read, section } from './section.ts';
import { sceneSections } from './sections.ts';

const everything = section(sceneSections);
const fieldOf: Readonly<Record<string, Field<unknown>>> = sceneSections;

/**
 * Any value from a file, a profile or another machine made a valid configuration. Keys that this version doesn't
 * know are kept, so that a newer version's settings survive an older start.
 */
export function normaliseSceneConfig(raw: unknown): SceneConfig {
  if (!isRecord(raw)) return defaultSceneConfig;
  const current = foldOlderSettings(raw);
  const unknown = Object.entries(current).filter(([key]) => !Object.hasOwn(fieldOf, key));
  return { ...Object.fromEntries(unknown), ...read(everything, current) };
}

/**
 * The configuration with a partial one laid over it. null clears a section; what the patch doesn't name keeps its
 * identity, and a patch that changes nothing gives the stored record itself.
 */
export function mergeSceneConfig(base: SceneConfig, patch: unknown): SceneConfig {
  if (!isRecord(patch)) return base;
  const stored: Readonly<Record<string, unknown>> = base;
  const merged: Record<string, unknown> = { ...base };
  let changed = false;
  for (const [key, change] of Object.entries(patch)) {
    const field = Object.hasOwn(fieldOf, key) ? fieldOf[key] : undefined;
    if (!field || change === undefined) continue;
    const value = keepSame(stored[key], read(field, field.join(stored[key], change)));
    if (Object.is(value, stored[key])) continue;
    changed = true;
    if (value === undefined) delete merged[key];
    else merged[key] = value;
  }
  return changed ? (merged as SceneConfig) : base;
}

/**
 * The patch that makes one configuration of another, naming only what differs. Sections that `to` doesn't name stay as
 * they are.
 */
export function scenePatchTo(
  from: SceneConfig | ScenePatch,
  to: Readonly<Record<string, unknown>>,
): ScenePatch {
  const before: Readonly<Record<string, unknown>> = from;
  const patch: Record<string, unknown> = {};
  for (const [key, field] of Object.entries(fieldOf)) {
    const next = keepSame(before[key], to[key]);
    if (next === undefined || Object.is(next, before[key])) continue;
    patch[key] = field.diff(before[key], next);
  }
  return patch;
}
