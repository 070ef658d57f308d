import type { Translate } from '#common/lib/translateType.ts';

/** What the service left out of a look when it stored it: a newer version may know these parts. */
export interface SaveDrops {
  readonly sceneKeys: readonly string[];
  readonly slotCount: number;
}

const MOST_NAMED = 3;

/** Null when all was stored. */
export function saveDropsIn(answer: object): SaveDrops | null {
  const { droppedSceneKeys = [], droppedSlotIds = [] } = answer as {
    readonly droppedSceneKeys?: readonly string[];
    readonly droppedSlotIds?: readonly string[];
  };
  if (droppedSceneKeys.length + droppedSlotIds.length === 0) return null;
  // They say where it stood: "sceneStyles.leaderboard".
  const sceneKeys = new Set(droppedSceneKeys.map((place) => place.slice(place.indexOf('.') + 1)));
  return { sceneKeys: [...sceneKeys], slotCount: droppedSlotIds.length };
}

/** In one line; empty when nothing was left out. */
export function saveDropsSummary({ sceneKeys, slotCount }: SaveDrops, t: Translate): string {
  const named = sceneKeys.slice(0, MOST_NAMED).join(', ');
  const count = sceneKeys.length - MOST_NAMED;
  const list = count > 0 ? t('control.te.saveDrops.more', { list: named, count }) : named;
  return [
    named && t('control.te.saveDrops.graphics', { list }),
    slotCount > 0 && t('control.te.saveDrops.parts', { count: slotCount }),
  ]
    .filter(Boolean)
    .join(' ');
}
