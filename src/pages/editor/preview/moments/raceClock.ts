// The scripted race of all previews: it runs, stands, or is over.
import { clamp } from '#common/lib/clamp.ts';
import { RACE_MOMENTS_MS } from '../race/raceMoments.ts';
import { changePreview, previewSettings } from '../settings.ts';

/** Starts the scripted race there, or goes on from there. */
export function playRaceFrom(ms: number): void {
  changePreview({ raceClock: { ms, playing: true } });
}

/** Without a race that runs there is nothing to move. */
export function scrubRace(ms: number): void {
  const { raceClock } = previewSettings.get();
  if (raceClock) changePreview({ raceClock: { ...raceClock, ms: clamp(ms, 0, RACE_MOMENTS_MS) } });
}

/** At its end the race begins anew. */
export function toggleRace(): void {
  const { raceClock } = previewSettings.get();
  if (!raceClock) return;
  if (raceClock.ms >= RACE_MOMENTS_MS) playRaceFrom(0);
  else changePreview({ raceClock: { ...raceClock, playing: !raceClock.playing } });
}

export function leaveRace(): void {
  changePreview({ raceClock: null });
}

/** Lets so much time pass; the race stops at its end. */
export function runRace(passedMs: number): void {
  const { raceClock } = previewSettings.get();
  if (!raceClock?.playing) return;
  const ms = Math.min(RACE_MOMENTS_MS, raceClock.ms + passedMs);
  changePreview({ raceClock: { ms, playing: ms < RACE_MOMENTS_MS } });
}
