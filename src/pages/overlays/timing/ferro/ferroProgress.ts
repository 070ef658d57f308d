// How far the session has come, as the head of the Ferro tower says it.
import type { RaceProgress } from '../../../logic/race/countdown.ts';

export interface FerroProgress {
  /**
   * `chip` and `text` are filled independently, and null leaves that part out.
   */
  readonly chip: { readonly kind: 'lap'; readonly lap: number } | { readonly kind: 'final' | 'end' } | null;
  readonly text:
    | { readonly kind: 'time' | 'left'; readonly sec: number }
    | { readonly kind: 'of' | 'laps'; readonly total: number }
    | { readonly kind: 'toGo'; readonly laps: number }
    | { readonly kind: 'chequered' }
    | null;
}

/** `leaderLap`: the lap that the leader is on. */
export function ferroProgressChip(progress: RaceProgress | null, leaderLap: number | null): FerroProgress {
  // Rounds down, so 12.4 is lap 12. Anything below 1 gives no chip, as does an unknown lap.
  const lead =
    leaderLap !== null && leaderLap >= 1 ? ({ kind: 'lap', lap: Math.floor(leaderLap) } as const) : null;
  switch (progress?.kind) {
    case 'endOfRace':
      return { chip: { kind: 'end' }, text: null };
    case 'finalLap':
      return { chip: { kind: 'final' }, text: null };
    case 'time':
      return { chip: lead, text: { kind: 'time', sec: progress.sec } };
    // Here and for 'lap' the progress brings its own lap, and leaderLap isn't used.
    case 'lapProgress':
      return { chip: { kind: 'lap', lap: progress.lap }, text: { kind: 'of', total: progress.total } };
    case 'lapsToGo':
      return { chip: lead, text: { kind: 'toGo', laps: progress.laps } };
    case 'lapsTotal':
      // The length of the race is told only until the leader has a lap: 40 laps at first, then
      // just the chip.
      return { chip: lead, text: lead ? null : { kind: 'laps', total: progress.total } };
    case 'lap':
      return { chip: { kind: 'lap', lap: progress.lap }, text: null };
    // Without progress nothing is shown, even if leaderLap is known.
    default:
      return { chip: null, text: null };
  }
}
