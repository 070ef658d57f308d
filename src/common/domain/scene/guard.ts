import { isRecord } from '../../lib/isRecord.ts';
import { keepSame } from '../../lib/keepSame.ts';
import type { SceneConfig } from './sceneConfig.ts';

/** Every counter of fires, or the record that holds one as its `nonce`. */
const FIRES = [
  'stings.fire',
  'stings.previewFire',
  'leaderboard.popout.cleared',
  'leaderboard.popout.fire',
  'leaderboard.popout.previewFire',
  'boardTakeover.fire',
  'boardTakeover.previewFire',
  'ovalPylon.dock.fire',
  'ovalPylon.resultsPane.fire',
  'driverCard.sponsorVideo.fire',
  'morvat.fire',
  'qorPromo.fire',
  'zebSafetyCar.green',
  'sequenceFire',
].map((path) => path.split('.'));

/**
 * Keeps fires from going back: a page with an old copy would play a graphic again, or silence the next press. A
 * second fire at the same moment, from another page, gets the next number.
 */
export function guardSceneConfig(previous: SceneConfig, merged: SceneConfig): SceneConfig {
  return FIRES.reduce<SceneConfig>((config, path) => {
    const before = at(previous, path);
    const after = at(config, path);
    const kept = guardFire(before, after);
    return Object.is(kept, after) ? config : (withValue(config, path, kept) as SceneConfig);
  }, merged);
}

function guardFire(before: unknown, after: unknown): unknown {
  if (typeof before === 'number' && typeof after === 'number') return Math.max(before, after);
  if (!isRecord(before) || !isRecord(after)) return after;
  const last = Number(before.nonce);
  const next = Number(after.nonce);
  if (next < last) return before;
  const repeated = next === last && !Object.is(keepSame(before, after), before);
  return repeated ? { ...after, nonce: next + 1 } : after;
}

function at(value: unknown, path: readonly string[]): unknown {
  return path.reduce<unknown>((part, key) => (isRecord(part) ? part[key] : undefined), value);
}

function withValue(value: unknown, [key, ...rest]: readonly string[], item: unknown): unknown {
  if (key === undefined) return item;
  const record = isRecord(value) ? value : {};
  return { ...record, [key]: withValue(record[key], rest, item) };
}
