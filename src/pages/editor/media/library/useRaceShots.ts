import { useCallback, useEffect, useState } from 'react';
import type { LibraryItem } from '#common/domain/mediaLibrary.ts';
import { requestGrabShot } from '../../../control/director/requestGrabShot.ts';
import { useStore } from '../../state/store.ts';
import { loadMediaLibrary, mediaLibrary } from './mediaLibrary.ts';

export interface RaceShot {
  readonly id: string;
  /** Of its picture. */
  readonly dataUrl: string;
  /** ISO time. */
  readonly takenAt: string;
}

/** The simulator may never answer. */
const LONGEST_WAIT_MS = 10_000;

const isShot = ({ origin }: LibraryItem) => origin === 'simShot';
const shotOf = ({ id, capturedAt, revisions }: LibraryItem): RaceShot => ({
  id,
  dataUrl: revisions.at(-1)?.dataUrl ?? '',
  takenAt: capturedAt ?? revisions.at(-1)?.createdAt ?? '',
});

/** The pictures that the simulator has taken, the newest first, and the way to a new one. */
export function useRaceShots() {
  const { state, busy, errorFrom } = useStore(mediaLibrary, (library) => library);
  const shots = (state?.items ?? [])
    .filter(isShot)
    .map(shotOf)
    .sort((a, b) => b.takenAt.localeCompare(a.takenAt));
  /** `newest`: what it was when one was asked for. Each request is another record. */
  const [asked, ask] = useState<{ readonly newest: string | undefined } | null>(null);
  const newest = shots[0]?.id;
  const requested = asked !== null && asked.newest === newest;
  const failed = errorFrom === 'load';
  const isLoading = busy && shots.length === 0;
  useEffect(() => void loadMediaLibrary(), []);
  useEffect(() => {
    if (!asked) return;
    const timer = setTimeout(ask, LONGEST_WAIT_MS, null);
    return () => clearTimeout(timer);
  }, [asked]);
  return {
    shots,
    failed,
    /** The key of what there is to say; null when the pictures say it all. */
    statusKey: requested
      ? 'control.studio.shots.requested'
      : failed
        ? 'control.studio.shots.loadFailed'
        : isLoading
          ? 'control.studio.shots.loading'
          : shots.length === 0
            ? 'control.studio.shots.none'
            : null,
    retry: () => void loadMediaLibrary(),
    /** One is on its way. */
    requested,
    grab: useCallback(() => {
      requestGrabShot({ onRefresh: () => void loadMediaLibrary() });
      ask({ newest });
    }, [newest]),
  };
}
