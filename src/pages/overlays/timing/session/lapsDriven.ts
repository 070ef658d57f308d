import type { StandingsCar } from '#common/domain/live/payloads.ts';

/** `midLap`: laps completed as counted in the middle of a lap. Near the line the count can be a moment early or late. */
export function lapsDriven(car: StandingsCar, midLap?: number | null): number {
  const { lapDistPct } = car;
  const counted = lapsCounted(car);
  const sure =
    typeof midLap === 'number' && !isMidLap(lapDistPct) ? midLap + (lapDistPct < 0.5 ? 1 : 0) : counted;
  return (Math.abs(sure - counted) > 1 ? counted : sure) + lapDistPct;
}

/** Not every simulator counts the first lap. */
export function lapsCounted({ lapsCompleted, lap }: StandingsCar): number {
  return lapsCompleted >= 0 ? lapsCompleted : Math.max(0, lap - 1);
}

export function isMidLap(lapDistPct: number): boolean {
  return lapDistPct > 0.25 && lapDistPct < 0.75;
}
