// The single texts of gap cells. Which of them a cell shows is decided in statusGapText.ts.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatDelta } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { isLost } from '#common/race/raceStates.ts';
import { decimalsOfCar } from '#common/race/relativeGap.ts';

type Seconds = number | null | undefined;

/** "+1.2", "+1:15.3"; empty without an interval. */
export function formatInterval(sec: Seconds, decimals: number): string {
  return typeof sec === 'number' && Number.isFinite(sec) ? formatDelta(Math.max(0, sec), decimals) : '';
}

/** Of a car to another one; once it is home in thousandths. */
export function carInterval(car: Pick<StandingsCar, 'finish'>, sec: Seconds, decimals: number): string {
  return formatInterval(sec, decimalsOfCar(car, decimals));
}

/** As an interval, with "—" for a missing one and a word of its own for the car in front. */
export function formatGap(sec: Seconds, position: number, decimals: number, leaderText = ''): string {
  return position === 1 ? leaderText : formatInterval(sec, decimals) || '—';
}

/** "+1 lap". */
export function lapsBehindText(laps: number, t: Translate): string {
  return t(laps === 1 ? 'overlay.podium.lapDown' : 'overlay.podium.lapsDown', { n: laps });
}

/** "TOW", and once the car has been gone for long, or the others are home, "DNF"; "DSQ" whatever it does. */
export function notRunningText(car: StandingsCar, t: Translate, towToDnfSec: number): string {
  if (car.carFlag === 'dsq') return 'DSQ';
  return t(isLost(car, towToDnfSec) ? 'overlay.dnf' : 'overlay.tow');
}
