import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { HubOptions } from '../contracts.ts';

export interface StingHold {
  follow(config: SceneConfig): void;
  stop(): void;
}

/** Of graphics that were published before they said how long they stand, in ms. */
const USUAL_MS = 2000;
const LONGEST_MS = 10_000;

/** A sting covers the whole picture: whoever switches it on sees it once, then it leaves by itself. */
export function createStingHold(
  graphicOf: HubOptions['resolveGraphicDoc'],
  turnOff: (key: string) => void,
): StingHold {
  const timers = new Map<string, NodeJS.Timeout>();
  let followed: SceneConfig['features'] | null = null;

  function start(key: string) {
    const id = graphicIdOfKey(key);
    const graphic = id === null ? null : graphicOf?.(id);
    if (graphic?.isSting !== true) return;
    const ms = clamp(Number(graphic.stingMs) || USUAL_MS, 0, LONGEST_MS);
    timers.set(key, setTimeout(turnOff, ms, key));
  }

  return {
    follow({ features }) {
      if (features === followed) return;
      const before = followed;
      followed = features;
      for (const [key, timer] of timers) {
        if (features[key]) continue;
        clearTimeout(timer);
        timers.delete(key);
      }
      for (const [key, isOn] of Object.entries(features)) if (isOn && !before?.[key]) start(key);
    },
    stop() {
      for (const timer of timers.values()) clearTimeout(timer);
    },
  };
}
