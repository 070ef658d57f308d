// When the simulator has to move, so that nobody sees it: all times in ms from the start of the sting.
import type { StingItem } from './stingItems.ts';

export interface StingTimingPlan {
  readonly durationMs: number;
  /** Null when nobody has said when the sting covers the picture. */
  readonly cover: { readonly startMs: number; readonly endMs: number } | null;
  /** The jump goes out. */
  readonly commandAtMs: number;
  /** The replay runs, or the race is live, from here on. */
  readonly revealAtMs: number;
  /** Between these two the replay is held and the camera changes. */
  readonly cutEarliestMs: number;
  readonly cutDeadlineMs: number;
  /** The picture changes, as far as can be told. */
  readonly landingMs: number;
  /** Whether it changes behind the cover; null without one. */
  readonly fits: boolean | null;
}

/** Of a video whose length nobody knows. */
const DEFAULT_DURATION_MS = 3000;
/** The simulator needs so long to change the picture, and longer the further it goes back. */
const LANDING_MS = 150;
const LANDING_MS_PER_SEC = 15;
/** What is held must stand before the sting opens. */
const CUT_LEAD_MS = 400;
const BEFORE_COVER_END_MS = 40;
const BEFORE_REVEAL_MS = 60;

/** Into the replay. `leadMs`: for stings that don't say themselves how early before their end they open. */
export function stingTimingPlan(item: StingItem, leadMs: number, rewindSec: number): StingTimingPlan {
  const { durationMs, cover, revealAtMs } = opening(item, leadMs);
  const landing = LANDING_MS + LANDING_MS_PER_SEC * Math.max(0, rewindSec);
  const plan = { durationMs, cover, revealAtMs };
  if (!cover) {
    const cutDeadlineMs = Math.max(0, revealAtMs - CUT_LEAD_MS);
    return { ...plan, commandAtMs: 0, cutEarliestMs: 0, cutDeadlineMs, landingMs: landing, fits: null };
  }
  const { startMs, endMs } = cover;
  const commandAtMs = Math.max(0, startMs - landing);
  const landingMs = commandAtMs + landing;
  const latest = Math.min(endMs - BEFORE_COVER_END_MS, revealAtMs - BEFORE_REVEAL_MS);
  const cutDeadlineMs = Math.max(startMs, latest);
  const fits = startMs <= landingMs && landingMs <= cutDeadlineMs;
  return { ...plan, commandAtMs, cutEarliestMs: startMs, cutDeadlineMs, landingMs, fits };
}

const MAX_HOLD_MS = 2000;

/** How much longer the cover would have to last, so that the picture changes behind it. */
export function missingCoverMs({ cover, landingMs, cutDeadlineMs }: StingTimingPlan): number {
  return cover ? Math.min(MAX_HOLD_MS, Math.max(0, Math.ceil(landingMs - cutDeadlineMs))) : 0;
}

/** Back to the live race: one command does it all, early enough to land before the sting opens. */
export function liveOutTimingPlan(item: StingItem, leadMs: number): StingTimingPlan {
  const { durationMs, cover, revealAtMs } = opening(item, leadMs);
  const latest = cover ? cover.endMs - BEFORE_COVER_END_MS - LANDING_MS : revealAtMs;
  const commandAtMs = Math.max(cover?.startMs ?? 0, Math.min(revealAtMs, latest));
  const landingMs = commandAtMs + LANDING_MS;
  return {
    durationMs,
    cover,
    commandAtMs,
    landingMs,
    revealAtMs: commandAtMs,
    cutEarliestMs: commandAtMs,
    cutDeadlineMs: commandAtMs,
    fits: cover && cover.startMs <= landingMs && landingMs <= cover.endMs,
  };
}

function opening(item: StingItem, leadMs: number) {
  const durationMs = item.durationMs ?? DEFAULT_DURATION_MS;
  const cover = coverWindow(item);
  const middleLead = cover && Math.max(0, durationMs - Math.round((cover.startMs + cover.endMs) / 2));
  const revealAtMs = Math.max(0, durationMs - (item.revealLeadMs ?? middleLead ?? leadMs));
  return { durationMs, cover, revealAtMs };
}

/** Null unless both ends are known and in order. */
export function coverWindow({
  coverStartMs: startMs,
  coverEndMs: endMs,
}: Pick<StingItem, 'coverStartMs' | 'coverEndMs'>): StingTimingPlan['cover'] {
  return startMs !== undefined && endMs !== undefined && endMs > startMs ? { startMs, endMs } : null;
}
