// Which chapters of the tour the operator has taken; the browser keeps it.
import { isRecord } from '#common/lib/isRecord.ts';

export interface TourProgress {
  /** Ids of chapters. */
  readonly completed: readonly string[];
  readonly dismissed: boolean;
  /** A chapter, or "full". */
  readonly lastChapter: string | null;
  readonly lastStep: number;
  /** Hints that were shown once and don't come again. */
  readonly seen: readonly string[];
}

const KEY = 'qor.tour.v1';
/** Holds where the browser keeps nothing. */
let here: unknown = null;

export function readTourProgress(): TourProgress {
  const stored = readStored();
  const record = isRecord(stored) ? stored : {};
  return {
    completed: texts(record.completed),
    dismissed: record.dismissed === true,
    lastChapter: typeof record.lastChapter === 'string' ? record.lastChapter : null,
    lastStep: typeof record.lastStep === 'number' ? record.lastStep : 0,
    seen: texts(record.seen),
  };
}

export function saveTourProgress(patch: Partial<TourProgress>): TourProgress {
  here = { ...readTourProgress(), ...patch };
  try {
    localStorage.setItem(KEY, JSON.stringify(here));
  } catch {
    // Until the page is closed it is remembered here.
  }
  return readTourProgress();
}

export function markChaptersCompleted(ids: readonly string[]): TourProgress {
  return saveTourProgress({ completed: [...new Set([...readTourProgress().completed, ...ids])] });
}

function readStored(): unknown {
  try {
    return JSON.parse(localStorage.getItem(KEY) ?? 'null');
  } catch {
    return here;
  }
}

function texts(value: unknown): readonly string[] {
  return Array.isArray(value) ? value.filter((item) => typeof item === 'string') : [];
}
