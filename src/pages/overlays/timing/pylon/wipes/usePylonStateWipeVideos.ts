import { useSyncExternalStore } from 'react';
import type { OvalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { RACE_STATES, type RaceState } from '#common/domain/scene/raceStates.ts';
import { listeners } from '#common/lib/listeners.ts';

type Settings = Pick<OvalPylon, 'stateWipeVideos'>;
type Video = NonNullable<Settings['stateWipeVideos'][RaceState]>;

export interface PylonStateWipeVideos {
  /** Null when no moment has one. */
  videos: Partial<Record<RaceState, Video>> | null;
  /** How long each covers the tower, ms. */
  dwellMs: Partial<Record<RaceState, number>>;
}

/** Addresses that could not be played; they stay out while the page lives. */
let failed: ReadonlySet<string> = new Set();
const changes = listeners<void>();

/** The videos that cover the pylon tower at moments of the race, without those that have failed on this page. */
export function usePylonStateWipeVideos(
  settings: Settings,
): PylonStateWipeVideos & { onFail: (url: string) => void } {
  const broken = useSyncExternalStore(changes.subscribe, () => failed);
  return { ...playableVideos(settings, broken), onFail };
}

export function playableVideos(
  { stateWipeVideos }: Settings,
  broken: ReadonlySet<string>,
): PylonStateWipeVideos {
  const playable = RACE_STATES.flatMap((state): [RaceState, Video][] => {
    const video = stateWipeVideos[state];
    return video && !broken.has(video.url) ? [[state, video]] : [];
  });
  return {
    videos: playable.length > 0 ? Object.fromEntries(playable) : null,
    dwellMs: Object.fromEntries(playable.map(([state, video]) => [state, video.durationMs])),
  };
}

function onFail(url: string): void {
  if (failed.has(url)) return;
  failed = new Set([...failed, url]);
  changes.emit();
}
